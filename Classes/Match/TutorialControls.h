#pragma once

#include <memory>
#include <optional>

#include "Classes/Match/Simulation/AIControl.h"

// The script of the first match as those who play it see it: which lesson it is at, and where they
// tell that one is learned.
class TutorialScript {
public:
    virtual ~TutorialScript() = default;

    enum Lesson {
        runForward = 2,
        runBack = 3,
        shortStroke = 4,
        longStroke = 5,
        smash = 6,
        rally = 7,
    };
    virtual int getStep() const = 0;
    virtual void nextStep() = 0;
    // The mark to run to; nothing while none is shown.
    virtual std::optional<float> getTargetX() const = 0;
    // With `on`, a hand shows the button of the lesson after so long.
    virtual void enableTutorialTimeLimit(bool on, float seconds) = 0;

    // The shuttle hangs in the air until he plays the stroke. Calling it again changes nothing.
    virtual void showHitPause() = 0;
    virtual void endHitPause() = 0;
};

// The newcomer in his first match: his strokes always fly where the lesson wants them, and the
// shuttle waits for them.
class TutorialPlayerControl : public PlayerControl {
public:
    TutorialPlayerControl(const Participant& data, MatchSimulation& match, TutorialScript& script);

    void costSkill(float) override {}
    bool setAction(const ActControl& act) override;
    void update() override;
    void startNewRound(StandSide server) override;
    void afterHit(PlayerControl& hitter, float landingX) override;
    bool getShouldPauseBirdie() override;

protected:
    void normalHitActPreHanle(ActType act) override;
    void smashAct() override;
    float getHome() const override;

private:
    void checkHasFinishStep(int step);
    void stepUnderBirdie();

    TutorialScript& script;
    std::optional<float> home;
};

// His opponent: serves where the lesson needs it, runs for the return and never gets it.
class TutorialAIControl : public AIControl {
public:
    TutorialAIControl(const Participant& data, MatchSimulation& match, TutorialScript& script);

    void costSkill(float) override {}
    void startNewRound(StandSide server) override;
    void afterHit(PlayerControl& hitter, float landingX) override;
    void afterSocred(StandSide) override {}
    void AIHitLogicStart() override;

protected:
    void caculateHitAct(int frames) override;
    void normalHitActPreHanle(ActType act) override;
    float getHome() const override;

private:
    TutorialScript& script;
    std::optional<float> home;
};

std::unique_ptr<PlayerControl> makeTutorialControl(StandSide side, const Participant& data,
                                                   MatchSimulation& match, TutorialScript& script);
