#include "Classes/Scenes/SignIn/SignIn.h"
#include "Classes/Economy/PhysicalPowerSystemManager.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/Scenes/MainMenu/CheckPopUpItemMgr.h"
#include "Classes/Scenes/MainMenu/PlayGroundNode.h"
#include "Classes/Scenes/MainMenu/UpgradeRewardsManager.h"
#include "Classes/Scenes/SignIn/SignIn5.h"
#include "Classes/Scenes/SignIn/SignInPrize.h"
#include "Classes/Start/HostCallbacks.h"
#include "engine/files/Preferences.h"
#include "engine/ui/Widgets.h"
#include "tests/Classes/Online.h"

using namespace engine;

namespace {

struct SignInOnline : Online {
    int closed = 0;

    void SetUp() override
    {
        Online::SetUp();
        Global::In().initPlayerData();
        data().initAllEquipInfo_network({});
        pass(0);
    }
    void TearDown() override
    {
        UserDefaultNetDataCenter::destroyInstance();
        Online::TearDown();
    }
    void open(int week, int total, const std::string& taken, bool doneToday = false)
    {
        onServer("401", Json::object()
                            .set("SignDay_5", week)
                            .set("SignDayTotal", total)
                            .set("SignDaysReward", taken)
                            .set("DailyGiftGetted", doneToday)
                            .write());
        UserDefaultNetDataCenter::preGetAllNetUserDefault({});
        pass(0);
        scene->removeAllChildren();
        scene->addChild(SignIn5::create([this] { ++closed; }));
        pass(0.5f);
    }
    Json stored(const char* key)
    {
        return onServer("406", "{\"" + std::string(key) + "\":0}")[key];
    }
    bool shown(const std::string& name) { return find(name)->isShown(); }
    bool enabled(const std::string& name) { return dynamic_cast<Button*>(find(name))->isEnabled(); }
};

} // namespace

TEST(SignInRules, TheBarReachesEachMilestoneOnItsDay)
{
    const std::pair<int, float> cases[] = {{0, 0.0f},         {1, 30 / 776.0f},   {2, 110 / 776.0f},
                                           {7, 400 / 776.0f}, {29, 769 / 776.0f}, {30, 1.0f},
                                           {31, 1.0f}};
    for (const auto& [days, full] : cases)
        EXPECT_FLOAT_EQ(signInProgress(days), full) << days;
}

TEST_F(SignInOnline, TheFirstDayPaysOnce)
{
    open(0, 0, "000000");
    EXPECT_FALSE(shown("btn0") || shown("dotSigned0"));
    const int before = coins();
    // Two taps before the server has answered
    const Vec2 place = middleOf(find("getBtn"));
    for (const TouchPhase phase :
         {TouchPhase::began, TouchPhase::ended, TouchPhase::began, TouchPhase::ended})
        Director::get().input().touch(0, phase, place);
    pass(0.5f);
    EXPECT_EQ(coins(), before + 300);
    EXPECT_EQ(data().getUserInfo().CoinsNum, before + 300);
    EXPECT_EQ(stored("SignDay_5").asInt(), 1);
    EXPECT_EQ(stored("SignDayTotal").asInt(), 1);
    EXPECT_EQ(stored("DailyGiftGetted").asInt(), 1);
    EXPECT_FALSE(enabled("getBtn"));
    tap("closeBtn");
    EXPECT_EQ(closed, 1);
}

TEST_F(SignInOnline, ARefusedGiftCanBeCollectedLater)
{
    open(1, 1, "000000");
    server->addFault("206 code 402");
    tap("getBtn");
    pass(0.5f);
    EXPECT_EQ(stored("SignDay_5").asInt(), 1);
    EXPECT_EQ(SignInState::read().week, 1);
    EXPECT_TRUE(enabled("getBtn"));
}

