#include "Classes/Core/GlobalTools.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Login/UserLoginLayer_V2.h"
#include "Classes/Scenes/MainMenu/MainLayer5.h"
#include "Classes/Scenes/WelcomeLayer_async.h"
#include "engine/ui/Widgets.h"
#include "tests/Classes/AnsweringServer.h"

#include <chrono>
#include <thread>

using namespace engine;

namespace {

struct Welcome : Answered {
    void SetUp() override
    {
        Answered::SetUp();
        playNoSound();
    }
    template <class Layer> static Layer* shown()
    {
        for (Node* child : Director::get().getRunningScene()->getChildren())
            if (auto* layer = dynamic_cast<Layer*>(child))
                return layer;
        return nullptr;
    }
    // Real time: the sounds load on a thread.
    template <class Layer> static bool comes()
    {
        for (int i = 0; i < 3000 && !(shown<Layer>() && !shown<WelcomeLayer_async>()); ++i) {
            pass(0);
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        return shown<Layer>() && !shown<WelcomeLayer_async>();
    }
    void begin() { show(createScene(WelcomeLayer_async::create())); }
};

} // namespace

TEST_F(Welcome, ALeftMatchIsPaidForOnce)
{
    preferences().setInt("loseRank", -18);
    preferences().setInt("continueWinV3X", 3);
    begin();
    ASSERT_TRUE(comes<MainLayer5>());
    EXPECT_EQ(server.asked("203"), std::vector<std::string>{R"({"RanksNum":0})"});
    EXPECT_EQ(UserDefaultNetDataCenter::getDataForKey("totalMatchV3X").asInt(), 1);
    EXPECT_EQ(preferences().getInt("loseRank"), 0);
    EXPECT_EQ(preferences().getInt("continueWinV3X"), 0);
    EXPECT_NE(UserDefaultNetDataCenter::getDataForKey("newStartPackageTime").asString(), "0");
}

TEST_F(Welcome, AMatchThatTheServerCountedIsNotPaidFor)
{
    preferences().setInt("loseRank", -18);
    preferences().setInt("matchesBeforeLoseRank", -1); // now there are 0
    begin();
    ASSERT_TRUE(comes<MainLayer5>());
    EXPECT_TRUE(server.asked("203").empty());
    EXPECT_EQ(preferences().getInt("loseRank"), 0);
}

TEST_F(Welcome, NobodyPaysForTheMatchOfAnotherAccount)
{
    preferences().setInt("loseRank", -18);
    preferences().setInt("accountOfLoseRank", -1);
    begin();
    ASSERT_TRUE(comes<MainLayer5>());
    EXPECT_TRUE(server.asked("203").empty());
    EXPECT_EQ(preferences().getInt("loseRank"), -18) << "he may come back";
}

TEST_F(Welcome, ALongNameAtTheStoreIsCutToWhatTheServerTakes)
{
    const std::string fits = std::string(61, 'a') + "я"; // 63 bytes
    ADSdk::getInstance().m_thirdPartyUserName = fits + "я";
    begin();
    ASSERT_TRUE(comes<MainLayer5>());
    EXPECT_EQ(server.asked("203"), std::vector{R"({"googleUserName":")" + fits + R"("})"});
}

TEST_F(Welcome, AStepThatFailsBeginsAnewAndTheFourthTimeLeadsToTheLogin)
{
    preferences().setInt("loseRank", -18);
    server.answer("203", "{}", 100);
    begin();
    ASSERT_TRUE(comes<UserLoginLayer_V2>());
    EXPECT_EQ(server.asked("203").size(), 4u);
    EXPECT_EQ(preferences().getInt("loseRank"), -18) << "the points are still to be paid";

    // There he is asked: another login by itself would end here again.
    scene = Director::get().getRunningScene();
    pass(1);
    ASSERT_TRUE(find("popupText"));
    const std::string notice = dynamic_cast<Text*>(find("popupText"))->getString();
    EXPECT_NE(notice.find("100"), std::string::npos) << notice;
    EXPECT_TRUE(find("OfflineBtn")->isVisible());
}
