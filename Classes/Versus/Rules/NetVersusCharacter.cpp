/*
 * Runs one player through a match, a frame at a time, on fixed-point integers. Key changes set the
 * direction he runs in and start swings; updateSwing counts the swing's frames, and in the few
 * where the racket can meet the shuttle checkCollision works out a stroke and hands it to the
 * court. While act or inAir is set, no new swing starts and playMove leaves the animation alone.
 * Endurance falls with running and swinging, and its level sets his speed and his running
 * animations.
 */
#include "Classes/Versus/Rules/NetVersusCharacter.h"

#include "Classes/Versus/Rules/EasyEngine.h"

#include <algorithm>
#include <utility>

namespace {

using Act = EN_HIT_ACT_TYPE;
using Endurance = EN_CHARACTER_ENDURANCE_STATE;

// Frames of a swing, and those in which the racket can meet the shuttle.
struct HittingAnimData {
    int total, firstMeeting, lastMeeting;
};
constexpr HittingAnimData commonSwing{30, 10, 12}, smashSwing{60, 24, 26};

const HittingAnimData& getHittingAnimData(Act act)
{
    return act == Act::jumpSmash ? smashSwing : commonSwing;
}

// Distances from the net
struct Zone {
    std::int64_t nearest, farthest;
};
constexpr Zone rallyZone{toFixed(90), toFixed(560)}, serviceZone{toFixed(255), toFixed(475)};
// Middle stance reaches from 255 to 255 + 105 = 360 from the net.
constexpr std::int64_t servicePlace = toFixed(255), middleStance = toFixed(105);

constexpr std::int64_t fullEndurance = toFixed(100);

int forwardSign(Side side)
{
    return side == Side::left ? 1 : -1;
}

// Court units a frame toward the net, in which a badly met shuttle pulls the player.
std::int64_t getFailedHitSpeed(int animation)
{
    // The first group moves 3 units a frame toward the net, the second about 2.8 away from it.
    // With other animations he stays where he is.
    switch (animation) {
    case 17:
    case 19:
    case 25:
        return toFixed(3);
    case 18:
    case 20:
    case 26:
        return -183500;
    default:
        return 0;
    }
}

Endurance calculateEnduranceState(std::int64_t endurance)
{
    // 11796 and 24903 are about 0.18 and 0.38 in fixed point: with 100 as full, he is exhausted
    // below 18 and tired below 38.
    const std::int64_t ratio = divFixed(endurance, fullEndurance);
    return ratio < 11796   ? Endurance::exhausted
           : ratio < 24903 ? Endurance::tired
                           : Endurance::normal;
}

} // namespace

// Held keys, direction, tests, score and rounds outlive the reset. The court must already be in
// its new state, since playMove asks it whether this is a serve.
void NetVersusCharacter::resetCharacter(bool isHisTurn, const CharacterEntityProtocol& court)
{
    player.feet = {-forwardSign(side) * servicePlace, courtFloor};
    player.endurance = player.slowEndurance = fullEndurance;
    player.tiredness = static_cast<int>(Endurance::normal);
    inAir = false;
    verticalSpeed = 0;
    myTurn = isHisTurn;
    act = Act::none;
    swingFrame = 0;
    mayMeet = hasMet = false;
    drift = 0;
    // Comes last, because playMove does nothing while act or inAir is set and reads feet and
    // myTurn to choose the serving stance.
    playMove(court);
}

// slowEndurance follows a gain at once, but a loss by only about 6 percent of the gap a frame: a
// gap of 10 shrinks by 0.6.
void NetVersusCharacter::updateEndurance(CharacterEntityProtocol& court)
{
    // Running costs 0.5 and the step below gives back 0.3, so a runner loses 0.2 a frame in a
    // rally. An arrow held during a swing on the ground costs the same, though he doesn't run
    // then.
    if (!inAir && moving != Move::staying)
        changeEndurance(-32768, court);
    if (player.endurance < fullEndurance)
        changeEndurance(19660, court);
    // The bar behind the bar
    if (player.endurance > player.slowEndurance)
        player.slowEndurance = player.endurance;
    else
        player.slowEndurance += mulFixed(player.endurance - player.slowEndurance, 3932);
}

