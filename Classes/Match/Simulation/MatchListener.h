#pragma once

#include <string>

#include "Classes/Match/Simulation/AnimationTable.h"
#include "Classes/Match/Simulation/LongTask.h"
#include "Classes/Match/Simulation/MatchTypes.h"

// A stroke that met the shuttle.
struct Stroke {
    StandSide side = StandSide::left;
    ActType act = ActType::hitShort;
    HitAreaHeight height = HitAreaHeight::low;
    HitQuality quality = HitQuality::none;
    // Faster than a rally allows.
    bool isThreat = false;
    engine::Vec2 place;
    // Which of its animations the hit effect plays, and its sound.
    const char* effect = "";
    const char* sound = "";
};

struct Landing {
    engine::Vec2 place;
    // It crossed a baseline.
    bool isOut = false;
    // What the floor's dust plays; null for a soft landing.
    const char* effect = nullptr;
};

// What a held shuttle shows in a lesson: the height to hit at, the right moment, or what comes of
// standing in the wrong place.
enum class LessonTip { middleHit, perfectHit, badHit };

// Hears what a match does, in the order in which it happens. Where things are is asked of the match
// itself, once a frame. Nothing has to be answered, so a match plays the same without anybody.
class MatchListener {
public:
    virtual ~MatchListener() = default;

    // The figure of a side
    virtual void figurePlays(StandSide, GameAnimationType, bool /*loop*/) {}
    virtual void figureSpeed(StandSide, float) {}
    // The stroke or smash that the figure shows will meet the shuttle there.
    virtual void figureReaches(StandSide, engine::Vec2) {}
    virtual void skillTurned(StandSide, bool /*on*/) {}
    virtual void exhausted() {}
    virtual void tired() {}
    virtual void skillReady() {}

    virtual void played(const char* /*sound*/) {}
    virtual void struck(const Stroke&) {}
    virtual void landed(const Landing&) {}
    // Two decoys fly with the real shuttle.
    virtual void decoysFly() {}
    // Held in the air, or let go.
    virtual void birdieHeld(bool) {}
    virtual void crowd(bool /*cheers*/, bool /*matchEnds*/, bool /*force*/) {}
    // The shuttle machine has to shoot: it calls serveBall() when it does.
    virtual void robotShoots() {}

    // A new set begins; its number.
    virtual void setStarts(int) {}
    // Both stand ready for the next serve.
    virtual void roundStarts() {}
    // The point of a rally, before it shows in the score
    virtual void rallyWon(StandSide) {}
    virtual void scored(int /*left*/, int /*right*/, bool /*out*/) {}
    virtual void setOver(int /*leftSets*/, int /*rightSets*/) {}
    virtual void matchDecided(bool /*leftWon*/) {}
    // A guided match ends by its own rules.
    virtual void trainingDecided(bool /*leftWon*/) {}

    // The long-term task of that type goes one on; see LongTask.
    virtual void taskCounts(int) {}
    // The lesson: a tip while the shuttle is held, the stroke that solved it, the opponent's serve.
    virtual void lessonTip(LessonTip) {}
    virtual void lessonSolved() {}
    virtual void lessonServes() {}
    // A guided stroke was played.
    virtual void guidedStroke() {}
    // The shuttle stood still for three seconds.
    virtual void flightStuck(const std::string&) {}
};
