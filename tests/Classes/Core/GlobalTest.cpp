#include "Classes/Core/GameConfig.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Economy/ChestRewardData.h"
#include "Classes/Start/PlayReminders.h"
#include "engine/base/Clock.h"
#include "tests/Classes/GameData.h"

#include <algorithm>
#include <ctime>

namespace {

struct GlobalTest : GameData {
    void TearDown() override
    {
        engine::useSystemWallClock();
        GameData::TearDown();
    }
};

std::string localTime(int day, int hour, int minute = 0)
{
    std::tm time{};
    time.tm_year = 2020 - 1900;
    time.tm_mday = day; // January 1 was a Wednesday
    time.tm_hour = hour;
    time.tm_min = minute;
    time.tm_isdst = -1;
    return std::to_string(std::mktime(&time));
}

} // namespace

TEST_F(GlobalTest, NewDayStartsCountsAnew)
{
    engine::Preferences& preferences = engine::preferences();
    struct Case {
        const char* name;
        std::string last, now;
        bool newDay, sendsValues;
        int videoRetries, days;
    };
    const Case cases[] = {
        {"first start of the account", "", localTime(1, 9), true, true, 5, 1},
        {"later that day", localTime(1, 0), localTime(1, 23, 59), false, false, 5, 1},
        {"a minute after midnight", localTime(1, 23, 59), localTime(2, 0), true, true, 0, 2},
        {"same day of the next month", localTime(1, 9), localTime(32, 9), true, true, 0, 2},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        Global::In().initData();
        engine::setWallClock(std::stod(c.now));
        UserDefaultNetDataCenter::setDataForKeyLocal("DailyTaskDay", engine::Value(c.last));
        preferences.setInt("videoRetryTimes", 5);
        preferences.setInt("days", 1);
        int answers = 0;
        Global::In().initDays([&](bool success) {
            ++answers;
            EXPECT_EQ(success, !c.sendsValues) << "without a server nothing is taken";
        });
        EXPECT_EQ(answers, 1);
        EXPECT_EQ(Global::In().m_isNewDay, c.newDay);
        EXPECT_EQ(preferences.getInt("videoRetryTimes"), c.videoRetries);
        EXPECT_EQ(preferences.getInt("days"), c.days);
    }
}

TEST(GlobalTools, CalendarIsThePlayers)
{
    EXPECT_TRUE(isNextDay(localTime(1, 10), localTime(2, 23, 59)));
    EXPECT_FALSE(isNextDay(localTime(1, 23, 59), localTime(3, 0)));
    EXPECT_FALSE(isNextDay(localTime(1, 0), localTime(1, 23, 59)));
    // Monday the 6th
    EXPECT_FALSE(isNextWeek(localTime(1, 9), localTime(5, 23, 59)));
    EXPECT_TRUE(isNextWeek(localTime(1, 9), localTime(6, 0)));
    EXPECT_TRUE(isNextWeek(localTime(5, 23), localTime(6, 0)));
    EXPECT_FALSE(isNextWeek(localTime(6, 0), localTime(12, 23, 59)));
    EXPECT_TRUE(isNextWeek(localTime(6, 0), localTime(13, 0)));
}

TEST(GlobalTools, ShuffleKeepsEveryValueAndFollowsItsSeed)
{
    std::vector<int> a = {310, 311, 312, 313, 314}, b = a, one = {7};
    getRandomArray(a, 42);
    getRandomArray(b, 42);
    EXPECT_EQ(a, b);
    getRandomArray(one, 3);
    EXPECT_EQ(one, std::vector{7});
    std::sort(a.begin(), a.end());
    EXPECT_EQ(a, (std::vector{310, 311, 312, 313, 314}));
}

TEST(PlayReminders, ComeAtNoonAndInTheEveningForAMonth)
{
    struct Case {
        int hour, count, first;
    };
    for (const Case& c : {Case{9, 60, 30}, {12, 59, 31}, {15, 59, 31}, {21, 58, 32}}) {
        SCOPED_TRACE(c.hour);
        const int now = std::stoi(localTime(1, c.hour));
        const auto reminders = playReminders(now);
        ASSERT_EQ(reminders.size(), static_cast<std::size_t>(c.count));
        EXPECT_EQ(reminders.front().ID, c.first);
        EXPECT_EQ(reminders.back().ID, 89);
        for (const PlayReminder& reminder : reminders) {
            const int hour = engine::localCalendar(now + reminder.seconds).tm_hour;
            EXPECT_GT(reminder.seconds, 0);
            EXPECT_EQ(hour, reminder.ID % 2 ? 20 : 12);
        }
    }
}

TEST_F(GlobalTest, ReachFollowsLevelAndMode)
{
    struct Case {
        int level;
        GameMode mode;
        bool beginner, full;
    };
    const Case cases[] = {{6, GameMode::ranked, true, false},
                          {7, GameMode::ranked, false, false},
                          {9, GameMode::offline, false, false},
                          {10, GameMode::ranked, false, true},
                          {10, GameMode::localNet, true, false}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.level);
        UserInfo player = data().getUserInfo();
        player.Level = c.level;
        data().setUserInfo(player);
        Global::In().m_gameMode = c.mode;
        const HitAreas::Band before = hitAreas.bands[2];
        Global::In().checkHitAreaConfig();
        EXPECT_EQ(hitAreas.isBeginner, c.beginner);
        EXPECT_EQ(hitAreas.isFull, c.full);
        EXPECT_GT(hitAreas.player.at(HitAreaHeight::high, HitQuality::good).height, 0);
        EXPECT_LE(hitAreas.bands[2].low, before.low) << "bands only ever grow";
        EXPECT_GE(hitAreas.bands[2].high, before.high);
    }
}

TEST_F(GlobalTest, ChestItemThatThePlayerHasBecomesBlocks)
{
    UserInfo player = data().getUserInfo();
    player.BlocksNum = 1;
    data().setUserInfo(player);
    design("UPDATE ShirtInfo SET Quality = 4 WHERE ID = 0;");
    const ChestRewardData reward = Global::In().getEquipFromId(EquipType::Shirt, 0);
    EXPECT_TRUE(reward.turnedToBlocks);
    EXPECT_EQ(reward.blocksCount, 5);
    EXPECT_EQ(data().getUserInfo().BlocksNum, 6);
    EXPECT_EQ(Global::In().getEquipFromQuality(77).count, 0) << "no item is that good";
}
