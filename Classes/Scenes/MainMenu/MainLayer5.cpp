#include "Classes/Scenes/MainMenu/MainLayer5.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/DispatchMessageManager.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Economy/IAPUtils.h"
#include "Classes/Economy/InterstitialAdsManager.h"
#include "Classes/Economy/PhysicalPowerSystemManager.h"
#include "Classes/Events/LevelPhysicalPowerByQv.h"
#include "Classes/Goals/TrophyFacadeTools.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Scenes/Chests/MenuChest5.h"
#include "Classes/Scenes/DressingRoom/MenuTrain5.h"
#include "Classes/Scenes/Goals/MenuDailyTaskLayer.h"
#include "Classes/Scenes/Goals/MenuTrophy.h"
#include "Classes/Scenes/Login/PrivacyCheckLayer.h"
#include "Classes/Scenes/MainMenu/CheckPopUpItemMgr.h"
#include "Classes/Scenes/MainMenu/MainMenuBtnsNode.h"
#include "Classes/Scenes/MainMenu/MenuGameMode5.h"
#include "Classes/Scenes/MainMenu/MenuProfile.h"
#include "Classes/Scenes/MainMenu/PlayGroundNode.h"
#include "Classes/Scenes/MainMenu/PlayerSpineNode.h"
#include "Classes/Scenes/MainMenu/RightItemsContainerNode.h"
#include "Classes/Scenes/NewDay.h"
#include "Classes/Scenes/SignIn/SignIn5.h"
#include "Classes/Scenes/Tutorial/TutorialSystem.h"
#include "engine/render/Texture.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

#include <iterator>

using namespace engine;

namespace {

const char* const sceneFile = "ResourcesV300/Zuzezorad5Layer/Menu5.csb";
const char* const entryBatch = "CheckDisplaySurface5";
constexpr int roomsAbove = 10;

// What stands around each panel.
struct PanelView {
    bool topItems, player;
    Protocol_UserTreasureUI::EN_SHOW_USER_TREASURE_NODE_TYPE treasure;
};
constexpr PanelView views[] = {
    {true, true, Protocol_UserTreasureUI::stamina},   // the main view
    {true, true, Protocol_UserTreasureUI::stamina},   // profile
    {true, false, Protocol_UserTreasureUI::tickets},  // shop
    {false, false, Protocol_UserTreasureUI::stamina}, // trophies
    {true, true, Protocol_UserTreasureUI::stamina},   // daily tasks
    {true, true, Protocol_UserTreasureUI::blocks},    // equipment
    {true, true, Protocol_UserTreasureUI::stamina},   // game lobby
};
static_assert(std::size(views) == MainLayer5::menuCount, "a panel lacks its row");

} // namespace

bool MainLayer5::init(EN_CURRENT_SHOWING_MENU menu)
{
    if (!PanelMenu::init(sceneFile))
        return false;
    initialMenu = menu;
    bindUI();
    answer(addition, *this);
    return true;
}

void MainLayer5::bindUI()
{
    panelMask = nodeNamed(getRootNode(), "maskForSubLayer");
    panelMask->setVisible(false);
    bindPlaying();
    bindColumns();
    bindTopBar();
    ProtocolUserTreasureUI_showNode(stamina);
}

void MainLayer5::bindPlaying()
{
    auto* buttons = nodeNamed<MainMenuBtnsNode>(getRootNode(), "MainMenuBtnsNode");
    buttons->setMatchClickedCallback(
        [] { PrivacyCheckLayer::withConsent(MenuGameMode5::startMatch); });
    buttons->setGameLobbyClickedCallback([this] {
        PrivacyCheckLayer::withConsent(
            whileAlive(this, [](auto& menu) { menu.moveToSubMenu_gameLobby(true); }));
    });
    buttons->setVersusClickedCallback([this] {
        PrivacyCheckLayer::withConsent(
            whileAlive(this, [](auto& menu) { menu.searchPlayersLayerNew(roomsAbove); }));
    });
}

