#include "Classes/Scenes/Tutorial/TutorialBaseLayer.h"

#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/Screen.h"
#include "Classes/Scenes/Common/Tips.h"
#include "Classes/Scenes/Tutorial/TutorialPopUp.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

#include <utility>

using namespace engine;

namespace {

constexpr int above = 99, handAbove = 100;
constexpr int pressToPlay = 173, toTheMark = 723;
constexpr Color darkness{0, 0, 0, 180};

// In the order of Tip: where each stands from the middle of its button.
constexpr struct {
    const char* file;
    Vec2 offset;
} tips[] = {
    {"TutorialANM/ANM_Tips_7-1-1.csb", {-40, 60}},
    {"TutorialANM/ANM_Tips_7-3-1.csb", {-15, 60}},
    {"TutorialANM/ANM_Tips_7-4-1.csb", {15, 60}},
    {"TutorialANM/ANM_Tips_7-2-1.csb", {0, -60}},
};

void setGlobalZ(Node* node, float z)
{
    node->setGlobalZOrder(z);
    for (Node* child : node->getChildren())
        setGlobalZ(child, z);
}

} // namespace

bool TutorialBaseLayer::init()
{
    if (!Layer::init())
        return false;
    dark = Panel::create();
    dark->setContentSize(m_screenSize);
    dark->setBackgroundColor(darkness);
    dark->setTouchEnabled(true);
    dark->setVisible(false);
    dark->addTouchListener([this](Ref*, TouchPhase phase) {
        if (phase == TouchPhase::began)
            touched();
    });
    addChild(dark);

    hand = LoadEffect::create("TutorialANM/HandTips.csb");
    if (hand) {
        hand->playLoop("loop");
        setGlobalZ(hand, handAbove);
        addChild(hand, above);
    }
    hideHandTips();
    return true;
}

void TutorialBaseLayer::touched()
{
    if (paused)
        return;
    // It may set the next one.
    if (const Continuation next = std::exchange(pending, {}))
        next();
}

void TutorialBaseLayer::disPlayDarkLayer(bool on)
{
    dark->setVisible(on);
}

Vec2 TutorialBaseLayer::middleOf(Node* button)
{
    const Size size = button->getContentSize();
    return button->convertToWorldSpace({size.width / 2, size.height / 2});
}

// The board

void TutorialBaseLayer::addInfoTextPanel(Continuation skip)
{
    info = LoadEffect::create("TutorialANM/TargetInfo.csb");
    if (info) {
        info->setPosition(m_screenSize.width / 2, m_screenSize.height);
        info->setVisible(false);
        addChild(info, 1);
    }
    skipNode = LoadEffect::create("TutorialANM/SkipNode.csb");
    if (!skipNode)
        return;
    skipNode->setPosition(m_screenSize.width, m_screenSize.height);
    // Also over the first pop-up
    addChild(skipNode, 4);
    nodeNamed<Button>(skipNode, "btn")->addClickListener([skip = std::move(skip)](Ref*) {
        skip();
    });
}

void TutorialBaseLayer::setInfoText(int textId)
{
    if (info)
        setTextWithLanguage(nodeNamed<Text>(info, "info"), textId);
}

void TutorialBaseLayer::setInfoState(bool praises)
{
    if (info)
        info->play(praises ? "stateOn" : "stateOff");
}

void TutorialBaseLayer::setInfoVisible(bool visible)
{
    if (info)
        info->setVisible(visible);
}

// What is to be pressed

void TutorialBaseLayer::showHandTips(Vec2 place, float rotation)
{
    if (!hand)
        return;
    hand->setPosition(place);
    hand->setRotation(rotation);
    hand->setVisible(true);
}

void TutorialBaseLayer::hideHandTips()
{
    if (hand)
        hand->setVisible(false);
}

void TutorialBaseLayer::setNodeGlobalZorder(Node* node, bool up)
{
    setGlobalZ(node, up ? above : 0);
}

void TutorialBaseLayer::raise(Widget* button)
{
    setNodeGlobalZorder(button, true);
    // The tip wants to know of the touch, too.
    button->setSwallowTouches(false);
    raised.emplace_back(button);
}

void TutorialBaseLayer::lower()
{
    for (const Ptr<Node>& node : std::exchange(raised, {})) {
        setNodeGlobalZorder(node.get(), false);
        if (auto* widget = dynamic_cast<Widget*>(node.get()))
            widget->setSwallowTouches(true);
    }
}

void TutorialBaseLayer::showTip(Tip which, const std::vector<Widget*>& buttons, Continuation next)
{
    const auto& [file, offset] = tips[static_cast<int>(which)];
    disPlayDarkLayer(true);
    for (Widget* button : buttons) {
        button->setVisible(true);
        raise(button);
    }
    const Vec2 middle = middleOf(buttons.front());
    tip = LoadEffect::create(file);
    if (tip) {
        tip->setPosition(middle + offset);
        tip->play("ON");
        addChild(tip, 2);
    }
    showHandTips(middle, 0);
    pending = [this, next = std::move(next)] {
        disPlayDarkLayer(false);
        hideHandTips();
        if (tip)
            tip->removeFromParent();
        tip = nullptr;
        lower();
        next();
    };
}

void TutorialBaseLayer::passTouchesTo(Node* hud)
{
    runAction(call([this, hud = Weak<Node>(hud)] {
        Input& input = Director::get().input();
        input.releaseOf(dark);
        if (Node* alive = hud.get())
            input.offerHeldTouches(alive);
    }));
}

void TutorialBaseLayer::showHitPauseTips(Button* button, Node* birdie)
{
    if (std::exchange(paused, true))
        return;
    disPlayDarkLayer(true);
    setNodeGlobalZorder(birdie, true);
    raised.emplace_back(birdie);
    ring = LoadEffect::create("TutorialANM/ANM_Pause_Birdie.csb");
    if (ring) {
        ring->setPosition(birdie->convertToWorldSpaceAR({0, 0}));
        ring->playLoop("loop");
        addChild(ring, 2);
    }
    button->setEnabled(true);
    button->setOpacity(255);
    raise(button);
}

void TutorialBaseLayer::endHitPauseTips()
{
    if (!std::exchange(paused, false))
        return;
    lower();
    disPlayDarkLayer(false);
    if (ring)
        ring->removeFromParent();
    ring = nullptr;
}

// The first word and the last

void TutorialBaseLayer::showTutorialWelcome(Continuation next)
{
    addChild(TutorialWelcomeLayer::create(std::move(next)), 3);
}

void TutorialBaseLayer::showTutorialOver(Continuation next)
{
    disPlayDarkLayer(true);
    setInfoVisible(false);
    if (skipNode)
        skipNode->setVisible(false);
    addChild(TutorialOverLayer::create(std::move(next)), 3);
}

// In the main menu

void TutorialBaseLayer::setButtonAndTextTop(Button* button, Continuation pressed)
{
    disPlayDarkLayer(true);
    auto* copy = static_cast<Button*>(button->clone());
    copy->setAnchorPoint({0.5f, 0.5f});
    copy->setPosition(middleOf(button));
    copy->addClickListener([this, pressed = std::move(pressed)](Ref*) {
        const Ptr<Node> alive(this);
        removeFromParent();
        pressed();
    });
    addChild(copy, 1);

    Tips* words = Tips::create();
    words->setPosition(middleOf(button) + Vec2{0, button->getContentSize().height / 2});
    addChild(words, 2);
    words->setTips(0, pressToPlay, false);
}
