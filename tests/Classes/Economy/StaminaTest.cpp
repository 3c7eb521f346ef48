#include "Classes/Economy/PhysicalPowerSystemManager.h"
#include "Classes/Economy/PhysicalPowerSystemUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "engine/ui/Widgets.h"
#include "tests/Classes/Online.h"

using namespace engine;
using Manager = PhysicalPowerSystemManager;
using Analytics = PhysicalPowerAnalyticsUtil;

namespace {

constexpr int now = 1'700'000'000;

struct Stamina : Online {
    struct Widget : PhysicalPowerSystemAppearanceProtocol {
        int shown = -1;
        void increasePhysicalPower(int, int current) override { shown = current; }
        void consumePhysicalPower(int, int current) override { shown = current; }
        void initPhysicalPower(int current, int) override { shown = current; }
        void refreshMaxPhysicalPowerValue(int current, int) override { shown = current; }
    } widget;

    void SetUp() override
    {
        Online::SetUp();
        Global::In().initPlayerData();
        start();
    }
    void TearDown() override
    {
        Manager::destroyInstance();
        UserDefaultNetDataCenter::destroyInstance();
        Online::TearDown();
    }
    // As after a launch: what the server has, and the main menu.
    void start()
    {
        Manager::destroyInstance();
        UserDefaultNetDataCenter::preGetAllNetUserDefault({});
        pass(0);
        Manager::getInstance().initPhysicalPowerSystem_network({});
        Manager::getInstance().setAppearanceDelegate(&widget);
        Manager::getInstance().resumeTimerAndCalculatePhysicalPowerValue();
        pass(0);
    }
    void startWith(int points, std::int64_t periodStart)
    {
        onServer("401", R"({"UserDefault_PhysicalPowerValue":)" + std::to_string(points) +
                            R"(,"StartUnlockTimeForPhysicalPower":")" +
                            std::to_string(periodStart) + "\"}");
        start();
    }
    Json stored(const char* key)
    {
        return onServer("406", "{\"" + std::string(key) + "\":0}")[key];
    }
    int points() { return stored("UserDefault_PhysicalPowerValue").asInt(); }
    // In steps of a second.
    static void passMinute()
    {
        for (int second = 0; second <= 60; ++second) {
            advanceWallClock(1);
            Director::get().turn(1);
        }
        pass(0);
    }
    // Seconds that the running period has lasted.
    int elapsed()
    {
        return int(secondsSince1970()) -
               std::stoi(stored("StartUnlockTimeForPhysicalPower").asString());
    }
    std::string spend(int amount)
    {
        std::string result = "no answer";
        Manager::getInstance().consumePowerValueBy_network(
            amount, Analytics::match, Analytics::fromMatch, true, [&](bool success, bool enough) {
                result = !success ? "failed" : enough ? "paid" : "too little";
            });
        pass(0.1f);
        return result;
    }
};

} // namespace

TEST(StaminaRules, PointsFollowFromTwoTimes)
{
    struct {
        const char* name;
        std::int64_t start, now;
        int points;
    } const cases[] = {
        {"a second too early", 1000, 1359, 0}, {"on time", 1000, 1360, 1},
        {"two and a part", 1000, 2000, 2},     {"no period", -1, 5000, 0},
        {"begins later", 2000, 1000, 0},       {"a year away", 1000, 40'000'000, 10}};
    for (const auto& c : cases)
        EXPECT_EQ(stamina::pointsSince(c.start, c.now), c.points) << c.name;
    EXPECT_EQ(stamina::secondsUntilFull(5, 10, now, now), 1800);
    EXPECT_EQ(stamina::secondsUntilFull(9, 10, now - 100, now), 260);
}

TEST_F(Stamina, ANewPlayerIsRestedAndPaysForEachMatch)
{
    EXPECT_EQ(widget.shown, 10);
    EXPECT_TRUE(server->asked("401").empty());
    EXPECT_EQ(spend(1), "paid");
    EXPECT_EQ(widget.shown, 9);
    EXPECT_EQ(points(), 9);
    EXPECT_LE(elapsed(), 1);

    // What the server doesn't take isn't spent.
    server->addFault("401 code 402");
    EXPECT_EQ(spend(1), "failed");
    EXPECT_EQ(widget.shown, 9);
}

