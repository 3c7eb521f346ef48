/*
 * Tests the main menu and the character screen without a server: moving between panels, the back
 * key, what opens at which level, numbers that follow the player's data, objects left behind, and
 * naming a character. MainMenu::open() builds a menu for a given level and waits until it has come
 * in. The tests then tap or call the menu and count the children of subLayer, which holds one
 * panel or none. The way between the main view and a panel takes time, so a pass(1) comes before
 * looking at where it ended.
 */
#include "Classes/Core/DispatchMessageManager.h"
#include "Classes/Match/PlayOffWinLayer.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/Scenes/MainMenu/MainLayer5.h"
#include "Classes/Scenes/MainMenu/SetCharacter.h"
#include "engine/ui/Widgets.h"
#include "tests/Classes/Screens.h"

using namespace engine;

struct MainMenu : Screens {
    // Owned by the scene, so it is valid only while the menu is in it; open() replaces it.
    MainLayer5* menu = nullptr;

    void SetUp() override
    {
        Screens::SetUp();
        PlayerAnimate::initAnimationData();
        phone->answer("isAgreePrivacyPolicy", [](const HostArguments&) { return HostValue(true); });
    }
    void open(int level, MainLayer5::EN_CURRENT_SHOWING_MENU panel = MainLayer5::mainView)
    {
        // The level has to be in place before the menu is built, since the menu's entries depend
        // on it.
        data().setUserLevel(level);
        Global::In().initPlayerData();
        scene->removeAllChildren();
        menu = MainLayer5::create(panel);
        scene->addChild(menu);
        pass(1);
    }
    bool shown(const std::string& name)
    {
        Node* node = find(name);
        return node && node->isShown();
    }
    std::size_t panels() { return find("subLayer")->getChildren().size(); }
    void pressBack()
    {
        // A press with its release, then one frame for what they set off.
        Director::get().input().key(Key::back, true);
        Director::get().input().key(Key::back, false);
        pass(0);
    }
};

TEST_F(MainMenu, OnePanelAtATimeWhateverIsTapped)
{
    open(6);
    tap("profileBtn");
    pass(0.1f);
    // The profile panel is still moving in, so this tap and the call after it must both be
    // ignored.
    tap("CoinsNode");
    menu->moveToSubMenu_trophy(true);
    EXPECT_EQ(panels(), 0u) << "still on the way";
    pass(1);
    EXPECT_EQ(panels(), 1u);
    // Neither the shop nor the trophies, both asked for on the way, took the place of the panel
    // tapped first.
    EXPECT_EQ(menu->getCurrentMenu(), MainLayer5::profile);

    // From one panel to the next there is no way to go.
    DispatchMessageManager::dispatchMessage_MainLayer(DispatchMessageManager::openShop);
    EXPECT_EQ(menu->getCurrentMenu(), MainLayer5::shop);
    EXPECT_EQ(panels(), 1u);
    EXPECT_TRUE(shown("TicketsNode") && !shown("PhysicalPowerNode5") && !shown("PlayerSpineNode"));
    // Each move sets the shared bar at the top anew: the trophies hide it, and the equipment after
    // them must bring it back.
    menu->moveToSubMenu_trophy(true);
    EXPECT_FALSE(shown("TopItemsPanel") || shown("UserProfileNode") || shown("SettingNode"));
    menu->moveToSubMenu_equip(true);
    EXPECT_TRUE(shown("TopItemsPanel") && shown("BlocksNode") && shown("maskForSubLayer"));

    tap("BackBtn");
    pass(1);
    EXPECT_EQ(panels(), 0u);
    EXPECT_TRUE(shown("PhysicalPowerNode5") && shown("PlayerSpineNode"));
    EXPECT_FALSE(shown("maskForSubLayer"));
}

