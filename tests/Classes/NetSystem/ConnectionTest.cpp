#include "Classes/NetSystem/Connection/EncryptionUtils.h"
#include "Classes/NetSystem/Connection/NetRequestAnim_singleton.h"
#include "Classes/NetSystem/Connection/NetTimeSys.h"
#include "Classes/NetSystem/Connection/NetTimerCenter.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_abstract.h"
#include "Classes/Start/AppDelegate.h"
#include "tests/Classes/Online.h"

using namespace engine;

namespace {

using Outcomes = std::vector<std::string>;

struct Connection : Online {
    Outcomes heard;

    void add(int coins, const std::string& name = "coins", SendOptions options = {})
    {
        SocketSendMsgUtils_abstract::tell(
            "206", name, Json::object().append("CoinsNum", coins),
            [this, name](bool success) { heard.push_back(name + (success ? " yes" : " no")); },
            options);
    }
    static int waiting() { return NetRequestAnim_singleton::getInstance().getCountOfRequest(); }
};

} // namespace

TEST_F(Connection, RequestsLeaveOneByOneAndAllAreAnswered)
{
    const int before = coins();
    for (const char* name : {"a", "b", "c", "c"})
        add(1, name);
    EXPECT_EQ(waiting(), 4);
    pass(0.2f);
    EXPECT_EQ(heard, (Outcomes{"a yes", "b yes", "c yes", "c yes"}));
    EXPECT_EQ(coins(), before + 4);
    EXPECT_EQ(waiting(), 0);
}

TEST_F(Connection, WhatIsSentTogetherSucceedsOrFailsTogether)
{
    const int before = coins();
    const auto batch = [this](std::vector<int> amounts) {
        heard.clear();
        WWebSocketUtils::sendTogether(
            "outer",
            [&] {
                add(amounts[0]);
                WWebSocketUtils::sendTogether(
                    "inner", [&] { add(amounts[1]); },
                    [this](bool success) { heard.push_back(success ? "inner yes" : "inner no"); });
            },
            [this](bool success) { heard.push_back(success ? "outer yes" : "outer no"); });
        pass(0.1f);
        return heard;
    };
    EXPECT_EQ(batch({1, 2}), (Outcomes{"coins yes", "coins yes", "inner yes", "outer yes"}));
    EXPECT_EQ(coins(), before + 3);
    EXPECT_EQ(batch({1, -before - 100}),
              (Outcomes{"coins no", "coins no", "inner no", "outer no"}));
    EXPECT_EQ(coins(), before + 3);

    heard.clear();
    WWebSocketUtils::sendTogether(
        "empty", [] {}, [this](bool success) { heard.push_back(success ? "yes" : "no"); });
    EXPECT_EQ(heard, Outcomes{"yes"});
    EXPECT_EQ(waiting(), 0);
}

// Whatever happens on the way, the server does it once and the game hears of it.
TEST_F(Connection, ALostMessageCountsOnce)
{
    const char* const faults[] = {"lose-request", "lose-reply",  "close-before", "close-instead",
                                  "close-within", "close-after", "repeat 0",     "delay 9"};
    for (const std::string fault : faults) {
        const int before = coins();
        heard.clear();
        ASSERT_TRUE(server->addFault("206:1 " + fault));
        add(5, "first");
        add(5, "second");
        pass(20);
        EXPECT_EQ(heard, (Outcomes{"first yes", "second yes"})) << fault;
        EXPECT_EQ(coins(), before + 10) << fault;
        EXPECT_EQ(waiting(), 0) << fault;
        server->clearFaults();
    }
}

TEST_F(Connection, NothingIsAskedBeforeThePlayerIsBack)
{
    const int before = coins();
    server->addFault("206:1 close-instead");
    server->addFault("201:1 delay 9");
    add(5, "first");
    pass(10); // lost, and on the way back
    add(5, "second");
    pass(20);
    EXPECT_EQ(heard, (Outcomes{"first yes", "second yes"}));
    EXPECT_EQ(coins(), before + 10);
}