void MainLayer5::bindColumns()
{
    Node* root = getRootNode();
    MenuChest5* chests = MenuChest5::create();
    chests->setMatchClickedCallback(
        [] { PrivacyCheckLayer::withConsent(MenuGameMode5::startMatch); });
    nodeNamed(root, "HidePanelTopLevel")->addChild(chests);
    auto* left = LeftItemsContainerNode::create();
    left->setDelegateOfLeftItems(this);
    nodeNamed(root, "LeftNode")->addChild(left);
    nodeNamed(root, "RightNode")->addChild(RightItemsContainerNode::create());
}

void MainLayer5::bindTopBar()
{
    const auto bind = [this](const char* name, std::function<void()> open) {
        if (auto* widget = dynamic_cast<MainMenuWidget*>(nodeNamed(getRootNode(), name)))
            widget->setClickedCallback(std::move(open));
    };
    bind("TicketsNode", [this] { moveToSubMenu_shop(MenuShop::tickets, true); });
    bind("CoinsNode", [this] { moveToSubMenu_shop(MenuShop::coins, true); });
    bind("DiamondsNode", [this] { moveToSubMenu_shop(MenuShop::diamonds, true); });
    bind("UserProfileNode", [this] { openPanel(profile, true, MenuProfile::create); });
    bind("PlayerSpineNode", [this] { moveToSubMenu_equip(true); });
}

void MainLayer5::onEnter()
{
    PanelMenu::onEnter();
    if (initialMenu == gameLobby)
        moveToSubMenu_gameLobby(false);
}

void MainLayer5::open(EN_CURRENT_SHOWING_MENU menu, float fade)
{
    Pictures::get().addSheet("Menu/Icons.plist");
    MainLayer5* opened = create(menu);
    Director::get().replaceScene(createScene(opened), fade);
    // Once its scene runs, and shows.
    opened->scheduleOnce("entry", fade,
                         [opened](float) { opened->checkDisplaySurface5_network(); });
}

void MainLayer5::checkDisplaySurface5_network()
{
    greet();
    schedule("greetings", 0.25f, [this](float) {
        if (greetedDay != NewDay::getBegun() && isFree())
            greet();
    });
}

// No panel, no pop-up, and nothing that the player waits for.
bool MainLayer5::isFree() const
{
    KeyBackControl* keys = Global::In().m_keyBackControl.get();
    return currentMenu == mainView && !isMoving() && keys && keys->count() == 1 &&
           !WWebSocketUtils::isPlayerWaiting() && CheckPopUpItemMgr::mayBegin();
}

void MainLayer5::greet()
{
    // What the last entry has asked for would count twice.
    if (WWebSocketUtils::isWaitingFor(entryBatch))
        return;
    greetedDay = NewDay::getBegun();
    WWebSocketUtils::sendTogether(
        entryBatch,
        [this] {
            LevelPhysicalPowerByQv::keepTime_network();
            PhysicalPowerSystemManager::getInstance().resumeTimerAndCalculatePhysicalPowerValue();
            if (TutorialSystem::In().TutorialProgress == TutorialSystem::justFinished)
                TutorialSystem::In().checkFirstMatch(
                    nodeNamed<Button>(getRootNode(), "matchBtn"),
                    [] { PrivacyCheckLayer::withConsent(MenuGameMode5::startMatch); });
            CheckPopUpItemMgr::checkPopOrder(
                nodeNamed<PlayGroundNode>(getRootNode(), "PlayGroundNode"));
            // Trophies may just have opened.
            TrophyFacadeTools::oldPlayerUploadOnce({});
            if (!UserDefaultNetDataCenter::getDataForKey("IsFirstLoginToday").asBool()) {
                UserDefaultNetDataCenter::setDataForKey("IsFirstLoginToday", Value(true), {});
                TrophyFacadeTools::deltaAddCount_network(TrophyFacadeTools::days, 1, {});
            }
        },
        [](bool success) {
            if (success)
                IAPUtils::getInstance().checkNotFinished_callOnlyOnce();
        },
        // Nobody waits for it, and over a bad line a spinner would keep the menu shut for long.
        {.spinner = false});
}

