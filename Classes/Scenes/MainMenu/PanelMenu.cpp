#include "Classes/Scenes/MainMenu/PanelMenu.h"

#include "Classes/Core/DispatchMessageManager.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Economy/ShopSystemTimer.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Common/Screen.h"
#include "Classes/Scenes/Events/ActivitiesManager.h"
#include "Classes/Scenes/MainMenu/PlayerSpineNode.h"
#include "Classes/Scenes/MainMenu/SettingNode.h"
#include "Classes/Scenes/SettingLayer.h"

#include <algorithm>

using namespace engine;

namespace {
constexpr int panelPose = 65; // the frame in which a panel has its room
constexpr int settingsAbove = 10;
// His racket stays inside a tablet's window, beside a panel.
constexpr float largestHall = 1.25f, largestPlayer = 1.15f;
// With a fade the next menu enters before this one leaves.
int menusShown = 0;
} // namespace

bool PanelMenu::init(const char* sceneFile)
{
    if (!Layer::init())
        return false;
    setTag(tag);
    initRootNode(sceneFile, true);
    timeline = playTimeline(getRootNode(), sceneFile, "StartMenu");
    timeline->setLastFrameCallback([this] {
        const Ptr<PanelMenu> alive(this);
        if (const auto reached = std::exchange(atLastFrame, nullptr))
            reached();
    });
    // A high window has room for a larger player, and his hall grows with him.
    for (const auto& [name, largest] :
         {std::pair("hall", largestHall), std::pair("playerNode", largestPlayer)}) {
        Node* node = nodeNamed(getRootNode(), name);
        node->setScale(node->getScale() * std::min(scaleFactor, largest));
    }
    subLayer = nodeNamed(getRootNode(), "subLayer");
    player = nodeNamed<PlayerSpineNode>(getRootNode(), "PlayerSpineNode");
    onTap("BackBtn", [this] { moveToMainMenu(); });
    nodeNamed<SettingNode>(getRootNode(), "SettingNode")->setOpenCallback([this](bool community) {
        SettingLayer* settings = SettingLayer::create();
        if (community)
            settings->communityBtnClicked();
        addChild(settings, settingsAbove);
    });
    ActivitiesManager::decorate(getRootNode());
    return true;
}

void PanelMenu::onEnter()
{
    BaseLayer::onEnter();
    addKeyboardEventListener();
    if (KeyBackControl* keys = Global::In().m_keyBackControl.get()) {
        keys->clear();
        exitGame.push(keys, "exitGame", [this] {
            // A second press while a panel closes meant the panel.
            if (!moving)
                ADSdk::getInstance().onExit();
        });
    }
    ++menusShown;
    ShopSystemTimer::getInstance().startOrResumeScheduler();
    DispatchMessageManager::registListenerForMessage_MainLayer(
        this, [this](int message) { customEventOccurred(message); });
    SoundControl::sharedCenter().myPlayBackgroundMusic(musicTrack, true);
}

void PanelMenu::onExit()
{
    BaseLayer::onExit();
    exitGame.remove();
    if (--menusShown == 0)
        ShopSystemTimer::getInstance().pauseScheduler();
    DispatchMessageManager::removeAllMessageListenersForTarget(this);
}

void PanelMenu::onKeyReleased(Key key, KeyEvent& event)
{
    if (key != Key::back)
        return;
    event.stop();
    backKeyPressed();
}

void PanelMenu::makeRoom(bool animated, const std::function<void()>& arrived)
{
    backToMain.push(Global::In().m_keyBackControl.get(), "backToMainMenu",
                    [this] { moveToMainMenu(); });
    const auto arrive = [this, arrived] {
        player->moveToSubMenu_AtTheLastFrame();
        arrived();
        moving = false;
    };
    if (!animated) {
        arrive();
        timeline->gotoFrameAndPause(panelPose);
        return;
    }
    moving = true;
    player->moveToSubMenu_BeforeStart();
    atLastFrame = arrive;
    timeline->play("TransitionTo1", false);
}

void PanelMenu::leaveRoom(const std::function<void()>& left)
{
    moving = true;
    backToMain.remove();
    player->setVisible(true);
    player->moveToMainMenu_BeforeStart();
    atLastFrame = [this, left] {
        player->moveToMainMenu_AtTheLastFrame();
        left();
        subLayer->removeAllChildren();
        moving = false;
    };
    timeline->play("TransitionTo2", false);
}

void PanelMenu::showPanel(Node* panel)
{
    subLayer->removeAllChildren();
    subLayer->addChild(panel);
}