TEST_F(Stamina, PointsComeBackAndNoTimeIsLost)
{
    startWith(7, now - 1000);
    EXPECT_EQ(widget.shown, 9);
    EXPECT_NEAR(elapsed(), 280, 1);

    // Neither a match nor a restart starts the running period anew.
    EXPECT_EQ(spend(1), "paid");
    start();
    EXPECT_NEAR(elapsed(), 280, 2);
    passMinute();
    EXPECT_EQ(widget.shown, 8) << "341 seconds";
    passMinute();
    EXPECT_EQ(widget.shown, 9);
    start();
    EXPECT_EQ(points(), 9);

    // The phone slept while the menu was there.
    advanceWallClock(330);
    NetTimerCenter::getInstance().startOrResumeTimerWithTimeFromNet(secondsSince1970());
    passMinute();
    EXPECT_EQ(widget.shown, 10);
    // What ran while it was full is no start for the next point.
    advanceWallClock(1000);
    NetTimerCenter::getInstance().startOrResumeTimerWithTimeFromNet(secondsSince1970());
    EXPECT_EQ(spend(2), "paid");
    EXPECT_LE(elapsed(), 1);
}

TEST_F(Stamina, ADuePointSurvivesAMatchThatStartsBeforeItShows)
{
    startWith(5, now - 355);
    pass(20);
    EXPECT_EQ(spend(1), "paid");
    start();
    EXPECT_EQ(widget.shown, 5);
}

TEST_F(Stamina, WhatCameBackCountsAtOnceAndIsNotSold)
{
    startWith(0, now);
    Manager& manager = Manager::getInstance();
    manager.setAppearanceDelegate(nullptr); // a screen without the counter
    EXPECT_EQ(spend(1), "too little");
    ASSERT_TRUE(find("buyBtn"));
    const auto sleep = [](int seconds) {
        advanceWallClock(seconds);
        NetTimerCenter::catchUp(seconds);
    };
    sleep(800);
    EXPECT_EQ(manager.getCurrentPowerValue(), 2);
    EXPECT_EQ(spend(1), "paid");
    EXPECT_FALSE(find("buyBtn")) << "the offer has closed itself";
    EXPECT_EQ(points(), 1);
    EXPECT_NEAR(elapsed(), 80, 2);

    sleep(3600);
    data().getUserInfoPtr_forNetwork()->DiamondsNum = 15;
    int result = -1;
    manager.increasePowerToMaxWithDiamonds_network(Analytics::fromMain,
                                                   [&](bool, auto how) { result = how; });
    EXPECT_EQ(result, Manager::alreadyFull);
}

TEST_F(Stamina, APeriodThatAWrongClockBeganDoesNotStopIt)
{
    startWith(3, now + 86400);
    EXPECT_EQ(widget.shown, 3);
    passMinute();
    pass(3);
    EXPECT_EQ(widget.shown, 4);
}

TEST_F(Stamina, WithoutPointsThereAreWaysToGetMore)
{
    startWith(0, now);
    EXPECT_EQ(spend(1), "too little");
    pass(1);
    ASSERT_TRUE(find("PhysicalPowerBought_diamonds"));
    data().getUserInfoPtr_forNetwork()->DiamondsNum = 15;
    onServer("203", R"({"DiamondsNum":15})");
    // Two taps before the server has answered
    const Vec2 place = middleOf(find("buyBtn"));
    for (const TouchPhase phase :
         {TouchPhase::began, TouchPhase::ended, TouchPhase::began, TouchPhase::ended})
        Director::get().input().touch(0, phase, place);
    pass(0.5f);
    EXPECT_FALSE(find("buyBtn"));
    EXPECT_EQ(widget.shown, 10);
    EXPECT_EQ(points(), 10);
    EXPECT_EQ(onServer("204")["DiamondsNum"].asInt(), 0);
    EXPECT_EQ(data().getUserInfo().DiamondsNum, 0);
}