TEST_F(Connection, AServerThatStartsAgainIsFoundAgain)
{
    const int before = coins();
    startServer();
    pass(1);
    add(5);
    pass(1);
    EXPECT_EQ(heard, Outcomes{"coins yes"});
    EXPECT_EQ(coins(), before + 5);
}

TEST_F(Connection, WithoutAServerThePlayerIsAskedAndLosesNothing)
{
    const int port = server->port(), before = coins();
    server.reset();
    pass(1);
    add(5);
    pass(2);
    EXPECT_TRUE(find("YES"));
    EXPECT_EQ(heard, Outcomes());
    server =
        std::make_unique<GameServer>(GameServer::Options{.dataFolder = folder.path, .port = port});
    tap("YES");
    pass(1);
    EXPECT_EQ(heard, Outcomes{"coins yes"});
    EXPECT_EQ(coins(), before + 5);
}

TEST_F(Connection, WhatNobodyWaitsForNeverStopsThePlayer)
{
    const int before = coins();
    server->addFault("16:1 refuse-connections 25");
    NetTimeSys::onEnterGameGetTime();
    pass(1);
    add(1, "look", inPassing);
    add(5, "unseen", {.spinner = false});
    WWebSocketUtils::sendTogether("empty", [] {}, {}, {.spinner = false});
    // Nor while the line comes back, slowly.
    server->addFault("201 delay 1");
    for (int frame = 0; frame < 40 * 60; ++frame) {
        ASSERT_TRUE(scene->getChildren().empty()) << frame;
        pass(0);
    }
    EXPECT_EQ(heard, (Outcomes{"look no", "unseen yes"}));
    EXPECT_EQ(coins(), before + 5);

    // Who comes to wait behind it is asked.
    server.reset();
    pass(1);
    add(5, "unseen", {.spinner = false});
    add(5);
    pass(2);
    EXPECT_TRUE(find("YES"));
}

TEST_F(Connection, ARequestThatIsMadeOnceGivesUp)
{
    server->addFault("206 lose-request");
    add(5, "once", {.style = SendOptions::once, .withMessageId = false});
    pass(7);
    EXPECT_EQ(heard, Outcomes());
    pass(2);
    EXPECT_EQ(heard, Outcomes{"once no"});
    EXPECT_EQ(waiting(), 0);
}

TEST_F(Connection, NothingOfOneAccountReachesTheNext)
{
    const int before = coins();
    server->addFault("206 delay 1");
    add(5, "old");
    add(5, "old and waiting");
    WWebSocketUtils::startCollect("never ended");
    pass(0.1f);
    ResetDataUtils::resetAllData();
    EXPECT_EQ(waiting(), 0);
    EXPECT_EQ(HttpDataManager::getUniqueUserId(), -5566);

    phone->answer("getUniquePsuedoID", std::string("another phone"));
    HttpDataManager::setHttpCallbackData({server->address(), "cn", 101});
    ASSERT_TRUE(logIn());
    EXPECT_NE(HttpDataManager::getUniqueUserId(), player);
    server->clearFaults();
    add(1, "new");
    pass(10);
    EXPECT_EQ(heard, Outcomes{"new yes"});
    EXPECT_EQ(coins(), before + 5);
}

TEST_F(Connection, ASecondDeviceEndsTheFirstOne)
{
    phone->forgetCalls();
    server->addFault(R"(206 push {"header":{"cmd":"299","event_name":""},"code":0})");
    server->addFault("206 close-after");
    add(5);
    pass(1);
    ASSERT_FALSE(scene->getChildren().empty());
    heard.clear();
    server->clearFaults();
    // It doesn't log itself in again.
    add(5);
    pass(20);
    EXPECT_EQ(heard, Outcomes{"coins no"});

    // The notice may have gone with its screen.
    newScene();
    pass(3);
    EXPECT_EQ(scene->getChildren().size(), 1u);
}