TEST_F(MainMenu, BackClosesThePanelAndThenAsksToLeave)
{
    // The menu can start with a panel already open, which back must close like one that was
    // tapped.
    open(6, MainLayer5::gameLobby);
    EXPECT_EQ(panels(), 1u);
    pressBack();
    pass(1);
    EXPECT_EQ(panels(), 0u);
    EXPECT_TRUE(phone->calls("exitGame").empty());
    pressBack();
    // With no panel left, the same key asks the phone to leave the game.
    EXPECT_EQ(phone->calls("exitGame").size(), 1u);
}

TEST_F(MainMenu, MoreOpensAsThePlayerRises)
{
    // At level 3 the clothes are open and the shop isn't yet; the shop comes at 4, and by 6 the
    // modes are there too.
    struct {
        int level;
        bool clothes, shop, modes;
    } const cases[] = {{1, false, false, false},
                       {3, true, false, false},
                       {4, true, true, false},
                       {6, true, true, true}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.level);
        open(c.level);
        EXPECT_EQ(shown("lock"), !c.clothes);
        EXPECT_EQ(findByName(find("CoinsNode"), "PlusIcon")->isShown(), c.shop);
        EXPECT_EQ(shown("versusPanel") && shown("gameLobbyPanel"), c.modes);
        // A closed shop must also ignore the tap and not just hide its plus sign.
        tap("CoinsNode");
        pass(1);
        EXPECT_EQ(panels(), c.shop ? 1u : 0u);
    }
}

TEST_F(MainMenu, NumbersFollowThePlayer)
{
    open(4);
    const auto coins = [&] {
        return dynamic_cast<Text*>(findByName(find("CoinsNode"), "NumberText"))->getString();
    };
    data().getUserInfoPtr_forNetwork()->CoinsNum = 12345;
    // Changing the data alone redraws nothing; the number follows only after the message below.
    EXPECT_NE(coins(), "12345");
    DispatchMessageManager::dispatchMessage_UserDataChangedCallback();
    pass(1);
    EXPECT_EQ(coins(), "12345");
    EXPECT_EQ(panels(), 0u);

    // Two menus, as while one fades into the next: the leaving one takes only its own listeners.
    auto* second = MainLayer5::create();
    scene->addChild(second);
    // The older menu goes after the newer one has begun to listen. If it took away all listeners
    // of the message, the newer one would stay at 12345.
    menu->removeFromParent();
    data().getUserInfoPtr_forNetwork()->CoinsNum = 7;
    DispatchMessageManager::dispatchMessage_UserDataChangedCallback();
    EXPECT_EQ(coins(), "7");
}

TEST_F(MainMenu, PanelsLeaveNothingBehind)
{
    open(6);
    const std::function<void()> panelOpeners[] = {
        [&] { tap("profileBtn"); },
        [&] { menu->moveToSubMenu_shop(MenuShop::special, true); },
        [&] { menu->moveToSubMenu_trophy(true); },
        [&] { menu->moveToSubMenu_dailyTask(true); },
        [&] { menu->moveToSubMenu_equip(true); },
        [&] { menu->moveToSubMenu_gameLobby(true); },
    };
    // The first round fills what is kept for the next.
    long objects = 0;
    for (int round = 0; round < 4; ++round) {
        for (const auto& openPanel : panelOpeners) {
            openPanel();
            pass(1);
            ASSERT_EQ(panels(), 1u);
            // Back to the main view each time, so that every panel is opened from there and
            // removed again before the next.
            menu->moveToMainMenu();
            pass(1);
            ASSERT_EQ(panels(), 0u);
        }
        // Pictures, too, once nobody shows them
        Pictures::get().removeUnused();
        if (round == 0)
            objects = Ref::liveCount();
    }
    // The three later rounds must add nothing. A single object left behind in each would make the
    // count three higher.
    EXPECT_EQ(Ref::liveCount(), objects);
}

// Uses the helpers of MainMenu but shows only the character screen. The name field is already
// tapped, so that type() and erase() reach it.
struct NewCharacter : MainMenu {
    SetCharacter* screen = nullptr;
    std::shared_ptr<CharacterData> player;

