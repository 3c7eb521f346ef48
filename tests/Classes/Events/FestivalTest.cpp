// The festivals' days, and what is claimed in them, on both ends.

#include "Classes/Core/Global.h"
#include "Classes/Events/AnniversaryActivity.h"
#include "Classes/Events/AnniversaryDataManager.h"
#include "Classes/Events/AnniversaryUtils.h"
#include "Classes/Events/Lottery.h"
#include "Classes/Events/LotteryRules.h"
#include "Classes/Events/NationalDay2019.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Scenes/Events/AnniversaryLayer.h"
#include "Classes/Start/HostCallbacks.h"
#include "tests/Classes/Online.h"

namespace {

using Places = std::vector<int>;
const Places common = {2, 3, 4, 5, 6, 7};

struct SpinCase {
    const char* name;
    int before;
    bool isFree, isFirstPaid;
    const char* won;
    Places mayWin;
};
const SpinCase spins[] = {
    {"a free one", 0, true, true, "0000", common},
    {"the first for diamonds", 1, false, true, "0000", {1, 8}},
    {"the first, with its prizes won", 1, false, true, "0110", common},
    {"a later one", 2, false, false, "0000", {0, 1, 2, 3, 4, 5, 6, 7, 8, 9}},
    {"a later one, clothes won", 2, false, false, "1001", {1, 2, 3, 4, 5, 6, 7, 8}},
    {"the fifth, though it is free", 4, true, false, "01", {0, 8, 9}},
    {"the tenth, with all won", 9, false, false, "1111", common},
};

TEST(Wheel, ASpinWinsWhatItsCountPromises)
{
    for (const SpinCase& each : spins)
        EXPECT_EQ(
            LotteryRules::getCandidates({each.before, each.isFree, each.isFirstPaid, each.won}),
            each.mayWin)
            << each.name;
}

struct Festivals : Online {
    void SetUp() override
    {
        Online::SetUp();
        onServer("203", R"({"Level":9})");
        Global::In().initPlayerData();
        logInAnew();
    }
    void TearDown() override
    {
        AnniversaryDataManager::destroyInstance();
        UserDefaultNetDataCenter::destroyInstance();
        Online::TearDown();
    }
    void logInAnew()
    {
        ASSERT_TRUE(logIn());
        data().initUserInfo_network();
        UserDefaultNetDataCenter::preGetAllNetUserDefault({});
        pass(0.1f);
    }
    static void setDay(int year, int month, int day, int second = 12 * 3600)
    {
        std::tm time{};
        time.tm_year = year - 1900;
        time.tm_mon = month - 1;
        time.tm_mday = day;
        time.tm_sec = second;
        time.tm_isdst = -1;
        engine::setWallClock(double(std::mktime(&time)));
        NetTimerCenter::destroyInstance(); // the next answer starts it at that time
    }
    int diamonds() { return onServer("204")["DiamondsNum"].asInt(); }
};

TEST_F(Festivals, EachIsOnFromItsFirstMidnightToItsLast)
{
    const struct {
        const char* name;
        bool (*isOn)();
        int month, first, last;
    } cases[] = {
        {"holiday", [] { return NationalDay2019::In().isActivityOn(); }, 10, 1, 8},
        {"sign-in", AnniversaryActivity::isOpen, 11, 8, 15},
        {"wheel", [] { return Lottery::In().isActivityOn(); }, 12, 23, 31},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        const std::tuple<int, int, bool> moments[] = {{each.first, -1, false},
                                                      {each.first, 0, true},
                                                      {each.last + 1, -1, true},
                                                      {each.last + 1, 0, false}};
        for (const auto& [day, second, isOn] : moments) {
            setDay(2019, each.month, day, second);
            EXPECT_EQ(each.isOn(), isOn) << "day " << day << ", second " << second;
        }
    }
}

TEST_F(Festivals, ADayIsSignedOnceAndNotBeforeItComes)
{
    setDay(2019, 11, 10);
    const int before = diamonds();
    int yes = 0, no = 0;
    const auto count = [&](bool success, const auto&) { ++(success ? yes : no); };
    AnniversaryActivity::sign(2, count);
    AnniversaryActivity::sign(2, count); // the first answer is still on its way
    pass(0.1f);
    AnniversaryActivity::sign(2, count);
    AnniversaryActivity::sign(3, count);
    pass(0.1f);
    EXPECT_EQ(yes, 1);
    EXPECT_EQ(no, 3);
    EXPECT_EQ(diamonds(), before + 30);
    logInAnew();
    EXPECT_TRUE(AnniversaryActivity::isSigned(2));
    EXPECT_FALSE(AnniversaryActivity::isSigned(1));
    EXPECT_EQ(data().getUserInfo().DiamondsNum, before + 30);
}

TEST_F(Festivals, AMissedDayIsMadeUpThoughTheNextVideoCameLate)
{
    setDay(2019, 11, 12);
    scene->addChild(AnniversaryLayer::create());
    for (const int day : {1, 2}) {
        pass(4);
        phone->answer("hasVideoWithPage", true);
        engine::Node* button =
            engine::findByName(find("FileNode" + std::to_string(day)), "videoBtn");
        for (const auto phase : {engine::TouchPhase::began, engine::TouchPhase::ended})
            engine::Director::get().input().touch(0, phase, middleOf(button));
        pass(0);
        phone->answer("hasVideoWithPage", false);
        hostCallbacks::WatchedVedio();
        pass(0.1f);
        EXPECT_TRUE(AnniversaryActivity::isSigned(day)) << day;
    }
}

TEST_F(Festivals, TheHolidaysPointsOpenItsChestsOnce)
{
    setDay(2019, 10, 1);
    NationalDay2019& event = NationalDay2019::In();
    const auto claim = [&](int task) {
        bool claimed = false;
        event.getPoint(task, false, [&](bool success) { claimed = success; });
        pass(0.1f);
        return claimed;
    };
    const auto open = [&](int chest) {
        bool opened = false;
        event.getRewardChest(chest, [&](bool success, const auto&) { opened = success; });
        pass(0.1f);
        return opened;
    };
    event.updateActivityTask(NationalDay2019TaskType::rankedPlayed, 9);
    event.updateActivityTask(NationalDay2019TaskType::localNetPlayed, 1);
    event.updateActivityTask(NationalDay2019TaskType::rankedWon, 5);
    event.updateActivityTask(NationalDay2019TaskType::chestOpened, 1);
    pass(0.1f);
    EXPECT_TRUE(claim(0));
    EXPECT_FALSE(claim(0));
    EXPECT_FALSE(claim(3)) << "one match is missing";
    EXPECT_TRUE(claim(1) && claim(2) && claim(4));
    EXPECT_EQ(event.getPoints(), 80);
    EXPECT_FALSE(open(0));
    event.updateActivityTask(NationalDay2019TaskType::rankedPlayed, 1);
    pass(0.1f);
    EXPECT_TRUE(claim(3));

    setDay(2019, 10, 8);
    EXPECT_FALSE(event.hasTasks());
    EXPECT_TRUE(event.hasNotGetPointOrChest());
    EXPECT_EQ(event.getLeftTimeString("%d %d:%d:%d"), "0 12:00:00");
    setDay(2019, 10, 9, 0);
    EXPECT_TRUE(open(0)) << "on a screen that was open at midnight";
    logInAnew();
    EXPECT_EQ(event.getPoints(), 110);
    EXPECT_FALSE(open(0) || open(1));
}

TEST_F(Festivals, AnAnniversaryTaskPaysForADraw)
{
    setDay(2018, 11, 10);
    AnniversaryDataManager& event = AnniversaryDataManager::getInstance();
    const int task = event.getShowingTasks().front();
    EXPECT_FALSE(event.takeReward(task));
    const TaskTypeModel& type = event.getTask(task)->MyTaskInfoModel.MyTaskTypeModel;
    event.report({type.MyGameMode, type.GoalType, 1000});
    EXPECT_TRUE(event.takeReward(task));
    EXPECT_FALSE(event.takeReward(task));
    const int balls = event.getCountOfBadmintonBallYouOwned();
    ASSERT_GE(balls, AnniversaryDataManager::ballsForOneDraw);
    bool drawn = false;
    AnniversaryUtils::luckyDraw([&](bool success) { drawn = success; });
    pass(0.1f);
    EXPECT_TRUE(drawn);
    EXPECT_EQ(event.getCountOfBadmintonBallYouOwned(), balls - 2);
}

} // namespace
