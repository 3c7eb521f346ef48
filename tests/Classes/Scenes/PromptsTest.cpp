#include "Classes/Core/Global.h"
#include "Classes/Scenes/Common/PushNotificationTool.h"
#include "Classes/Scenes/MainMenu/MenuProfile.h"
#include "Classes/Scenes/RedemptionCodeLayer.h"
#include "Classes/Scenes/SharePopUp.h"
#include "Classes/Scenes/Stamina/PhysicalPowerNode.h"
#include "Classes/Start/HostCallbacks.h"
#include "engine/files/Preferences.h"
#include "tests/Classes/Online.h"

using namespace engine;

namespace {

struct Prompts : OnlineNode {
    std::string text(const char* name) { return dynamic_cast<Text*>(find(name))->getString(); }
};

} // namespace

TEST_F(Prompts, AShareCountsOnceAndOnlyWhenTheHostSaysSo)
{
    show(SharePopUp::create(SharePopUp::winsInAll, 20));
    EXPECT_TRUE(shown("continueWin") && !shown("fiveToZero") && !shown("tournament"));
    EXPECT_EQ(text("infoTextCW").substr(0, 3), "20 ");
    tap("Share_Btn");
    tap("Share_Btn");
    EXPECT_EQ(phone->calls("share").size(), 1u) << "while one is under way";
    hostCallbacks::shareResult(false);
    pass(1);
    ASSERT_TRUE(find("Share_Btn"));
    tap("Share_Btn");
    hostCallbacks::shareResult(true);
    tap("Share_Btn");
    pass(1);
    EXPECT_EQ(phone->calls("share").size(), 2u);
    EXPECT_FALSE(find("Share_Btn"));

    phone->answer("getSwitchCn", false);
    show(SharePopUp::create(SharePopUp::tournament, 3));
    EXPECT_TRUE(shown("tournament") && !shown("Share_Btn") && !shown("Txt_Tips"));
    tap("Ignore_Btn");
    EXPECT_FALSE(find("Ignore_Btn"));
}

TEST_F(Prompts, ACodePaysOnlyWhenHostAndServerTakeIt)
{
    const int before = coins();
    show(RedemptionCodeLayer::create());
    tap("YES");
    EXPECT_TRUE(phone->calls("useRedemptionCode").empty());
    tap("clickPanel");
    Director::get().input().text("GOLD");
    pass(0.1f);
    tap("YES");
    EXPECT_EQ(phone->calls("useRedemptionCode").size(), 1u);
    hostCallbacks::RedemptionCodeResult(false, "");
    pass(0.5f);
    ASSERT_TRUE(find("YES"));
    EXPECT_EQ(coins(), before);

    // The player left before the answer came.
    pass(4);
    tap("YES");
    scene->removeAllChildren();
    hostCallbacks::RedemptionCodeResult(true, "");
    pass(0.5f);
    EXPECT_EQ(coins(), before + 500);
}

TEST_F(Prompts, TheProfileShowsTheRecord)
{
    EXPECT_EQ(MenuProfile::winRate(1, 3), "33.33%");
    EXPECT_EQ(MenuProfile::winRate(0, 0), "0.00%");
    EXPECT_EQ(MenuProfile::winRate(2, 0), "0.00%") << "a record that can't be";
    UserDefaultNetDataCenter::setDataForKeyLocal("totalGameV3X", Value(4));
    UserDefaultNetDataCenter::setDataForKeyLocal("winGameV3X", Value(3));
    show(MenuProfile::create());
    EXPECT_EQ(text("winGameRateText"), "75.00%");
    for (const char* button : {"RankingBtn", "LogoutBtn", "FbLoginBtn", "WxLoginBtn"})
        EXPECT_FALSE(shown(button)) << button;
}

TEST_F(Prompts, TheStaminaBarLightsWhatThePlayerHas)
{
    struct Bar : PhysicalPowerNode {
        static Bar* create() { return make<Bar>(); }
    };
    auto* bar = Bar::create();
    Node* middle = Node::create();
    middle->setName("PanelMiddle");
    middle->setContentSize({400, 40});
    bar->addChild(middle);
    show(bar);
    const auto lit = [&] {
        std::string row;
        for (Node* tile : middle->getChildren())
            row += findByName(tile, "Tile_light")->getOpacity() > 0 ? '1' : '0';
        return row;
    };
    bar->initPhysicalPower(4, 10);
    pass(1);
    EXPECT_EQ(lit(), "1111000000");
    const auto& tiles = middle->getChildren();
    EXPECT_FLOAT_EQ((tiles[4]->getPositionX() + tiles[5]->getPositionX()) / 2, 200);
    bar->consumePhysicalPower(1, 3);
    pass(1);
    EXPECT_EQ(lit(), "1110000000");
    bar->increasePhysicalPower(3, 6);
    pass(1);
    EXPECT_EQ(lit(), "1111110000");
}

TEST_F(Prompts, NotificationsAreAskedForOnceACall)
{
    PushNotificationTool::popOutTipsOfPushNotification(scene);
    pass(0.5f);
    tap("NO");
    EXPECT_TRUE(phone->calls("openPush").empty());
    PushNotificationTool::popOutTipsOfPushNotification(scene);
    pass(0.5f);
    tap("YES");
    EXPECT_EQ(phone->calls("openPush").size(), 1u);
    EXPECT_EQ(preferences().getInt("CountOfPopOutPush"), 2);
}