void NetVersusCharacter::changeEndurance(std::int64_t change, CharacterEntityProtocol& court)
{
    // Nobody tires before a rally.
    if (change < 0 && court.isServiceGameState())
        return;
    player.endurance = std::clamp(player.endurance + change, std::int64_t(0), fullEndurance);
    const int before = std::exchange(player.tiredness,
                                     static_cast<int>(calculateEnduranceState(player.endurance)));
    // A new level may need other running animations. In a swing or a jump playMove skips this, and
    // the end of the swing catches up.
    if (player.tiredness != before)
        playMove(court);
    // Told at each loss while he is exhausted, not just when he becomes so.
    if (change < 0 && player.tiredness == static_cast<int>(Endurance::exhausted))
        court.tell({.kind = CourtEvent::tired, .side = side});
}

void NetVersusCharacter::handleCmd(const FrameKeys& keys, CharacterEntityProtocol& court)
{
    for (InputCmd_Raw now : keys) {
        // Only the lowest bit counts, so that the comparisons below see nothing but 0 and 1.
        for (std::uint8_t* key : {&now.left, &now.right, &now.shortHit, &now.longHit, &now.smash})
            *key &= 1;
        // Comparing each state with the one before catches a key pressed and released within one
        // frame. An empty list leaves the held keys as they were.
        const InputCmd_Raw before = std::exchange(held, now);
        if (now.left != before.left)
            keyChanged(true, now.left, court);
        if (now.right != before.right)
            keyChanged(false, now.right, court);
        // Only a press starts a swing; holding the key doesn't repeat it. If several hit keys go
        // down together, the short hit comes first and its swing blocks the others.
        if (now.shortHit > before.shortHit)
            startHit(Act::shortHit, court);
        if (now.longHit > before.longHit)
            startHit(Act::longHit, court);
        if (now.smash > before.smash)
            startJumpSmash(court);
    }
}

// The arrow pressed last counts; when it is let go, the other one, if that is still held.
void NetVersusCharacter::keyChanged(bool isLeft, bool isDown, CharacterEntityProtocol& court)
{
    (isLeft ? isLeftHeld : isRightHeld) = isDown;
    if (!isLeftHeld && !isRightHeld)
        return move(Move::staying, court);
    // On a release one arrow is still held, and isLeftHeld tells which. With right held, pressing
    // left goes left, and letting left go turns him right again.
    const bool goesLeft = isDown ? isLeft : isLeftHeld;
    // Left is forward for the right player and backward for the left one.
    move(goesLeft == (side == Side::right) ? Move::forward : Move::backward, court);
}

void NetVersusCharacter::move(Move order, CharacterEntityProtocol& court)
{
    if (order != Move::staying && !inAir)
        court.tell({.kind = CourtEvent::steps, .side = side, .value = static_cast<int>(order)});
    // Stored even in a swing or a jump: it steers him in the air, and playMove shows it once the
    // swing is over.
    moving = order;
    playMove(court);
}

void NetVersusCharacter::startHit(Act hit, CharacterEntityProtocol& court)
{
    if (isSwinging() || inAir)
        return;
    // Paid before the swing is chosen, so predictAnim_normalHit gets the endurance state after the
    // cost.
    changeEndurance(toFixed(-10), court);
    if (isServing(court))
        return playSwing(isMiddleStance(court) ? 28 : 27, hit, court);
    // Where the shuttle will be in the middle of the swing tells how to swing.
    playSwing(predictAnim_normalHit(court.getRules(), getHitter(),
                                    court.predictBadmintonBallPosInFrames(8)),
              hit, court);
}