void MainLayer5::customEventOccurred(int message)
{
    switch (message) {
    case DispatchMessageManager::openDailyTask:
        moveToSubMenu_dailyTask(true);
        break;
    case DispatchMessageManager::openShop:
        moveToSubMenu_shop(MenuShop::diamonds, true);
        break;
    case DispatchMessageManager::openGameLobby:
        moveToSubMenu_gameLobby(true);
        break;
    case DispatchMessageManager::openEquip:
        moveToSubMenu_equip(true);
        break;
    default:
        break; // for the widgets
    }
}

void MainLayer5::moveToSubMenu_shop(MenuShop::EN_SCROLL_POSITION_WHEN_ENTER_SHOP position,
                                    bool animated)
{
    openPanel(shop, animated, [position] { return MenuShop::create(position); });
}

void MainLayer5::moveToSubMenu_trophy(bool animated)
{
    openPanel(trophy, animated, MenuTrophy::create);
}

void MainLayer5::moveToSubMenu_dailyTask(bool animated)
{
    openPanel(dailyTask, animated, MenuDailyTaskLayer::createAndInitFromCsb);
}

void MainLayer5::moveToSubMenu_equip(bool animated)
{
    openPanel(equip, animated, [this] { return MenuTrain5::create(this); });
}

void MainLayer5::moveToSubMenu_gameLobby(bool animated)
{
    openPanel(gameLobby, animated, MenuGameMode5::create);
}

void MainLayer5::openPanel(EN_CURRENT_SHOWING_MENU menu, bool animated,
                           const std::function<Node*()>& make)
{
    if (isMoving())
        return;
    panelMask->setVisible(menu == equip);
    setTopItemsVisible(views[menu].topItems);
    if (menu == currentMenu)
        return;
    const bool fromMainView = currentMenu == mainView;
    currentMenu = menu;
    if (fromMainView)
        makeRoom(animated, [this, menu, make] { showIn(menu, make()); });
    else
        showIn(menu, make());
}

void MainLayer5::showIn(EN_CURRENT_SHOWING_MENU menu, Node* panel)
{
    showPanel(panel);
    getPlayer()->setVisible(views[menu].player);
    ProtocolUserTreasureUI_showNode(views[menu].treasure);
}

void MainLayer5::moveToMainMenu()
{
    if (isMoving() || currentMenu == mainView)
        return;
    if (currentMenu == profile || currentMenu == dailyTask)
        InterstitialAdsManager::checkAndShowInterstitial_fromCurrentShowingSceneToMainScene(
            currentMenu == profile ? InterstitialAdsManager::profile
                                   : InterstitialAdsManager::task);
    currentMenu = mainView;
    setTopItemsVisible(true);
    leaveRoom([this] {
        panelMask->setVisible(false);
        ProtocolUserTreasureUI_showNode(stamina);
    });
}

void MainLayer5::setTopItemsVisible(bool visible)
{
    for (const char* name : {"TopItemsPanel", "UserProfileNode", "SettingNode"})
        nodeNamed(getRootNode(), name)->setVisible(visible);
}

void MainLayer5::ProtocolUserTreasureUI_showNode(EN_SHOW_USER_TREASURE_NODE_TYPE type)
{
    nodeNamed(getRootNode(), "PhysicalPowerNode5")->setVisible(type == stamina);
    nodeNamed(getRootNode(), "TicketsNode")->setVisible(type == tickets);
    nodeNamed(getRootNode(), "BlocksNode")->setVisible(type == blocks);
}

void MainLayer5::ProtocolLeftItemsContainer_showShop()
{
    moveToSubMenu_shop(MenuShop::tickets, true);
}

void MainLayer5::ProtocolLeftItemsContainer_showDailySignIn()
{
    Director::get().getRunningScene()->addChild(SignIn5::create({}));
}