    void SetUp() override
    {
        MainMenu::SetUp();
        Global::In().initPlayerData();
        player = Global::In().m_player;
        // Set before the screen is made, as these are the values that it must put back when the
        // player leaves without saving.
        player->name = "Old";
        player->hairColor = "black";
        screen = SetCharacter::create();
        scene->addChild(screen);
        pass(1);
        tap("cilckPanel");
    }
    void type(const char* words)
    {
        Director::get().input().text(words);
        pass(0);
    }
    void erase()
    {
        Director::get().input().deleteBackward();
        pass(0);
    }
    bool hasPreview() { return !find("player")->getChildren().empty(); }
};

TEST_F(NewCharacter, ANameNeedsALetter)
{
    type("  ");
    EXPECT_FALSE(shown("ConfirmBtn"));
    EXPECT_TRUE(hasPreview()) << "the player sees himself from the start";
    type("a");
    EXPECT_TRUE(shown("ConfirmBtn"));
    // Takes away the "a" and leaves the two blanks typed before.
    erase();
    EXPECT_FALSE(shown("ConfirmBtn")) << "a name of blanks";
    type("b");
    tap("ConfirmBtn");
    pass(1);
    // The blanks in front don't count as a name, but they stay part of it.
    EXPECT_EQ(dynamic_cast<Text*>(find("idnametext"))->getString(), "  b");
}

TEST_F(NewCharacter, WhoeverLeavesUnsavedIsAsHeWas)
{
    type("New");
    tap("ConfirmBtn");
    pass(1);
    tap("orange");
    // Each choice is written to the player at once, before it is saved, so closing the screen has
    // to undo it.
    EXPECT_EQ(player->name + player->hairColor, "Neworange");
    // The button of the chosen colour is disabled, which marks the choice.
    EXPECT_FALSE(dynamic_cast<Button*>(find("orange"))->isEnabled());
    // Without a server nothing is saved, and the screen stays.
    tap("ConfirmBtn");
    ASSERT_TRUE(find("ConfirmBtn"));
    tap("CloseBtn");
    EXPECT_FALSE(find("ConfirmBtn"));
    EXPECT_EQ(player->name + player->hairColor, "Oldblack");
}

TEST_F(MainMenu, APromotionIsCelebratedOnce)
{
    open(6);
    int arrived = 0, finished = 0;
    auto* celebration = PlayOffWinLayer::create();
    // The first callback is for the picture's arrival at the menu's frame, the second for the end
    // of it all.
    celebration->setUpgradeAnimFinishedCallback([&] { ++arrived; }, [&] { ++finished; },
                                                find("playGroundFrameSprite"));
    scene->addChild(celebration, 210);
    pass(1.2f);
    tap("button");
    // The second tap comes while the first is still at work; it must not start the flight again or
    // call back twice.
    tap("button");
    // The celebration must swallow the key, or the menu beneath it would ask to leave the game.
    Global::In().m_keyBackControl->keyBackCalled();
    EXPECT_TRUE(phone->calls("exitGame").empty()) << "its picture still flies";
    pass(2);
    EXPECT_EQ(arrived, 1);
    EXPECT_EQ(finished, 1);
    EXPECT_FALSE(find("bottom-Promotion"));
}

TEST_F(MainMenu, AnEntryOfTheLeftColumnGlowsUntilItsFirstTap)
{
    open(4);
    // At level 4 the shop already has its entry, while the trophies have none.
    EXPECT_TRUE(find("ShopNode") && find("DailySignInNode"));
    EXPECT_FALSE(find("TrophyNode"));
    // The mark is kept in the preferences under the node's name, and building the menu must not
    // set it; only the tap does.
    EXPECT_FALSE(preferences().getBool("EffectTrigger_ShopNode"));
    tap("ShopNode");
    pass(1);
    EXPECT_EQ(menu->getCurrentMenu(), MainLayer5::shop);
    EXPECT_TRUE(preferences().getBool("EffectTrigger_ShopNode"));
}