TEST_F(SignInOnline, AMilestoneGivesItsItemAndLaterItsPieces)
{
    open(7, 7, "110000", true);
    EXPECT_TRUE(shown("dotSigned0") && shown("btn2"));
    EXPECT_FALSE(shown("btn1") || shown("btn3") || enabled("getBtn"));

    Equip racket;
    racket.init(EquipType::Racket, 6);
    for (const bool owned : {false, true}) {
        SCOPED_TRACE(owned);
        open(2, 2, "000000", true);
        EXPECT_EQ(racket.isOwned(), owned);
        const int pieces = data().getUserInfo().BlocksNum;
        tap("btn0");
        pass(0.5f);
        EXPECT_TRUE(racket.isOwned() && racket.getUseState());
        EXPECT_EQ(data().getUserInfo().BlocksNum - pieces, owned ? racket.getBlockNum() : 0);
        EXPECT_EQ(onServer("204")["BlocksNum"].asInt(), data().getUserInfo().BlocksNum);
        EXPECT_EQ(stored("SignDaysReward").asString(), "100000");
        EXPECT_FALSE(shown("btn0"));
    }
}

TEST_F(SignInOnline, ShortOrWildStatesAreBorne)
{
    open(12, 3, "1");
    EXPECT_FALSE(enabled("getBtn"));
    EXPECT_TRUE(shown("dotSigned0"));
}

TEST_F(SignInOnline, TheMenusPopUpsComeOneByOneAndEndWithTheMenu)
{
    PlayerAnimate::initAnimationData();
    UserDefaultNetDataCenter::preGetAllNetUserDefault({});
    data().setUserLevel(3);
    preferences().setInt("UpgradeRewardsState", UpgradeRewardsManager::waiting);
    auto* ground = PlayGroundNode::create();
    scene->addChild(ground);
    pass(0);
    CheckPopUpItemMgr::checkPopOrder(ground);
    pass(3);
    ASSERT_TRUE(find("CoinCountText"));
    EXPECT_FALSE(find("getBtn"));
    const int before = coins();
    tap("YES");
    pass(0.5f);
    EXPECT_EQ(coins(), before + PopUpConfirm_upgradeRewards::coins);
    EXPECT_EQ(UpgradeRewardsManager::getUpgradeRewardsState(), UpgradeRewardsManager::taken);
    pass(2);
    ASSERT_TRUE(find("getBtn"));
    tap("closeBtn");

    // He starts a match before the sign-in opens.
    CheckPopUpItemMgr::checkPopOrder(ground);
    pass(1);
    newScene();
    pass(3);
    EXPECT_FALSE(find("getBtn"));
}

TEST_F(SignInOnline, AnOldPlayerIsThankedOnceThoughTheGameEnds)
{
    UserDefaultNetDataCenter::preGetAllNetUserDefault({});
    preferences().setInt("UpgradeRewardsState", UpgradeRewardsManager::waiting);
    PopUpConfirm_upgradeRewards::createAndAddToRunningScene({});
    pass(0.5f);
    const int before = coins();
    server->addFault("206:1 lose-reply");
    tap("YES");
    pass(0.1f);
    EXPECT_EQ(coins(), before + PopUpConfirm_upgradeRewards::coins);
    // The game ends before it hears so, and another one begins.
    WWebSocketUtils::cleanSomeDataWhenRelogin();
    UserDefaultNetDataCenter::destroyInstance();
    ASSERT_TRUE(logIn());
    UserDefaultNetDataCenter::preGetAllNetUserDefault({});
    pass(0);
    EXPECT_EQ(UpgradeRewardsManager::getUpgradeRewardsState(), UpgradeRewardsManager::taken);
}

TEST_F(SignInOnline, TheOlderPanelPaysTwiceForAVideo)
{
    onServer("401", R"({"SignDay_5":3})");
    UserDefaultNetDataCenter::preGetAllNetUserDefault({});
    pass(0);
    scene->addChild(SignIn::create(true));
    pass(0);
    EXPECT_FALSE(shown("getBtn") || shown("videoBtn"));
    tap("SetCloseBtn");
    EXPECT_FALSE(find("getBtn"));

    // A video is found while the panel is open, and ends after it was closed.
    const int before = data().getUserInfo().DiamondsNum;
    SignIn* panel = SignIn::create(false);
    scene->addChild(panel);
    pass(0);
    EXPECT_FALSE(enabled("videoBtn"));
    phone->answer("hasVideoWithPage", true);
    pass(0.1f);
    tap("videoBtn");
    panel->removeFromParent();
    pass(0);
    hostCallbacks::WatchedVedio();
    pass(0.5f);
    EXPECT_EQ(data().getUserInfo().DiamondsNum, before + 10);
    EXPECT_EQ(SignIn::giftOf(8, true).amount, 0);
}
