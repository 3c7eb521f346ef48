#pragma once

#include "Classes/Match/MatchFigure.h"
#include "Classes/Match/Simulation/BaseEngine.h"
#include "Classes/Match/Simulation/MatchListener.h"
#include "engine/render/Sprite.h"

#include <optional>

class LoadEffect;
class MatchSimulation;

// All of a match that stands or flies on the court: the hall with its crowd and net, both figures,
// the shuttle and what it leaves behind. It only shows: the match decides.
class MatchStage : public engine::Node {
public:
    static MatchStage* create(Court court) { return engine::make<MatchStage>(court); }
    bool init(Court court);

    void addFigure(StandSide side, CharacterData& who);
    // Null for the side where nobody stands.
    MatchFigure* getFigure(StandSide side);
    engine::Node* getBirdie() const { return birdie; }
    // What moves and stands with the figures
    engine::Node* getWorld() const { return world; }

    // Once a frame
    void follow(const MatchSimulation& match);
    void followBirdie(const TracePoint& point, bool shown);
    // Who plays on the right sees himself on the left. The hall stays as it is.
    void setMirrored(bool mirrored);

    void struck(const Stroke& stroke);
    // Says when it was perfect; a bad one only where players have to mind the place.
    void showQuality(const Stroke& stroke, bool badCounts);
    void landed(const Landing& landing);
    void decoysFly();
    void holdBirdie(bool held);
    // They calm down by themselves, but not at the match's end. Forced, they leave off what they
    // do.
    void showCrowds(bool cheer, bool matchEnd, bool force);
    // The match goes on after all.
    void quietCrowd();

    // A row of dots along the flight that comes to the player
    void drawTrace(const Trace& trace);
    void clearTrace();

private:
    void createUI();
    void createNet(engine::Node* panel);
    void hangFlag(engine::Node* panel);
    void createBirdie();
    void jolt(float strength);
    void placeBirdie(engine::Sprite* birdie, const TracePoint& point) const;
    void setShadow(const TracePoint& point);
    void showOverhead();

    Court court;
    bool isMirrored = false;
    engine::Node* world = nullptr; // a child, like the rest
    std::optional<MatchFigure> left, right;
    LoadEffect* crowd = nullptr;
    engine::Sprite* birdie = nullptr;
    engine::Sprite* decoys[2] = {};
    engine::Sprite* birdieShadow = nullptr;
    engine::Sprite* overhead[3] = {}; // of the shuttle and the decoys
    engine::MotionStreak* streak = nullptr;
    LoadEffect* slowLight = nullptr;

    engine::DrawNode* helpLine = nullptr;
    engine::Vec2 lastDot;
    std::size_t drawnPoints = 0;
};