void NetVersusCharacter::startJumpSmash(CharacterEntityProtocol& court)
{
    if (isSwinging() || inAir)
        return;
    // Set before the cost is paid: with act set, a change of tiredness can't start a running
    // animation in between.
    playSwing(16, Act::jumpSmash, court);
    changeEndurance(toFixed(-18), court);
    inAir = true;
    // 511180 is about 7.8. Gravity takes 0.5 a frame, so a jump at 10 peaks 105 units up and is
    // still about 100 up in frames 24 to 26, when the racket can meet the shuttle.
    verticalSpeed = myTurn ? toFixed(10) : 511180;
}

void NetVersusCharacter::playSwing(int animation, Act hit, CharacterEntityProtocol& court)
{
    playAnimationType(animation, false);
    act = hit;
    swingFrame = 0;
    // The swing's first frame is this one, and in each the racket comes before the shuttle's step.
    const int frames = getHittingAnimData(hit).firstMeeting - 2;
    // The place is 10 - 2 = 8 frames ahead for a common swing, as in startHit's prediction, and 24
    // - 2 = 22 for a smash.
    court.tell({.kind = CourtEvent::swings,
                .side = side,
                .act = static_cast<int>(hit),
                .place = court.getMeetingPlace(frames)});
}

// Only when nothing else is to be seen.
void NetVersusCharacter::playMove(const CharacterEntityProtocol& court)
{
    if (isSwinging() || inAir)
        return;
    // Forward, staying, backward
    constexpr int normal[] = {11, 13, 9}, tired[] = {12, 38, 10};
    const int serving[] = {31, isMiddleStance(court) ? 29 : 30, 32};
    const int* const animations = isServing(court) ? serving
                                  : player.tiredness == static_cast<int>(Endurance::normal) ? normal
                                                                                            : tired;
    playAnimationType(animations[static_cast<int>(moving)], true);
}

void NetVersusCharacter::playAnimationType(int animation, bool loops)
{
    // The same animation runs on without a restart. A repeated swing still counts as started anew,
    // because updateSwing puts a move animation between two swings.
    if (animation == player.animation)
        return;
    player.animation = animation;
    player.loops = loops;
    ++player.started;
}

void NetVersusCharacter::simulateOneFrame(CharacterEntityProtocol& court)
{
    // Goes first, so the racket is tested where he stood before this frame's step, and a drift set
    // now already moves him below.
    updateSwing(court);

    if (const std::int64_t speed = getHorizontalSpeed()) {
        const Zone zone = court.isServiceGameState() ? serviceZone : rallyZone;
        // A left player at x = -255 with speed 6 would come to 249 from the net; before a rally
        // the clamp holds him at 255.
        const std::int64_t fromNet = -forwardSign(side) * (player.feet.x + speed);
        player.feet.x = -forwardSign(side) * std::clamp(fromNet, zone.nearest, zone.farthest);
    }

    if (inAir) {
        player.feet.y += verticalSpeed;
        verticalSpeed -= 32768;
        // Landing picks no animation: even the higher jump is down on its 41st step, while the
        // smash swing lasts 60 frames and calls playMove at its end.
        if (player.feet.y <= courtFloor) {
            player.feet.y = courtFloor;
            inAir = false;
            verticalSpeed = 0;
        }
    }
}

void NetVersusCharacter::updateSwing(CharacterEntityProtocol& court)
{
    if (!isSwinging())
        return;
    const auto& [total, first, last] = getHittingAnimData(act);
    ++swingFrame;
    if (swingFrame == first) {
        // Stays when it was already set: who swung too early may swing again.
        mayMeet = mayMeet || myTurn;
        hasMet = false;
        drift = forwardSign(side) * getFailedHitSpeed(player.animation);
    }
    if (swingFrame == last && !hasMet)
        court.tell({.kind = CourtEvent::missed, .side = side, .act = static_cast<int>(act)});
    // Up to three tests a swing. checkCollision clears mayMeet at the first contact, so one swing
    // can't hit twice.
    if (swingFrame >= first && swingFrame <= last && mayMeet)
        checkCollision(court);
    if (swingFrame >= total) {
        // Must be cleared before playMove, which returns at once while a swing runs.
        act = Act::none;
        drift = 0;
        playMove(court);
    }
}

