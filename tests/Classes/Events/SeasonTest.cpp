// The season's map: its rules, and the player's way through it on both ends.

#include "Classes/Core/Global.h"
#include "Classes/Events/LevelActivityDataManager.h"
#include "Classes/Events/LevelActivityReward.h"
#include "Classes/Events/LevelPhysicalPowerByQv.h"
#include "Classes/Events/SpecialActivityModel.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/Scenes/Season/LevelActivityBoughtViewQv.h"
#include "Classes/Scenes/Season/LevelActivityUtils.h"
#include "Classes/Scenes/Season/LevelPhysicalPowerNodeByQv.h"
#include "tests/Classes/Online.h"

namespace {

TEST(SeasonRules, TheStageFollowsTheClock)
{
    const std::vector<season::Window> windows = {{0, 0, 999}, {1, 1000, 1990}, {2, 2001, 3000}};
    const std::pair<int, int> cases[] = {{999, 0},  {1000, 1}, {1990, 1},  {1995, 1},
                                         {2001, 2}, {3000, 2}, {3001, 999}};
    for (const auto& [now, stage] : cases)
        EXPECT_EQ(season::stageAt(windows, now), stage) << now;
    EXPECT_EQ(season::stageAt({{0, 0, 999}}, 5), season::over) << "no window to play in";
}

TEST(SeasonRules, TheBarGrowsFromTreasureToTreasure)
{
    const std::pair<int, float> cases[] = {{0, 0}, {2, 0}, {3, 0}, {4, 16.67f}, {6, 50}, {9, 100}};
    for (const auto& [finished, fill] : cases)
        EXPECT_NEAR(season::treasureFill({3, 6, 9}, finished), fill, 0.01) << finished;
    EXPECT_EQ(season::treasureFill({}, 5), 0);
}

TEST(SeasonRules, StaminaComesBackByTheHour)
{
    constexpr int start = 100000;
    const season::Stamina spent = season::Stamina{2, start}.changed(-1, start + 7300);
    EXPECT_EQ(spent.count, 3);
    EXPECT_EQ(spent.start, start + 7200);
    EXPECT_EQ(season::Stamina({4, start}).at(start + 3600).count, 5);
    EXPECT_EQ(season::Stamina({4, start}).secondsToNext(start + 3600), 0) << "full";
    EXPECT_EQ(season::Stamina({5, 0}).changed(-1, start).start, start);
    EXPECT_LT(season::Stamina({0, start}).changed(-1, start).count, 0);
    EXPECT_EQ(season::Stamina({4, start}).changed(3, start).count, 5);
    const season::Stamina ahead = season::Stamina({2, start + 999999}).changed(-1, start);
    EXPECT_EQ(ahead.count, 1);
    EXPECT_EQ(ahead.start, start) << "the clock was ahead";
}

struct Season : Online {
    LevelActivityDataManager& season() { return LevelActivityDataManager::getInstance(); }
    void SetUp() override
    {
        Online::SetUp();
        data().initUserInfo_network();
        begin();
    }
    void begin()
    {
        LevelActivityDataManager::destroyInstance();
        season().checkTimeAndInit_network({});
        pass(0.1f);
        ASSERT_EQ(season().getLevels().size(), 50u);
    }
    int stateOf(int level) { return season().getLevel(level)->FinishState; }
    bool collect(int level)
    {
        bool collected = false;
        LevelActivityReward::collect(*season().getLevel(level),
                                     [&](bool success) { collected = success; });
        pass(0.1f);
        return collected;
    }
};

TEST_F(Season, ALevelIsWonThenPaysOnce)
{
    const int coins = data().getUserInfo().CoinsNum;
    season().completeNewestLevel_network({});
    pass(0.1f);
    EXPECT_EQ(season().getCurrentLevelIndex(), 2);
    EXPECT_EQ(season().takeLevelToAnimate(), 1);
    EXPECT_EQ(season().takeLevelToAnimate(), 0);
    EXPECT_EQ(season().countReady(), 1);
    EXPECT_TRUE(collect(1));
    EXPECT_FALSE(collect(1));
    EXPECT_EQ(data().getUserInfo().CoinsNum, coins + 60);
    EXPECT_EQ(onServer("204")["CoinsNum"].asInt(), coins + 60);
    begin();
    EXPECT_EQ(stateOf(1), SeasonLevel::collected) << "the server forgot it";
}

TEST_F(Season, AGiftFinishesItsLevel)
{
    for (int level = 1; level < 7; ++level) {
        season().completeNewestLevel_network({});
        pass(0.1f);
    }
    LevelPhysicalPowerByQv::addPhysicalPower(-4, {});
    pass(0.1f);
    EXPECT_TRUE(collect(7));
    EXPECT_EQ(LevelPhysicalPowerByQv::getCount(), 3);
    EXPECT_EQ(season().getCurrentLevelIndex(), 8);
}

TEST_F(Season, WhatCannotBePaidIsNotSpent)
{
    bool asked = false, sufficed = true;
    LevelPhysicalPowerByQv::addPhysicalPower(-6, [&](bool, bool enough) {
        asked = true;
        sufficed = enough;
    });
    EXPECT_TRUE(asked);
    EXPECT_FALSE(sufficed);
    EXPECT_EQ(LevelPhysicalPowerByQv::getCount(), 5);

    const int diamonds = data().getUserInfo().DiamondsNum;
    LevelPhysicalPowerByQv::refill_network({});
    pass(0.1f);
    EXPECT_EQ(data().getUserInfo().DiamondsNum, diamonds) << "paid for nothing";
    LevelPhysicalPowerByQv::addPhysicalPower(-3, {});
    pass(0.1f);
    LevelPhysicalPowerByQv::refill_network({});
    pass(0.1f);
    EXPECT_EQ(LevelPhysicalPowerByQv::getCount(), 5);
    EXPECT_EQ(data().getUserInfo().DiamondsNum, diamonds - 5);
}

TEST_F(Season, StaminaComesBackAfterAClockThatWasAhead)
{
    constexpr int aYear = 365 * 86400;
    UserDefaultNetDataCenter::preGetAllNetUserDefault({});
    pass(0.1f);
    engine::advanceWallClock(aYear);
    ASSERT_TRUE(logIn());
    LevelPhysicalPowerByQv::addPhysicalPower(-5, {});
    pass(0.1f);
    engine::advanceWallClock(-aYear);
    ASSERT_TRUE(logIn());
    scene->addChild(LevelPhysicalPowerNodeByQv::create()); // on the map
    pass(1);
    EXPECT_EQ(LevelPhysicalPowerByQv::getCount(), 0);
    engine::advanceWallClock(3700);
    ASSERT_TRUE(logIn());
    EXPECT_EQ(LevelPhysicalPowerByQv::getCount(), 1);
}

struct SeasonMap : OnlineNode {
    void SetUp() override
    {
        OnlineNode::SetUp();
        data().initUserInfo_network();
        LevelActivityDataManager::destroyInstance();
        LevelActivityDataManager::getInstance().checkTimeAndInit_network({});
        LevelActivityUtils::setHasCompletedLevelActivityTutorial();
        pass(0.1f);
        Online::show(LevelActivityUtils::createSceneOfLevelActivityMain());
        pass(1);
    }
    static void touch(engine::TouchPhase phase, engine::Vec2 place)
    {
        engine::Director::get().input().touch(0, phase, place);
        pass(0);
    }
};

TEST_F(SeasonMap, ALevelIsPlayedByATapNotByADrag)
{
    const engine::Vec2 level = middleOf(engine::findByName(find("Level00"), "MainButton"));
    touch(engine::TouchPhase::began, level);
    for (const float way : {30.0f, 60.0f})
        touch(engine::TouchPhase::moved, {level.x - way, level.y});
    pass(0.3f); // the page stays
    touch(engine::TouchPhase::ended, {level.x - 60, level.y});
    pass(0.1f);
    EXPECT_EQ(LevelPhysicalPowerByQv::getCount(), 5);
    pass(1);
    touch(engine::TouchPhase::began, level);
    touch(engine::TouchPhase::ended, level);
    pass(0.1f);
    EXPECT_EQ(LevelPhysicalPowerByQv::getCount(), 4);

    pass(0.5f);
    const auto told = [this](const char* method, const engine::HostArguments& arguments) {
        return std::ranges::count(phone->calls(method), arguments,
                                  &engine::StandInHost::Call::arguments);
    };
    EXPECT_EQ(told("countEvent", {"Event_SpringFestival_level1"}), 1);
    EXPECT_EQ(told("eventAnalyisSumParms",
                   {"season_start",
                    R"([{"key":"season","value":"SF2020"},{"key":"started","value":"1"}])", 0}),
              1);
}

TEST_F(SeasonMap, ThePackageDoesNotOpenOnTheWayOut)
{
    engine::preferences().setInt("countOfLevelsCompletedToday_SF2020", 3);
    Online::show(LevelActivityUtils::createSceneOfLevelActivityMain());
    pass(0.7f);
    tap("BackBtn");
    pass(0.5f);
    EXPECT_EQ(LevelActivityDataManager::getPopOutPkgTimesOfLevelActivityToday(), 0);
}

TEST_F(SeasonMap, WhoLacksDiamondsForStaminaSeesTheOffer)
{
    data().addDaimond_network(-data().getUserInfo().DiamondsNum, "", {});
    LevelPhysicalPowerByQv::addPhysicalPower(-3, {});
    pass(0.1f);
    LevelActivityBoughtViewQv::popUpBoughtView();
    pass(0.5f);
    tap("Btn_2");
    pass(0.5f);
    engine::Node* offer = find("Txt_Tips");
    ASSERT_TRUE(offer);
    const engine::Vec2 close = middleOf(engine::findByName(offer->getParent(), "CloseBtn"));
    touch(engine::TouchPhase::began, close);
    touch(engine::TouchPhase::ended, close);
    EXPECT_FALSE(find("Txt_Tips")) << "it lies below";
}

TEST(SpecialActivity, APackHoldsWhatItsFileNames)
{
    engine::files().reset();
    engine::files().setPackageRoot(PACKAGE_DIR);
    const IAPPacks pack = NameSpace_SpecialActivity::readSpecialActivity("Halloween2019").getPack();
    EXPECT_EQ(pack.purchasedSaveKey, "countOfBoughtHalloween2019Package");
    ASSERT_EQ(pack.items.size(), 3u);
    EXPECT_EQ(pack.items[0].amount, 3000);
    EXPECT_EQ(pack.items[2].kind, IAPItem::equip);
    EXPECT_EQ(pack.items[2].equipType, int(EquipType::Skin));
}

} // namespace
