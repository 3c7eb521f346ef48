#pragma once

#include <functional>
#include <memory>

#include "Classes/Core/RandomCenter.h"
#include "Classes/Match/Simulation/BirdieSpeed.h"
#include "Classes/Match/Simulation/Box2dEngine.h"
#include "Classes/Match/Simulation/FrameActCenter.h"
#include "Classes/Match/Simulation/GameClientServer.h"
#include "Classes/Match/Simulation/ImpulseCaculate.h"
#include "Classes/Match/Simulation/MatchData.h"
#include "Classes/Match/Simulation/MatchListener.h"
#include "Classes/Match/Simulation/MatchScore.h"
#include "Classes/Match/Simulation/PlayerControl.h"
#include "Classes/Match/Simulation/ShapeCache.h"

enum class RallyState { waiting, flying, landed };

// A whole match without a picture: rules, shuttle, participants and opponent. Whoever shows it
// pushes commands, calls step() once a frame, and draws what the match tells and its listener
// hears. The same setup and commands always play the same match.
class MatchSimulation {
public:
    // What a match reads and never changes. Outlives it.
    struct Assets {
        MatchTables tables;
        ShapeCache shapes;
        ImpulseMap strokes;
    };
    // Makes the control of a side, where it isn't the usual one.
    using ControlMaker = std::function<std::unique_ptr<PlayerControl>(StandSide, const Participant&,
                                                                      MatchSimulation&)>;

    MatchSimulation(const MatchSetup& setup, const Assets& assets, MatchListener& listener,
                    const ControlMaker& maker = {});
    ~MatchSimulation();

    // Chooses who serves first. The scripted match only begins to run.
    void startGame();
    // Shows a new set with its first score. A screen does it before the game, too.
    void restartRoundTake();
    // One frame of 1/60 s.
    void step();

    // What to draw
    TracePoint getBirdie() const { return birdie; }
    bool isBirdieShown() const { return birdieShown; }
    bool isPaused() const { return paused; }
    // Null while there is none.
    const TracePoint* getDecoy(int index) const;
    // The flight as far as it is known; it grows for some frames after a stroke.
    Box2dEngine& getEngine() { return engine; }
    const Trace& getTracePoint() const { return engine.getBirdieTrace(); }
    int getTraceIndex() const { return traceIndex; }
    PlayerControl* getControl(StandSide side) const;
    const MatchScore& getScore() const { return score; }
    bool isDecided() const { return decided; }

    // What the screens around a match ask of it
    void retryLastSet();
    // The shuttle machine shoots from its place.
    void serveBall(engine::Vec2 robot, bool isShort);
    void startRoundWithPlayer(StandSide server);
    void roundStartInit(StandSide server);
    // Play stands still at the marker lessons.
    void setLanded() { rallyState = RallyState::landed; }
    // How often he went on with a lost set.
    int getRetryCount() const { return retryCount; }
    // What the player was to learn in this match, and whether he did.
    Lesson getLesson() const { return lesson; }
    bool isQualityHitDone() const { return qualityHitDone; }

    // For the controls
    void hitBirdie(PlayerControl& hitter, float distance, ActType act, HitAreaHeight height,
                   HitQuality quality);
    void hitMultiBall(PlayerControl& hitter, float distance, ActType act, HitAreaHeight height,
                      HitQuality quality);
    engine::Vec2 preGetBirdiePos(int frames) const;
    // Where the control has the target at least the margin inside its reach.
    float getMoveTarget(const PlayerControl& control, engine::Vec2 target, HitAreaHeight height,
                        HitQuality quality, float margin) const;
    void pauseBallEffect(bool held);
    RallyState getRallyState() const { return rallyState; }
    PlayerControl* getNextHitter() const { return nextHitter; }
    bool isTraining() const { return setup.isTraining; }
    const MatchSetup& getSetup() const { return setup; }
    // Uniform from 0 up to 1.
    float drawUniform();

    const MatchTables& tables;
    const Court court;
    MatchListener& listener;
    RandomCenter random;
    GameClientServer commands;
    FrameActCenter frameActs;

private:
    StandSide getServer(StandSide turn) const;
    void handOutCommands();
    void placeBirdie();
    void caculateSlowBallSkill();
    bool holdForLesson();
    void moveBirdie();
    void watchFlight();
    void preUpdateBirdie(int steps);
    void followLesson();
    void BeginContact(bool hard);
    void scoreCompute(StandSide scorer, bool out);
    void setOver(StandSide winner, bool matchOver);
    void playOn(StandSide winner);
    void launch(engine::Vec2 impulse);
    void solveLesson(const PlayerControl& hitter);
    void sendAfterDecoys(int real, float decoyX);
    void both(const std::function<void(PlayerControl&)>& act);
    void at(int frames, const char* name, std::function<void()> act);

    const MatchSetup setup;
    Box2dEngine engine;
    ImpulseCaculate impulses;
    BirdieSpeed speed;
    MatchScore score;
    std::unique_ptr<PlayerControl> left, right;
    PlayerControl* nextHitter = nullptr;
    PlayerControl* lastHitter = nullptr;

    RallyState rallyState = RallyState::waiting;
    StandSide served = StandSide::left;
    TracePoint birdie{-100, 0, 0, false, false};
    bool birdieShown = false;
    int traceIndex = 0, decoyIndex = 0;
    float speedFactor = 1;
    bool paused = false, precomputing = false, strokeStartPending = false;
    bool decided = false;
    int retryCount = 0;
    int decoyStream;
    std::uint32_t uniformState;

    Lesson lesson;
    bool lessonActive = false;
    bool qualityHitDone = false;

    // The flight that is watched for standing still.
    struct {
        engine::Vec2 impulse, hit, seen;
        int still = 0;
        bool reported = false;
    } watch;
};