void NetVersusCharacter::checkCollision(CharacterEntityProtocol& court)
{
    // Counted before anything can return, so tests without contact also move the seed on. Both
    // devices must run the same tests to draw the same luck.
    ++tests;
    const VersusRules& rules = court.getRules();
    const FixedPoint_Vec2 shuttle = court.getBadmintonBallPos();
    const Hitter hitter = getHitter();
    std::optional<Stroke> stroke;
    // A serve needs no hit area: the racket meets the shuttle wherever it is. A jump smash can't
    // serve.
    if (court.isServiceGameState()) {
        if (act == Act::jumpSmash)
            return;
        stroke = calculateServe(rules, hitter, act, isMiddleStance(court), shuttle, tests);
    } else {
        const auto contact = act == Act::jumpSmash
                                 ? checkCollision_jumpSmash(rules, hitter, shuttle)
                                 : checkCollision_normalHit(rules, hitter, shuttle);
        // mayMeet stays set, so the next frame of the swing tries again.
        if (!contact)
            return;
        stroke = calculateStroke(rules, hitter, act, *contact, shuttle, tests);
    }
    // Contact uses up the chance even if calculateStroke finds the shuttle already across the net;
    // hasMet then stays false.
    mayMeet = false;
    if (!stroke)
        return;
    hasMet = true;
    court.hitBall(side, *stroke);
}

bool NetVersusCharacter::isServing(const CharacterEntityProtocol& court) const
{
    return court.isServiceGameState() && myTurn;
}

// Near the service line
bool NetVersusCharacter::isMiddleStance(const CharacterEntityProtocol& court) const
{
    const std::int64_t fromNet = -forwardSign(side) * player.feet.x;
    return isServing(court) && fromNet >= servicePlace && fromNet <= servicePlace + middleStance;
}

Hitter NetVersusCharacter::getHitter() const
{
    return {side, player.feet, myTurn, static_cast<Endurance>(player.tiredness)};
}

std::int64_t NetVersusCharacter::getHorizontalSpeed() const
{
    // A swing on the ground roots him except for the drift, whereas in the air the arrows still
    // steer.
    if (isSwinging() && !inAir)
        return drift;
    std::int64_t speed = 0;
    if (moving == Move::forward)
        speed = inAir ? 314568 : toFixed(6);
    else if (moving == Move::backward)
        speed = inAir ? -235926 : -294912;
    // Factors of 1, 0.6 and 0.35, indexed by the endurance state: running forward at 6 drops to
    // 3.6 when tired and 2.1 when exhausted.
    constexpr std::int64_t byTiredness[] = {65536, 39321, 22937};
    return mulFixed(forwardSign(side) * speed, byTiredness[player.tiredness]);
}

// The hash depends on the order of the numbers, so it must be the same on both devices. A new
// field that affects play belongs here too, or a difference in it goes unnoticed until it changes
// another.
void NetVersusCharacter::addTo(Fnv& hash) const
{
    for (const std::int64_t number : {player.feet.x,
                                      player.feet.y,
                                      std::int64_t(player.animation),
                                      std::int64_t(player.loops),
                                      std::int64_t(player.started),
                                      player.endurance,
                                      player.slowEndurance,
                                      std::int64_t(player.tiredness),
                                      std::int64_t(player.score),
                                      std::int64_t(player.rounds),
                                      std::int64_t(held.left),
                                      std::int64_t(held.right),
                                      std::int64_t(held.shortHit),
                                      std::int64_t(held.longHit),
                                      std::int64_t(held.smash),
                                      std::int64_t(isLeftHeld),
                                      std::int64_t(isRightHeld),
                                      std::int64_t(moving),
                                      std::int64_t(inAir),
                                      verticalSpeed,
                                      std::int64_t(myTurn),
                                      std::int64_t(act),
                                      std::int64_t(swingFrame),
                                      std::int64_t(mayMeet),
                                      std::int64_t(hasMet),
                                      drift,
                                      std::int64_t(tests)})
        hash.add(number);
}
