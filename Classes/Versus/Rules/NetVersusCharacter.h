#pragma once

#include "Classes/Versus/Rules/Fnv.h"
#include "Classes/Versus/Rules/ImpulseCaculate_FixedPoint.h"
#include "Classes/Versus/Rules/NetVersusSimulation.h"

// What a character sees of the match, and whom he tells what he does.
class CharacterEntityProtocol {
public:
    virtual ~CharacterEntityProtocol() = default;
    virtual const VersusRules& getRules() const = 0;
    virtual bool isServiceGameState() const = 0;
    virtual FixedPoint_Vec2 getBadmintonBallPos() const = 0;
    virtual std::optional<FixedPoint_Vec2> predictBadmintonBallPosInFrames(int frames) const = 0;
    // Where the shuttle will be when a swing that begins now can meet it.
    virtual FixedPoint_Vec2 getMeetingPlace(int frames) const = 0;
    virtual void hitBall(Side side, const Stroke& stroke) = 0;
    virtual void tell(const CourtEvent& event) = 0;
};

// One of the two players: how he runs, jumps, swings and tires. All of him but his picture.
class NetVersusCharacter {
public:
    explicit NetVersusCharacter(Side side) : side(side) {}

    // To his place, rested and doing nothing. A key that is held still moves him.
    void resetCharacter(bool isHisTurn, const CharacterEntityProtocol& court);
    // The steps of a frame, in this order
    void updateEndurance(CharacterEntityProtocol& court);
    void handleCmd(const FrameKeys& keys, CharacterEntityProtocol& court);
    void simulateOneFrame(CharacterEntityProtocol& court);

    bool isMyTurnToHit() const { return myTurn; }
    void reverseRoundToHitBall() { myTurn = !myTurn; }
    // What the court shows of him; score and rounds are the score manager's.
    const CourtState::Player& getPlayer() const { return player; }
    CourtState::Player& getPlayer() { return player; }

    void addTo(Fnv& hash) const;

private:
    enum class Move { forward, staying, backward };

    void keyChanged(bool isLeft, bool isDown, CharacterEntityProtocol& court);
    void move(Move order, CharacterEntityProtocol& court);
    void startHit(EN_HIT_ACT_TYPE act, CharacterEntityProtocol& court);
    void startJumpSmash(CharacterEntityProtocol& court);

    void playSwing(int animation, EN_HIT_ACT_TYPE act, CharacterEntityProtocol& court);
    void playMove(const CharacterEntityProtocol& court);
    void playAnimationType(int animation, bool loops);
    void updateSwing(CharacterEntityProtocol& court);
    void checkCollision(CharacterEntityProtocol& court);

    bool isSwinging() const { return act != EN_HIT_ACT_TYPE::none; }
    bool isServing(const CharacterEntityProtocol& court) const;
    bool isMiddleStance(const CharacterEntityProtocol& court) const;
    Hitter getHitter() const;
    std::int64_t getHorizontalSpeed() const;
    void changeEndurance(std::int64_t change, CharacterEntityProtocol& court);

    Side side;
    CourtState::Player player;

    InputCmd_Raw held;
    bool isLeftHeld = false, isRightHeld = false;
    Move moving = Move::staying;
    bool inAir = false;
    std::int64_t verticalSpeed = 0;

    bool myTurn = false;
    EN_HIT_ACT_TYPE act = EN_HIT_ACT_TYPE::none; // of the swing that runs
    int swingFrame = 0;
    bool mayMeet = false, hasMet = false;
    std::int64_t drift = 0; // how fast a bad swing pulls him
    // Collision tests in this match: the seed of his luck
    int tests = 0;
};
