#include "Classes/Versus/Link/JitterAndDelayMgr.h"
#include "Classes/Versus/Rules/Fnv.h"
#include "tools/versuslab/VirtualMatch.h"

#include <gtest/gtest.h>

namespace {

std::vector<int> framesOf(const std::vector<InputCmd_Multi>& commands)
{
    std::vector<int> frames;
    for (const auto& command : commands)
        frames.push_back(command.frame);
    return frames;
}

std::vector<InputCmd_Multi> commands(int first, int last)
{
    std::vector<InputCmd_Multi> list;
    for (int frame = first; frame <= last; ++frame)
        list.push_back({frame, {}});
    return list;
}

std::vector<int> range(int first, int last)
{
    return framesOf(commands(first, last));
}

struct LineCase {
    const char* name;
    LineQuality line;
    double speed, longestStop;
};

} // namespace

TEST(Lockstep, BothDevicesSeeTheSameKeysOnAnyLine)
{
    const LineCase cases[] = {
        {"home network", {0, 0, 2, 8}, 0.99, 60},
        {"next room", {0.01, 0, 5, 40}, 0.98, 200},
        {"bad line", {0.2, 0.05, 0, 200}, 0.9, 1000},
    };
    for (const LineCase& row : cases) {
        double speed = 0;
        constexpr int seeds = 5;
        for (unsigned seed = 1; seed <= seeds; ++seed) {
            SCOPED_TRACE(row.name);
            VirtualMatch match(row.line, seed);
            std::mt19937 fingers(seed);
            std::vector<std::uint64_t> hashes[2];
            Fnv devices[2];
            int pressed[2] = {}, seen[2] = {};
            match.onFrame = [&](Side side, const InputCmdCenterMgr::Frame& frame) {
                Fnv& hash = devices[int(side)];
                for (const FrameKeys* keys : {&frame.left, &frame.right}) {
                    hash.add(std::int64_t(keys->size()));
                    for (const auto& key : *keys)
                        hash.add(key.left + 2 * key.right + 4 * key.smash);
                }
                hashes[int(side)].push_back(hash.get());
                seen[int(side)] += int((side == Side::left ? frame.left : frame.right).size());
                if (fingers() % 10 == 0) {
                    match.get(side).centre.press({std::uint8_t(fingers() % 2),
                                                  std::uint8_t(fingers() % 2), 0, 0,
                                                  std::uint8_t(fingers() % 2)});
                    ++pressed[int(side)];
                }
                return true;
            };
            match.runUntil(60'000);
            const std::size_t both = std::min(hashes[0].size(), hashes[1].size());
            EXPECT_EQ(hashes[0][both - 1], hashes[1][both - 1]);
            for (const Side side : {Side::left, Side::right}) {
                speed += match.get(side).frames / (60'000 / 17.0) / (2 * seeds);
                EXPECT_LT(match.get(side).longestStop, row.longestStop);
                // Some are still ahead.
                EXPECT_NEAR(seen[int(side)], pressed[int(side)], 8);
            }
        }
        EXPECT_GT(speed, row.speed) << row.name;
    }
}

TEST(Lockstep, GoesOnAfterTheLineWasDead)
{
    VirtualMatch match({}, 1);
    match.onFrame = [](Side, const auto&) { return true; };
    match.runUntil(2000);
    match.line.lost = 1;
    match.runUntil(12'000);
    EXPECT_TRUE(match.get(Side::left).centre.isStalled());
    const int before = match.get(Side::left).frames;
    match.line.lost = 0;
    match.runUntil(14'000);
    EXPECT_FALSE(match.get(Side::left).centre.isStalled());
    EXPECT_GT(match.get(Side::left).frames, before + 100);
}

TEST(Lockstep, TheFirstFramesNeedNoLineAndTheNextOneWaits)
{
    InputCmdCenterMgr centre(Side::right);
    centre.press({1, 0, 0, 0, 0});
    for (int frame = 0; frame < 4; ++frame)
        ASSERT_TRUE(centre.next(0)) << frame;
    EXPECT_FALSE(centre.next(0));
    EXPECT_TRUE(centre.isStalled());
    centre.received({{3, {}}, {4, {{0, 1, 0, 0, 0}}}}, 10);
    const auto frame = centre.next(10);
    ASSERT_TRUE(frame);
    // The guest's own keys are the right ones.
    EXPECT_EQ(frame->left, (FrameKeys{{0, 1, 0, 0, 0}}));
    EXPECT_EQ(frame->right, (FrameKeys{{1, 0, 0, 0, 0}}));
}

TEST(Lockstep, KeepsTheLastThreeKeysOfAFrame)
{
    InputCmdCenterMgr centre(Side::left);
    for (std::uint8_t i = 0; i < 4; ++i)
        centre.press({0, 0, 0, std::uint8_t(i == 1), std::uint8_t(i == 3)});
    centre.next(0);
    EXPECT_EQ(centre.getUnacknowledged(0).back().keys,
              (FrameKeys{{0, 0, 0, 1, 0}, {}, {0, 0, 0, 0, 1}}));
}

TEST(Lockstep, TakesOnlyCommandsAndAnswersThatCanBe)
{
    struct Case {
        const char* name;
        int first, last, newest;
    };
    const Case cases[] = {
        {"next", 3, 9, 9},         {"gap", 5, 9, 3},           {"old", 0, 2, 3},
        {"far ahead", 3, 1000, 3}, {"just so far", 3, 36, 36}, {"one too far", 3, 37, 3},
    };
    for (const Case& row : cases) {
        InputCmdCenterMgr centre(Side::left);
        centre.received(commands(row.first, row.last), 0);
        EXPECT_EQ(centre.getNewestRemoteFrame(), row.newest) << row.name;
    }

    InputCmdCenterMgr centre(Side::left);
    centre.received(commands(3, 20), 0);
    for (int i = 0; i < 10; ++i)
        centre.next(0);
    centre.acknowledged(5000, 0); // a match before this one may have said it
    EXPECT_EQ(centre.getNewestAcknowledged(), 3);
    EXPECT_EQ(framesOf(centre.getUnacknowledged(0)), range(0, 13));
    centre.acknowledged(12, 0); // only what has run here, too, is done with
    EXPECT_EQ(centre.getNewestAcknowledged(), 12);
    EXPECT_EQ(framesOf(centre.getUnacknowledged(0)), range(10, 13));
    centre.acknowledged(-5, 0);
    EXPECT_EQ(framesOf(centre.getUnacknowledged(0)), range(10, 13));
}

TEST(Lockstep, CommandsLeaveEarlierOnASlowLineWithoutAGap)
{
    InputCmdCenterMgr centre(Side::left);
    const auto newest = [&] { return centre.getUnacknowledged(0).back().frame; };
    centre.received(commands(3, 36), 0);
    centre.next(0);
    EXPECT_EQ(newest(), 4);
    centre.pinged(80, 0);
    centre.next(0);
    EXPECT_EQ(newest(), 7);
    centre.pinged(0, 0);
    centre.next(0);
    centre.next(0);
    EXPECT_EQ(newest(), 7);
    centre.next(0);
    EXPECT_EQ(newest(), 8);
    EXPECT_EQ(framesOf(centre.getUnacknowledged(0)), range(0, 8));
}

TEST(Lockstep, APingStopsTheMatchOnlyWhileItIsNews)
{
    InputCmdCenterMgr centre(Side::left);
    centre.pinged(900, 0);
    EXPECT_TRUE(centre.next(0));
    centre.pinged(901, 0);
    EXPECT_FALSE(centre.next(2999));
    EXPECT_TRUE(centre.next(3000));
}

TEST(Lockstep, LatencyIsTheAveragePingAndItsLargestRise)
{
    JitterAndDelayMgr manager;
    const JitterAndDelayMgr::Point pings[] = {{0, 50}, {300, 50}, {600, 80}, {900, 60}};
    for (const auto& ping : pings)
        EXPECT_EQ(manager.calculateJitterAndDelay(ping), ping.value);
    EXPECT_EQ(manager.calculateJitterAndDelay({1000, 70}), 92);
    for (int i = 0; i < 20; ++i)
        manager.calculateJitterAndDelay({1000.0 + 50 * (i + 1), 60.0 - i});
    EXPECT_EQ(manager.getJitterValueCollector().back().value, 24);
    EXPECT_EQ(manager.getInstantValueCollector().size(), 20u);
}

TEST(MatchDatagrams, KeepTheirBytes)
{
    EXPECT_EQ(MatchDatagram::writeAcknowledgement(1234),
              (Bytes{4, 0, 0, 0, 66, 0, 0, 0, 0xd2, 4, 0, 0}));
    const Bytes bytes = MatchDatagram::write({{258, {{1, 0, 0, 1, 0}}}});
    EXPECT_EQ(bytes, (Bytes{2, 0,   0, 0, 111, 0,  0, 0, 1, 0, 2, 1, 0, 0, 123, 0, 0,
                            0, 234, 0, 0, 0,   89, 1, 0, 0, 1, 0, 1, 0, 0, 1,   0}));
    const auto back = MatchDatagram::read(bytes);
    ASSERT_TRUE(back);
    EXPECT_EQ(back->commands.front().frame, 258);
    EXPECT_EQ(back->commands.front().keys, (FrameKeys{{1, 0, 0, 1, 0}}));
    // As many as fit
    EXPECT_EQ(MatchDatagram::write(commands(0, 40)).size(), 10u + 27 * 18);
}

TEST(MatchDatagrams, RefuseWhatNoGameSends)
{
    const Bytes good = MatchDatagram::write({{7, {{}}}, {8, {}}});
    ASSERT_TRUE(MatchDatagram::read(good));
    for (std::size_t length = 0; length < good.size(); ++length)
        EXPECT_FALSE(MatchDatagram::read(std::span(good).first(length))) << length;
    struct Case {
        const char* name;
        std::size_t at;
        std::uint8_t value;
    };
    const Case cases[] = {
        {"unknown type", 0, 7},      {"more records than bytes", 8, 3},
        {"records missing", 8, 1},   {"other checksum", 14, 124},
        {"four keys", 26, 4},        {"65,281 keys", 27, 0xff},
        {"a frame left out", 33, 9}, {"a frame twice", 33, 7},
    };
    for (const Case& row : cases) {
        Bytes bytes = good;
        bytes[row.at] = row.value;
        EXPECT_FALSE(MatchDatagram::read(bytes)) << row.name;
    }
}
