#include "Classes/Versus/Court/GameButtonControllerLayer.h"

#include "engine/render/View.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr int finger = 1, firstKeys = 2;

constexpr Key digit(int number)
{
    return Key{static_cast<int>(Key::digit0) + number};
}
constexpr Key keys[][5] = {{Key::a, Key::d, Key::j, Key::k, Key::l},
                           {Key::leftArrow, Key::rightArrow, digit(8), digit(9), digit(0)}};

struct Arrow {
    const char *name, *picture, *pressed;
};
constexpr Arrow arrows[] = {
    {"leftBtn", "GameUI/IG-LeftBtn.png", "GameUI/IG-LeftBtn-OFF.png"},
    {"rightBtn", "GameUI/IG-RightBtn.png", "GameUI/IG-RightBtn-OFF.png"},
};

} // namespace

bool GameButtonControllerLayer::init(Changed told)
{
    if (!Layer::init())
        return false;
    changed = std::move(told);
    const bool isLarge = Director::get().getView()->getFrameSize() == Size{2048, 1536};
    const char* sceneFile = isLarge ? "Csb/ButtonController_Large.csb" : "Csb/ButtonController.csb";
    initRootNode(sceneFile, true);
    timeline = playTimeline(getRootNode(), sceneFile, "DefaultDirectionUI");
    btnPanel = nodeNamed(getRootNode(), "btnPanel");
    bindStroke("hitShort", shortHit);
    bindStroke("hitLong", longHit);
    bindStroke("smashBtn", smash);
    setTouchEnabled(true);
    addKeyboardEventListener();
    return true;
}

void GameButtonControllerLayer::bindStroke(const char* name, Button button)
{
    nodeNamed<engine::Button>(getRootNode(), name)
        ->addTouchListener([this, button](Ref*, TouchPhase phase) {
            if (phase != TouchPhase::moved)
                hold(button, finger, phase == TouchPhase::began);
        });
}

void GameButtonControllerLayer::changeDirectionOfConsole(bool flipped)
{
    thumbs.clear();
    for (const Button arrow : {left, right})
        holders[arrow] = 0;
    showArrows();
    tell();
    isFlipped = flipped;
    timeline->play(flipped ? "FlippedDirectionUI" : "DefaultDirectionUI", false);
}

// Thumbs on the arrows

void GameButtonControllerLayer::steer(const Touch& touch)
{
    const Vec2 place = btnPanel->convertToNodeSpace(touch.location);
    for (const Button arrow : {left, right}) {
        if (!nodeNamed(btnPanel, arrows[arrow].name)->getBoundingBox().contains(place))
            continue;
        const auto thumb = std::ranges::find(thumbs, touch.id, &Thumb::id);
        if (thumb != thumbs.end() && thumb->arrow == arrow)
            return;
        if (thumb != thumbs.end())
            thumbs.erase(thumb);
        thumbs.push_back({touch.id, arrow});
        showArrows();
        return;
    }
}

void GameButtonControllerLayer::showArrows()
{
    // Lets go of the one before it presses the other.
    const auto show = [this](Button arrow, bool pressed) {
        nodeNamed<ImageView>(btnPanel, arrows[arrow].name)
            ->loadTexture(pressed ? arrows[arrow].pressed : arrows[arrow].picture);
        hold(arrow, finger, pressed);
    };
    const Button held = thumbs.empty() ? count : thumbs.back().arrow;
    for (const Button arrow : {left, right})
        if (arrow != held)
            show(arrow, false);
    if (held != count)
        show(held, true);
}

bool GameButtonControllerLayer::onTouchBegan(const Touch& touch)
{
    steer(touch);
    return true;
}

void GameButtonControllerLayer::onTouchMoved(const Touch& touch)
{
    steer(touch);
}

void GameButtonControllerLayer::onTouchEnded(const Touch& touch)
{
    if (std::erase_if(thumbs, [&touch](const Thumb& thumb) { return thumb.id == touch.id; }))
        showArrows();
}

// Keys

void GameButtonControllerLayer::onKeyPressed(Key key, KeyEvent&)
{
    for (int set = 0; set < 2; ++set)
        for (int button = 0; button < count; ++button)
            if (keys[set][button] == key)
                hold(Button(button), firstKeys << set, true);
}

void GameButtonControllerLayer::onKeyReleased(Key key, KeyEvent&)
{
    for (int set = 0; set < 2; ++set)
        for (int button = 0; button < count; ++button)
            if (keys[set][button] == key)
                hold(Button(button), firstKeys << set, false);
}

void GameButtonControllerLayer::hold(Button button, int holder, bool down)
{
    int& held = holders.at(button);
    held = down ? held | holder : held & ~holder;
    tell();
}

void GameButtonControllerLayer::tell()
{
    const auto isHeld = [this](Button button) {
        return static_cast<std::uint8_t>(holders.at(button) != 0);
    };
    const InputCmd_Raw now{.left = isHeld(isFlipped ? right : left),
                           .right = isHeld(isFlipped ? left : right),
                           .shortHit = isHeld(shortHit),
                           .longHit = isHeld(longHit),
                           .smash = isHeld(smash)};
    if (now == told)
        return;
    told = now;
    changed(now);
}
