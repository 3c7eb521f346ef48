#include "Classes/Match/KeyBoardControl.h"

#include "Classes/Match/Simulation/MatchSimulation.h"
#include "engine/scene/Director.h"

#include <algorithm>
#include <iterator>

using engine::Key;

namespace {

constexpr ActType acts[] = {ActType::moveLeft, ActType::moveRight, ActType::hitShort,
                            ActType::hitLong, ActType::smash};
constexpr Key digit3{static_cast<int>(Key::digit0) + 3};
constexpr Key setA[] = {Key::a, Key::d, Key::j, Key::k, Key::l},
              setB[] = {Key::leftArrow, Key::rightArrow, Key::fullStop, Key::keypadEnter, digit3};

// ActType::stop for a key that means nothing.
ActType actOf(Key key, const Key (&keys)[5])
{
    const auto found = std::ranges::find(keys, key);
    return found == std::end(keys) ? ActType::stop : acts[found - keys];
}

} // namespace

bool KeyBoardControl::init(MatchSimulation& match)
{
    this->match = &match;
    if (!BaseLayer::init())
        return false;
    addKeyboardEventListener();
    return true;
}

void KeyBoardControl::setPlayerSide(StandSide side, bool useSetA)
{
    this->side = side;
    usesSetA = useSetA;
}

void KeyBoardControl::onKeyPressed(Key key, engine::KeyEvent&)
{
    const ActType act = actOf(key, usesSetA ? setA : setB);
    leftHeld |= act == ActType::moveLeft;
    rightHeld |= act == ActType::moveRight;
    // A pause would save it up for later.
    if (act != ActType::stop && !engine::Director::get().isPaused())
        match->commands.pushAct(act, side);
}

void KeyBoardControl::onKeyReleased(Key key, engine::KeyEvent&)
{
    const ActType act = actOf(key, usesSetA ? setA : setB);
    if (act != ActType::moveLeft && act != ActType::moveRight)
        return;
    (act == ActType::moveLeft ? leftHeld : rightHeld) = false;
    match->commands.pushAct(leftHeld    ? ActType::moveLeft
                            : rightHeld ? ActType::moveRight
                                        : ActType::stop,
                            side);
}
