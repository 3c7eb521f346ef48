#include "host/desktop/MatchPlayer.h"

#include "engine/scene/Node.h"

#include <algorithm>

using namespace engine;

namespace {

const char *const strike = "hitLong", *const shortStrike = "hitShort";
// Whoever stands behind it gets a short one.
constexpr float deep = 800;
// A stroke takes so many frames to reach the shuttle, and keeps the player busy for so many.
constexpr float untilHit = 6, untilPhonesHit = 15;
constexpr int busy = 20;
// He waits so long before he serves.
constexpr int beforeServe = 60;
// Where the shuttle is best met, from the feet, and how far around.
constexpr Vec2 reach{60, 165};
constexpr float reachAhead = 95, reachHigh = 120;
// What a frame does to a shuttle: the air slows it, and it falls.
constexpr float air = 0.966f, fall = 0.35f;
constexpr float home = 290, net = 568, nearEnough = 15;

// Where it will be as low as the racket.
float whereItComesDown(Vec2 place, Vec2 speed, float height)
{
    while (place.y > height || speed.y > 0) {
        place += speed;
        speed = speed * air - Vec2{0, fall};
    }
    return std::clamp(place.x, 0.0f, net);
}

// In a match between two phones the court may be mirrored.
Vec2 placeOf(const Node* node)
{
    const Node* court = node->getParent();
    const Vec2 place = node->getPosition();
    return court->getScaleX() < 0 ? Vec2{court->getPositionX() - place.x, place.y} : place;
}

} // namespace

void MatchPlayer::play()
{
    const Node *birdie = findShown("birdie"), *me = findShown("leftFigure");
    if (!me || !findShown(strike)) {
        run(nullptr);
        return;
    }
    // Who serves holds it.
    const Vec2 place = birdie ? placeOf(birdie) : last, feet = placeOf(me);
    const Vec2 speed = place - last;
    last = place;
    pause = std::max(0, pause - 1);
    stillFrames = speed.x == 0 && speed.y == 0 ? stillFrames + 1 : 0;
    if (stillFrames > 0) {
        run(nullptr);
        if (stillFrames % beforeServe == 0)
            hands.tap(strike);
        return;
    }
    const bool comes = speed.x < 0;
    const float missing =
        (comes ? whereItComesDown(place, speed, feet.y + reach.y) - reach.x : home) - feet.x;
    run(missing > nearEnough ? "rightBtn" : missing < -nearEnough ? "leftBtn" : nullptr);

    const bool isBetweenPhones = findShown("GameSceneSettingBtn");
    const float lead = isBetweenPhones ? untilPhonesHit : untilHit;
    const Vec2 met = place + speed * lead - feet - reach;
    if (comes && pause == 0 && std::abs(met.x) < reachAhead && std::abs(met.y) < reachHigh) {
        const Node* opponent = findShown("rightFigure");
        hands.tap(opponent && placeOf(opponent).x > deep ? shortStrike : strike);
        pause = busy;
    }
}

void MatchPlayer::run(const char* pad)
{
    if (pad == pressed)
        return;
    if (pressed)
        hands.release(pressed);
    pressed = pad && hands.press(pad) ? pad : nullptr;
}
