#include "Classes/Versus/Link/NetVersusMatch.h"

#include "Classes/Core/Settings.h"
#include "Classes/SocketLib/Sockets.h"
#include "Classes/Versus/Link/CrossPlatformCommonUtil.h"
#include "Classes/Versus/Link/MatchDatagrams.h"
#include "Classes/Versus/Link/UDP_badminton.h"
#include "engine/base/MainThread.h"
#include "engine/files/Files.h"
#include "engine/net/OnTheWay.h"
#include "tests/engine/TemporaryFolder.h"
#include "tools/versuslab/Loopback.h"

#include <gtest/gtest.h>
#include <thread>

namespace {

const SocketAddress leftPhone(phoneAddress(2).c_str(), matchPort),
    rightPhone(phoneAddress(3).c_str(), matchPort);

bool waitUntil(const std::function<bool()>& done, int milliseconds = 5000)
{
    for (; !done(); --milliseconds) {
        if (milliseconds == 0)
            return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}

struct NetVersusMatchTest : testing::Test {
    ~NetVersusMatchTest() override
    {
        setSetting("matchLog", "");
        EXPECT_TRUE(waitUntil([] { return engine::threadsInRealTime == 0; }, 1000));
    }

    std::shared_ptr<NetVersusMatch> start(Side side, const std::string& log = "")
    {
        setSetting("matchLog", log);
        const bool left = side == Side::left;
        return NetVersusMatch::start(rules, side, left ? leftPhone : rightPhone,
                                     left ? rightPhone : leftPhone);
    }
    std::shared_ptr<const VersusRules> rules = std::make_shared<VersusRules>();
};

} // namespace

TEST_F(NetVersusMatchTest, TwoPhonesWriteTheSameMatch)
{
    const TemporaryFolder folder;
    const std::string logs[] = {folder.path + "left", folder.path + "right"};
    {
        const auto left = start(Side::left, logs[0]), right = start(Side::right, logs[1]);
        ASSERT_TRUE(left && right);
        const auto isPast = [](const auto& match, int frame) {
            return match->takeNews().court.frame > frame;
        };
        ASSERT_TRUE(waitUntil([&] { return isPast(left, 20) && isPast(right, 20); }));
        left->press({1, 0, 0, 0, 0});
        right->press({0, 1, 0, 0, 0});

        // A stranger can neither press keys nor stop the match.
        const auto stranger = SocketUtil::CreateUDPSocket();
        stranger->Bind({phoneAddress(4).c_str(), matchPort});
        const Bytes forged = MatchDatagram::write({{20, {}}, {21, {{0, 0, 0, 0, 1}}}});
        for (int i = 0; i < 50; ++i) {
            stranger->SendTo(forged.data(), forged.size(), leftPhone);
            stranger->SendTo(forged.data(), std::size_t(i), leftPhone);
        }
        const int now = left->takeNews().court.frame;
        ASSERT_TRUE(waitUntil([&] { return isPast(left, now + 40) && isPast(right, now + 40); }));

        CrossPlatformCommonUtil::onReceivePing(25);
        engine::mainThread().runWaiting();
        EXPECT_EQ(right->takeNews().ping, 25) << "the newest match hears it";
        left->end(NetVersusMatch::End::left);
        left->end(NetVersusMatch::End::played);
        EXPECT_TRUE(left->takeNews().ending);
        EXPECT_TRUE(
            waitUntil([&] { return left->takeNews().end == NetVersusMatch::End::left; }, 500));
        EXPECT_TRUE(waitUntil([&] { return right->takeNews().stalled; }, 1000));
        EXPECT_EQ(right->takeNews().end, NetVersusMatch::End::none);
    }
    ASSERT_TRUE(waitUntil([] { return engine::threadsInRealTime == 0; }, 1000));
    std::string texts[2];
    for (int i : {0, 1})
        texts[i] = engine::files().readBytes(logs[i]).value_or("");
    const std::size_t both = std::min(texts[0].size(), texts[1].size());
    EXPECT_EQ(texts[0].substr(0, both), texts[1].substr(0, both));
    EXPECT_NE(texts[0].find(" 10000 "), std::string::npos);
    EXPECT_NE(texts[0].find(" 01000 "), std::string::npos);
}

TEST_F(NetVersusMatchTest, AnotherOneStartsWhileTheLastOneLetsGo)
{
    for (int i = 0; i < 5; ++i) {
        const auto left = start(Side::left), right = start(Side::right);
        ASSERT_TRUE(left && right);
        EXPECT_TRUE(waitUntil([&] { return left->takeNews().court.frame > 6; }));
    }
}

TEST_F(NetVersusMatchTest, NoMatchStartsFromAnAddressOfSomebodyElse)
{
    EXPECT_FALSE(NetVersusMatch::start(rules, Side::left, {"192.0.2.1", matchPort}, rightPhone));
}

TEST_F(NetVersusMatchTest, OnlyWhoWaitsForTheServiceMayLeaveAfterHalfAMinute)
{
    constexpr int framesOfHalfAMinute = 30'000 / 17 + 1;
    NetVersusSimulation simulation(*rules);
    const auto waited = [&](Side mine) {
        return NetVersusMatch::countUnserved(simulation.getCourt(), mine);
    };
    for (int i = 1; i < framesOfHalfAMinute; ++i)
        simulation.step({}, {});
    EXPECT_EQ(waited(Side::right), 0);
    simulation.step({}, {});
    EXPECT_EQ(waited(Side::right), 1);
    EXPECT_EQ(waited(Side::left), 0) << "he has the shuttle";
}
