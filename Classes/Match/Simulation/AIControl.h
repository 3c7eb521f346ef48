#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "Classes/Match/Simulation/BaseEngine.h"
#include "Classes/Match/Simulation/PlayerControl.h"

// The computer opponent. It plays through the same commands as a person: it reads the shuttle's
// flight, decides where to meet it and how, walks there and strikes in time, as well as its
// behaviour lets it.
//
// It thinks as if it stood on the right, whichever side it plays: x here grows away from the net.
class AIControl : public PlayerControl {
public:
    AIControl(StandSide side, const Participant& data, MatchSimulation& match);

    bool setAction(const ActControl& act) override;
    void update() override;
    void startNewRound(StandSide server) override;
    void afterHit(PlayerControl& hitter, float landingX) override;
    void afterSocred(StandSide side) override;
    void AIHitLogicStart() override;
    void autoMove(float x) override;
    void autoHitPausedBirdie(engine::Vec2 birdie) override;
    bool getShouldPauseBirdie() override;
    engine::Rect getHitRectConfig(HitAreaHeight height, HitQuality quality) const override;

protected:
    void strikeTheAir() override;
    void normalHitAct(ActType act, float distance) override;
    void smashAct() override;
    void actionOverHandle() override;

    // Pushes the serve.
    void serve();
    void AIMoveThanServe();
    void setMoveTarget(float x, std::function<void()> onArrival = {});

    bool servePending = false;

private:
    // How to get at a shuttle with a jump.
    struct SmashPointProperty {
        float standX = 0;
        // When to act, as a place in the flight, and whether to run first so that the jump carries
        // on.
        int actFrame = 0;
        bool moveFirst = false;
        int moveAct = 0;
    };
    // One place in the flight where he can get to it with a normal stroke; frame 0 is none.
    struct HitPointProperty {
        int frame = 0;
        HitAreaHeight height = HitAreaHeight::low;
        HitQuality quality = HitQuality::none;
    };
    struct FlightPoint {
        int frame;
        engine::Vec2 place;
    };
    using Points = std::vector<FlightPoint>;

    float toView(float x) const;
    float ownX() const { return toView(getPosition().x); }
    float net() const;
    // Towards the net, and away from it.
    float speedIn() const;
    float speedOut() const;
    engine::Rect reachAt(HitAreaHeight height, HitQuality quality) const;
    void pushMove(int direction);
    bool draws(int stream, int rate);
    float getHoldStand() const;
    bool uses(SkillType skill) const { return isSkillActive() && getData().skill == skill; }

    void walk();
    void checkBall();
    bool isOtherDeep() const;
    bool shouldHitShort();
    void setReactTime(ActType act, HitAreaHeight height);
    int getMoveStrategy();
    float getMoveDis(int strategy);
    void dropPlans();

    void planStroke();
    void preSortPoints(Points& jumps, Points& hits) const;
    bool selectJumpPoint(const Points& jumps, SmashPointProperty& plan) const;
    bool jumpPointTest(const FlightPoint& point, SmashPointProperty& plan) const;
    void setAISmash(const SmashPointProperty& plan);
    void selectHitPoint(const Points& all);
    HitAreaHeight chooseHeight(const Points& points);
    HitPointProperty selectAtHeight(HitAreaHeight height, const Points& points, int preferred);
    void runAfterShuttle();
    bool isHopeless() const;
    void hitQualityTest(HitAreaHeight height, HitQuality quality, const Points& points);
    int getHitQuality();
    HitPointProperty selectFromQuality(int preferred) const;
    void resetAIMoveTarget(engine::Vec2 point, HitAreaHeight height, HitQuality quality);

    NetModelSpace::AIBehaviour behaviour;
    int perfectSmashStream, smashStream, deepStream, heightStream, qualityStream, shortStream,
        moveStream;

    std::optional<float> moveTarget;
    int moveDirection = 0;
    std::function<void()> arrivalCallback;

    // What he has to do about the shuttle that flies to him.
    bool strokeUnplanned = false, hitPending = false, smashPending = false;
    // He is on his way to a shuttle that his skill holds.
    bool holds = false;
    // Where in the flight he means to meet it, and where he can at the latest.
    int hitFrame = 0, lastHitFrame = 0;
    SmashPointProperty smashPlan;
    float reactTime = 0;
    bool giveUp = false;
    // Perfect, good and bad.
    std::vector<HitPointProperty> candidates[3];
    std::vector<ActType> failedActs;
};
