/*
 * Tests what the main menu does for a player who arrives with a server behind him: it counts the
 * day's first visit, celebrates a promotion, hands out a level's chest, shows a prize already paid
 * for and offers packs. Several tests store a value, create a MainLayer5, call
 * checkDisplaySurface5_network() and let time pass, then do the same with a second menu to see
 * that nothing comes twice. Player data, animation data and stored values must be loaded before a
 * menu is made, which SetUp does.
 */
#include "Classes/Economy/IAPUtils.h"
#include "Classes/Economy/UnseenPrize.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/NetSystem/Connection/NetRequestAnim_singleton.h"
#include "Classes/Scenes/Chests/LayerChestOpening.h"
#include "Classes/Scenes/MainMenu/MainLayer5.h"
#include "Classes/Scenes/MainMenu/SetCharacter.h"
#include "engine/base/Scheduler.h"
#include "engine/files/Preferences.h"
#include "tests/Classes/Online.h"

using namespace engine;

struct MainMenuOnline : Online {
    void SetUp() override
    {
        Online::SetUp();
        PlayerAnimate::initAnimationData();
        Global::In().initPlayerData();
        UserDefaultNetDataCenter::preGetAllNetUserDefault({});
        pass(0);
    }
    static bool known(const char* key)
    {
        return UserDefaultNetDataCenter::getDataForKey(key).asBool();
    }
};

TEST_F(MainMenuOnline, TheDaysFirstVisitIsRemembered)
{
    EXPECT_FALSE(known("IsFirstLoginToday"));
    auto* menu = MainLayer5::create();
    scene->addChild(menu);
    // With the first answer lost, the second menu arrives while the request of the first is still
    // open.
    server->addFault("801:1 lose-reply");
    menu->checkDisplaySurface5_network();
    pass(1);
    EXPECT_EQ(NetRequestAnim_singleton::getInstance().getCountOfRequest(), 0)
        << "the menu must not wait for it";
    // Back in the menu before the answer
    scene->removeAllChildren();
    menu = MainLayer5::create();
    scene->addChild(menu);
    menu->checkDisplaySurface5_network();
    // Long enough for the lost answer to be made up for. The second menu must not have sent a
    // request of its own meanwhile.
    pass(9);
    EXPECT_TRUE(known("IsFirstLoginToday"));
    EXPECT_EQ(server->asked("401").size(), 1u) << "the day counts once";
}

TEST_F(MainMenuOnline, TheMenuThatFollowsAnotherGreetsAndKeepsTheTime)
{
    scene->addChild(MainLayer5::create());
    UserDefaultNetDataCenter::setDataForKeyLocal("UpgradeRankLvlAnim", Value(true));
    Global::In().m_player->rankPoints = 400;
    MainLayer5::open(MainLayer5::gameLobby, 0.5f);
    pass(2);
    // The menu was opened in a new scene, and the fixture's pointer has to follow, or the checks
    // would look at the scene that was left.
    scene = Director::get().getRunningScene();
    EXPECT_TRUE(find("bottom-Promotion"));
    for (const char* timer : {"ShopSystemTimer", "PhysicalPowerSystemTimer"})
        EXPECT_TRUE(Scheduler::get().isScheduled(timer)) << timer;
    newScene();
    // The timer must end with the menu that started it.
    EXPECT_FALSE(Scheduler::get().isScheduled("ShopSystemTimer"));
}

TEST_F(MainMenuOnline, APromotionWaitsForTheMenu)
{
    Global::In().m_player->rankPoints = 400;
    UserDefaultNetDataCenter::setDataForKey("UpgradeRankLvlAnim", Value(true), {});
    pass(0);
    auto* menu = MainLayer5::create();
    scene->addChild(menu);
    pass(0);
    menu->checkDisplaySurface5_network();
    pass(1.2f);
    ASSERT_TRUE(find("bottom-Promotion"));
    // The mark is cleared when the celebration comes up and not when its button is tapped, so a
    // player who leaves in between doesn't see it again.
    EXPECT_FALSE(known("UpgradeRankLvlAnim"));
    tap("button");
    pass(2);
    EXPECT_FALSE(find("bottom-Promotion"));
    // The menu's own frame must be fully visible again once the celebration is gone.
    EXPECT_EQ(find("playGroundFrameSprite")->getOpacity(), 255);
}

TEST_F(MainMenuOnline, WhoLeftTheGameOverANewLevelGetsItsChestOnce)
{
    const int before = coins();
    UserDefaultNetDataCenter::setDataForKey("LevelChest", Value(3), {});
    pass(0);
    int after = 0;
    // The first visit pays and sets the amount to compare with; the second must find the same
    // amount. Both ask the server, so a chest paid twice can't hide behind an old number on the
    // screen.
    for (int time = 0; time < 2; ++time) {
        auto* menu = MainLayer5::create();
        scene->addChild(menu);
        menu->checkDisplaySurface5_network();
        pass(0.5f);
        EXPECT_GT(coins(), before);
        if (time == 0)
            after = coins();
        EXPECT_EQ(coins(), after);
        scene->removeAllChildren();
    }
}