TEST_F(Connection, StrangeRepliesHarmNothing)
{
    const char* const replies[] = {
        "text",
        "text null",
        "text []",
        "text {}",
        "text 7",
        R"(text {"header":[],"code":0})",
        R"(text {"header":{"cmd":"206","event_name":"coins"}})",
        R"(text {"header":{"cmd":"801","event_name":"x"},"code":0,"data":[[],7,{"header":3}]})",
        "cut",
        "binary",
        "remove code",
        "remove header",
        "set msgId 77",
        "set time 5",
    };
    for (const std::string reply : replies) {
        heard.clear();
        ASSERT_TRUE(server->addFault("206:1 " + reply)) << reply;
        add(1);
        pass(9);
        EXPECT_EQ(heard, Outcomes{"coins yes"}) << reply;
        server->clearFaults();
    }
    for (const std::string reply : {"remove data", "set data null", "set data []", "set data {}",
                                    R"(set data {"status":{}})", "code 100"}) {
        heard.clear();
        ASSERT_TRUE(server->addFault("206:1 " + reply)) << reply;
        add(1);
        pass(1);
        EXPECT_EQ(heard, Outcomes{"coins no"}) << reply;
        server->clearFaults();
    }
    EXPECT_EQ(waiting(), 0);
}

TEST_F(Connection, AnAnswerMissingInABatchIsAFailure)
{
    for (const std::string change :
         {"remove data.1", "set data []", "set data.1.header.cmd \"7\""}) {
        heard.clear();
        ASSERT_TRUE(server->addFault("206:1 " + change)) << change;
        WWebSocketUtils::sendTogether(
            "both",
            [&] {
                add(1, "a");
                add(1, "b");
            },
            [this](bool success) { heard.push_back(success ? "yes" : "no"); });
        pass(1);
        ASSERT_EQ(heard.size(), 3u) << change;
        EXPECT_EQ(heard[1] + heard[2], "b nono") << change;
        EXPECT_EQ(waiting(), 0);
        server->clearFaults();
    }
}

TEST_F(Connection, TheClockIsTheServers)
{
    server->addFault("206:1 clock 1000");
    add(1);
    pass(0.1f);
    EXPECT_NEAR(NetTimerCenter::getTimeSince1970InSeconds(), secondsSince1970() + 1000, 2);
    NetTimeSys::onEnterGameGetTime();
    pass(0.1f);
    EXPECT_NEAR(double(NetTimeSys::getRealTime()), secondsSince1970() + 1000, 2);
    // Nobody sends anything, but it asks every three minutes.
    server->addFault("16 clock 1000");
    pass(182);
    EXPECT_NEAR(NetTimerCenter::getTimeSince1970InSeconds(), secondsSince1970() + 2000, 3);
}

TEST_F(Connection, TheClockGoesOnWhileThePlayerIsAway)
{
    AppDelegate game;
    game.enteredBackground();
    server.reset();
    advanceWallClock(7200);
    game.enteringForeground();
    pass(1);
    EXPECT_NEAR(NetTimerCenter::getTimeSince1970InSeconds(), secondsSince1970(), 3);
}

TEST(Checksum, IsTheOneThatTheServerKnows)
{
    files().setPackageRoot(PACKAGE_DIR);
    HttpDataManager::resetWhenSwitchAccount();
    const std::string one = getSetting("messageSalt1"), two = getSetting("messageSalt2");
    setSetting("messageSalt1", "one");
    setSetting("messageSalt2", "two");
    EXPECT_EQ(EncryptionUtils::encryptWithMd5_checkSum(R"({"cmd":"16","event_name":"getNetTime"})",
                                                       R"({"time_interval":180})"),
              "262df91b0048985249966000f0b95dd2");
    setSetting("messageSalt1", one);
    setSetting("messageSalt2", two);
}
