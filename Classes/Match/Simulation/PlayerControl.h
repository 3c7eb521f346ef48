#pragma once

#include "Classes/Match/Simulation/AnimationTable.h"
#include "Classes/Match/Simulation/MatchData.h"

class MatchSimulation;

// One participant of a match. Turns commands into running, strokes, jumps and skills, within what
// endurance allows. Which stroke is possible follows from where the shuttle will be when the racket
// gets there.
class PlayerControl {
public:
    PlayerControl(StandSide side, const Participant& data, MatchSimulation& match);
    virtual ~PlayerControl() = default;
    PlayerControl(const PlayerControl&) = delete;
    PlayerControl& operator=(const PlayerControl&) = delete;

    // Queues a command for this side; it arrives with the next frame.
    void pushNextAction(ActType act);

    // The match calls these. False when a running act keeps the command out.
    virtual bool setAction(const ActControl& act);
    virtual void update();
    virtual void startNewRound(StandSide server);
    virtual void afterHit(PlayerControl& hitter, float landingX);
    virtual void afterSocred(StandSide side);
    virtual bool getShouldPauseBirdie();
    // Only computers do these: answer a stroke, run somewhere, hit a shuttle that is held.
    virtual void AIHitLogicStart() {}
    virtual void autoMove(float) {}
    virtual void autoHitPausedBirdie(engine::Vec2) {}

    // A negative amount is a gain. False when the endurance did not suffice.
    virtual bool costEndurance(float amount);
    virtual void costSkill(float amount);

    engine::Vec2 getPosition() const { return position; }
    void setPosition(float x, float y) { position = {x, y}; }
    // The smallest x allowed at the moment on the left, the largest on the right.
    float getBounds(StandSide side) const;
    // The same while somebody serves.
    float getServeBounds(StandSide side) const;
    // Where the shuttle waits for this one's serve.
    engine::Vec2 getServePositon() const;
    // In the jump that is under way.
    engine::Vec2 preGetFutruePostion(int frames) const;

    virtual engine::Rect getHitRectConfig(HitAreaHeight height, HitQuality quality) const;
    engine::Rect getHitRect(HitAreaHeight height, HitQuality quality) const;
    engine::Rect rectTransform(const engine::Rect& rect, engine::Vec2 feet) const;

    // 0 fresh, 1 tired, 2 exhausted.
    int getEnduranceState() const;
    // Draws of luck, at the stroke.
    bool getBadSmashSuccess();
    bool getBadHitMiss();
    bool getPerfectHitThreat();

    StandSide getSide() const { return side; }
    const Participant& getData() const { return data; }
    // Strength and skill come back as fast as his.
    void recoverLike(const Participant& other)
    {
        data.recovery = other.recovery;
        data.energyPerFrame = other.energyPerFrame;
    }
    bool isComputer() const { return data.isComputer; }
    bool isBusy() const { return busy; }
    bool hasCrowd() const { return crowd; }
    bool isSkillActive() const { return skillActive; }
    // The stroke that was prepared last.
    ActType getAct() const { return current.act; }
    HitAreaHeight getHeight() const { return height; }
    HitQuality getQuality() const { return quality; }
    // Both out of 100.
    float getEnduranceShown() const { return endurance * 100 / maxEndurance; }
    float getSkillEnergy() const { return skillEnergy; }
    // Of the shuttle's flight, until the skill that is on ends.
    float getSkillFramesLeft() const
    {
        return data.skillSeconds > 0 ? skillEnergy / 100 * data.skillSeconds * 60 : 1e9f;
    }

    struct Statistics {
        int perfectStrokes = 0, badStrokes = 0, smashes = 0, smashWins = 0, strokes = 0;
        int skillUses = 0;
        float walked = 0;
    };
    const Statistics& getStatistics() const { return statistics; }

protected:
    // Towards smaller and larger x, in px a frame.
    virtual float getSpeedL() const;
    virtual float getSpeedR() const;
    virtual void caculateHitAct(int frames);
    // What he does when the shuttle is out of reach.
    virtual void strikeTheAir() {}
    virtual void hitControl(ActType act);
    virtual void normalHitActPreHanle(ActType act);
    virtual void normalHitAct(ActType act, float distance);
    virtual void smashHitActPreHandle();
    virtual void smashAct();
    virtual void actionOverHandle();
    // Where he waits for the serve, and goes between two rallies.
    virtual float getHome() const;

    void play(GameAnimationType animation, bool loop);
    bool isServing() const;
    bool isWaitingForServe() const;
    void setEndurance(float most) { endurance = maxEndurance = most; }

    MatchSimulation& match;
    const StandSide side;
    Participant data;

    Statistics statistics;
    int strokesThisRally = 0;
    bool crowd = false;
    HitAreaHeight height = HitAreaHeight::low;
    HitQuality quality = HitQuality::none;
    // How he steps into the stroke: as its quality asks, but a lunge can miss.
    HitQuality stance = HitQuality::none;
    int movementStream;

    // Whether a stroke meets the shuttle so many frames ahead; height and quality are its own then.
    bool findStroke(int frames);

private:
    void standStill();
    void swing(ActType act);
    void serverCheck();
    // From close to the net. Beginners never do.
    bool servesShort() const;
    void startSmashJump();
    void judgeSmash();
    void skillHandel();
    void updateNetPostion();
    void walk();
    bool walkHome();
    bool advanceJump(engine::Vec2& at, engine::Vec2& speed) const;
    void skillEnergyUpdate();
    float clampToBounds(float x) const;
    void after(int frames, const char* name, void (PlayerControl::*act)());

    engine::Vec2 position;
    engine::Vec2 jump;
    bool smashResolved = true;
    ActControl current;
    ActType lastMove = ActType::stop;
    int movingFrames = 0;
    bool busy = false;
    bool goesHome = false;
    int framesSincePoint = 0;
    int leadFrames = 0;

    float endurance, maxEndurance;
    float skillEnergy = 0;
    bool skillActive = false;
    bool tiredShown = false;
    int badSmashStream, badMissStream, threatStream;

    GameAnimationType animation = GameAnimationType::none;
    bool animationLoops = false;
};