TEST_F(MainMenuOnline, WhatWasPaidWhenTheGameEndedShowsOnce)
{
    const struct {
        UnseenPrize::Prize prize;
        // Below 0 when there is no chest to get from the server.
        int chest;
    } cases[] = {
        {{UnseenPrize::Prize::chest, 18}, 18},
        {{UnseenPrize::Prize::wheel, 0}, -1},
    };
    for (const auto& [prize, chest] : cases) {
        // The prize is noted, and a chest is then fetched straight from the server, so the game
        // has paid for something that it never showed.
        UnseenPrize::note(prize);
        if (chest >= 0)
            onServer("301", R"({"chestId":)" + std::to_string(chest) + "}");
        // Loads the stored values again, as a newly started game does.
        UserDefaultNetDataCenter::preGetAllNetUserDefault({});
        pass(0.1f);
        // Taken after the prize was paid: showing it must not pay a second time.
        const int before = coins();
        for (const bool first : {true, false}) {
            EXPECT_EQ(UnseenPrize::get().kind, first ? prize.kind : UnseenPrize::Prize::none);
            auto* menu = MainLayer5::create();
            scene->addChild(menu);
            menu->checkDisplaySurface5_network();
            pass(0.5f);
            const bool opens = std::ranges::any_of(scene->getChildren(), [](Node* child) {
                return dynamic_cast<LayerChestOpening*>(child) != nullptr;
            });
            // Only the first menu opens the chest, and the wheel's prize opens none at all.
            EXPECT_EQ(opens, first && chest >= 0);
            EXPECT_EQ(coins(), before);
            scene->removeAllChildren();
            // Loading again proves that the cleared note has reached the server and not just the
            // game's own copy.
            UserDefaultNetDataCenter::preGetAllNetUserDefault({});
            pass(0.1f);
        }
    }
}

TEST_F(MainMenuOnline, TheStarterPackGreetsWhoComesBackFromAMatchOnceADay)
{
    // One visit to the menu, from its creation to its removal; tells whether the pack was offered.
    const auto greeted = [&] {
        auto* menu = MainLayer5::create();
        scene->addChild(menu);
        menu->checkDisplaySurface5_network();
        pass(0.5f);
        const bool offered = find("BuyBtn");
        scene->removeAllChildren();
        return offered;
    };
    // The daily gift counts as taken, so that only the starter pack is in question.
    UserDefaultNetDataCenter::setDataForKeyLocal("DailyGiftGetted", Value(true));
    data().setUserLevel(9);
    EXPECT_FALSE(greeted()) << "he has just started the game";
    // A game mode that is set is how the menu knows that the player comes from a match.
    Global::In().m_gameMode = GameMode::ranked;
    EXPECT_TRUE(greeted());
    EXPECT_FALSE(greeted()) << "again on the same day";
    preferences().setBool("newStartPackageShowed", false); // as the next morning does
    data().setUserLevel(3);
    EXPECT_FALSE(greeted()) << "the store is closed to him";
    data().setUserLevel(4);
    EXPECT_TRUE(greeted());
}

TEST_F(MainMenuOnline, AnOfferLeavesTheColumnWhereverItWasBought)
{
    IAPUtils::getInstance().initIAP();
    // The text has a 1 or a 0 for StartPkgNode and then for ChampPkgNode: level 4 brings the
    // first, level 5 both.
    const std::pair<int, std::string> cases[] = {{3, "0 0"}, {4, "1 0"}, {5, "1 1"}};
    const auto offered = [&] {
        return std::to_string(find("StartPkgNode") != nullptr) + ' ' +
               std::to_string(find("ChampPkgNode") != nullptr);
    };
    for (const auto& [level, expected] : cases) {
        data().setUserLevel(level);
        scene->removeAllChildren();
        scene->addChild(MainLayer5::create());
        EXPECT_EQ(offered(), expected) << level;
    }
    pass(2);
    // Read after two seconds, when the column has come to rest.
    const float top = find("StartPkgNode")->getPositionY();
    UserDefaultNetDataCenter::setDataForKeyLocal("hasBuyStartPackage", Value(true));
    // The value was changed only locally, so the menu has to be told before it builds the column
    // anew.
    DispatchMessageManager::dispatchMessage_UserDataChangedCallback();
    EXPECT_EQ(offered(), "0 1");
    // The entry that is left moves up into the free place at once.
    EXPECT_EQ(find("ChampPkgNode")->getPositionY(), top);
}

TEST_F(MainMenuOnline, ACharacterIsKeptOnlyWhenTheServerHasIt)
{
    const auto player = Global::In().m_player;
    scene->addChild(SetCharacter::create());
    pass(1);
    tap("cilckPanel");
    Director::get().input().text("Ling");
    pass(0.1f);
    tap("ConfirmBtn");
    pass(1);
    tap("orange");
    // The first confirmation settled the name; this one settles the hair colour and saves both.
    tap("ConfirmBtn");
    pass(0.2f);
    // The screen closes only after the server has accepted the character, so its absence is the
    // sign of success.
    EXPECT_FALSE(find("ConfirmBtn"));
    EXPECT_EQ(player->name + player->hairColor, "Lingorange");
    const Json kept = onServer("204");
    EXPECT_EQ(kept["Name"].asString() + kept["HairColor"].asString(), "Lingorange");
}
