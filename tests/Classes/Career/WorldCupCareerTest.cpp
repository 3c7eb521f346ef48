/*
 * Plays the world cup career against a test server, from entering a region through matches and cup
 * rewards to the region's prize. Operations answer through a callback, and the answers arrive when
 * the test lets time pass, so the helpers wrap each operation and turn its answer into a bool.
 * Progress lives both in the game and on the server; restarting drops the game's part and logs in
 * again, which shows what was really stored. The order is open, enter a region, play and count a
 * match, then open again to see where the career stands.
 */
#include "Classes/Career/WorldCupCareer.h"
#include "Classes/Economy/PhysicalPowerSystemManager.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/Match/PreLoadAIWithPhysicalEnergy.h"
#include "tests/Classes/Online.h"

using Career = WorldCupCareer;
using Rules = WorldCupRules;

namespace {

struct WorldCupCareerTest : Online {
    void SetUp() override
    {
        Online::SetUp();
        PlayerAnimate::initAnimationData();
        // The account must be on the server before restart() logs in, because the login brings the
        // coins and the level into the game.
        onServer("203", R"({"CoinsNum":5000,"Level":9})");
        restart();
        PhysicalPowerSystemManager::getInstance().initPhysicalPowerSystem_network({});
        PhysicalPowerSystemManager::getInstance().resumeTimerAndCalculatePhysicalPowerValue();
        Global::In().initPlayerData();
    }
    void TearDown() override
    {
        PhysicalPowerSystemManager::destroyInstance();
        Online::TearDown();
    }
    // What only the game knew is gone.
    void restart()
    {
        // The teams are emptied so that they have to come back from the server, not from memory.
        data().getWorldCupCountryTeam()->clear();
        UserDefaultNetDataCenter::preGetAllNetUserDefault({});
        ASSERT_TRUE(logIn());
        data().initUserInfo_network();
        pass(0);
    }
    // Whether the operation succeeded
    template <class Operation> static bool attempt(const Operation& operation)
    {
        // Stays empty until the callback runs, so that a missing answer can be told from a
        // refusal.
        std::optional<bool> result;
        operation([&](bool success) { result = success; });
        // An operation may need several answers one after another, so time passes up to five
        // times. If none ends it, the test fails and the operation counts as refused.
        for (int answers = 0; answers < 5 && !result; ++answers)
            pass(0);
        EXPECT_TRUE(result.has_value());
        return result.value_or(false);
    }
    static bool open()
    {
        return attempt([](auto done) { Career::open(done); });
    }
    static bool enter(int region)
    {
        return attempt([&](auto done) { Career::enterRegion(region, 2, done); });
    }
    static bool play()
    {
        Global::In().m_gameMode = GameMode::worldCup;
        PreLoadAIWithPhysicalEnergy::preGetAIId();
        return attempt([](auto done) { begin(done); });
    }
    static void begin(const Career::Done& started)
    {
        Career::play(PreLoadAIWithPhysicalEnergy::preLoadOpponent, started);
    }
    static bool collectCup()
    {
        // The reward that comes with the answer is dropped, as attempt() takes a callback with
        // just the success.
        return attempt([](auto done) {
            Career::collectCup([done](bool success, const auto&) { done(success); });
        });
    }
    // A match, and back to its screen
    void match(bool won, bool quit = false)
    {
        // A failed assertion leaves this helper, but not the test that called it.
        ASSERT_TRUE(play());
        Career::countMatch(won, quit);
        pass(0);
        newScene();
        // Matches use up power, and a career of many matches would otherwise stop when it runs
        // out.
        PhysicalPowerSystemManager::getInstance().recoverToMaxPowerWhenPlayerUpgrade_network({});
        pass(0);
        ASSERT_TRUE(open());
    }
    int stored(const char* key, int initially)
    {
        // The key is sent with a value for the case that nothing is stored yet, so a test can
        // recognise a key that was never written.
        const engine::Json question = engine::Json::object().set(key, initially);
        return onServer("406", question.write())[key].asInt();
    }
};

TEST_F(WorldCupCareerTest, AWonRegionPaysItsPrizeAndOpensTheNext)
{
    EXPECT_TRUE(Career::getProgress().isFirstTime);
    ASSERT_TRUE(open());
    EXPECT_FALSE(Career::getProgress().isFirstTime);
    EXPECT_EQ(Career::getEntry(1), Career::Entry::locked);
    ASSERT_TRUE(enter(0));
    // Entering the first region costs 200 of the 5000 coins.
    EXPECT_EQ(coins(), 4800);
    EXPECT_EQ(Career::getStage(), Career::Stage::levels);
    for (int cup = 0; cup < 4; ++cup) {
        EXPECT_EQ(Career::getLevelState(cup), Career::Level::current);
        for (int round = 0; round < 4; ++round)
            match(true);
        // The cup's end and its waiting reward must survive this, or the assertions below would
        // find another stage.
        restart(); // with what is only on the server
        ASSERT_TRUE(open());
        ASSERT_EQ(Career::getStage(), Career::Stage::cupOver);
        EXPECT_GE(Career::getCupReward().chest, 0);
        EXPECT_TRUE(collectCup());
        EXPECT_FALSE(collectCup()) << "paid once";
    }
    EXPECT_EQ(Career::getStage(), Career::Stage::regions);
    EXPECT_EQ(Career::getPlace(), 1);
    EXPECT_TRUE(Career::getNations()[2].WEST);
    EXPECT_EQ(Career::getEntry(0), Career::Entry::prizeWaits);

    // Taken after the cups, whose rewards have changed the coins already, so that the difference
    // is the region's prize alone.
    const int before = coins();
    const auto collect = [](auto done) { Career::collectRegion(done); };
    EXPECT_TRUE(attempt(collect));
    EXPECT_FALSE(attempt(collect));
    EXPECT_EQ(coins(), before + 1500);
    EXPECT_EQ(data().getUserInfo().CoinsNum, coins());
    EXPECT_EQ(Career::getPoints(), 0);
    EXPECT_EQ(Career::getEntry(1), Career::Entry::open);
    EXPECT_EQ(Career::getProgress().entries, 2);
}

TEST_F(WorldCupCareerTest, WhoLosesEveryMatchCanTryAgain)
{
    ASSERT_TRUE(open());
    for (int entry = 1; entry <= 3; ++entry) {
        const int before = coins();
        ASSERT_TRUE(enter(0));
        for (int cup = 0; cup < 4; ++cup) {
            const bool givesUp = entry == 3;
            // A lost first match ends the cup, so one match for each of the four cups is enough to
            // finish the region.
            match(false, givesUp);
            const int earlier = coins();
            ASSERT_TRUE(collectCup());
            // A cup that was played and lost still pays some coins, while one that was given up
            // pays none.
            EXPECT_EQ(coins() == earlier, givesUp) << "coins are for playing";
        }
        EXPECT_GT(Career::getPlace(), 3);
        EXPECT_FALSE(Career::getNations()[2].WEST);
        EXPECT_TRUE(attempt([](auto done) { Career::collectRegion(done); }));
        // What comes back covers at least the entry fee, even on the third entry, where every
        // match is given up.
        EXPECT_GE(coins(), before) << "he can pay again";
        EXPECT_EQ(Career::getEntry(1), Career::Entry::locked);
    }
    EXPECT_EQ(Career::getEntry(0), Career::Entry::noneLeft);
    UserDefaultNetDataCenter::setDataForKey("curWorldCupChallengenum", engine::Value(3), {});
    pass(0);
    EXPECT_EQ(Career::getEntry(0), Career::Entry::open) << "the next day";
}

TEST_F(WorldCupCareerTest, OpponentsReactFasterFromRoundToRoundAndFromRegionToRegion)
{
    const auto slowness = [](int region, int cup, int round) {
        // The strength is the row of the behaviour table, and a larger reactMax means a slower
        // opponent.
        const int ID =
            Rules::getOpponentStrength(region, Rules::getFirstLevel(region) + cup, round);
        return data()
            .getQuery("select reactMax from AIBehaviour_new where ID = " + std::to_string(ID))
            .getFloatField("reactMax");
    };
    // Just a start above the first region's value; later it holds the final of the region before.
    double hardest = 10;
    for (int region = 0; region < Rules::regionCount; ++region) {
        const int last = Rules::getCupCount(region) - 1;
        for (int cup = 0; cup <= last; ++cup) {
            for (int round = 0; round < Rules::final; ++round)
                EXPECT_GT(slowness(region, cup, round), slowness(region, cup, round + 1))
                    << region << " " << cup << " " << round;
            // The first cup is compared with itself and passes by that. Later finals may be
            // equally fast but not slower.
            EXPECT_GE(slowness(region, std::max(cup - 1, 0), Rules::final),
                      slowness(region, cup, Rules::final));
        }
        EXPECT_GT(hardest, slowness(region, last, Rules::final));
        hardest = slowness(region, last, Rules::final);
    }
}

TEST_F(WorldCupCareerTest, WhatTheServerRefusesChangesNothing)
{
    ASSERT_TRUE(open());
    // Leaves 100 coins on the server while the game still reckons with 5000, so the refusal has to
    // come from the server.
    onServer("206", R"({"CoinsNum":-4900})"); // spent on another phone
    const WorldCupProgress before = Career::getProgress();
    EXPECT_FALSE(enter(0));
    EXPECT_EQ(Career::getProgress(), before);
    EXPECT_EQ(stored("curWorldCupChallengenum", 3), 3);
    EXPECT_EQ(coins(), 100);
}

TEST_F(WorldCupCareerTest, NoMatchIsLostThatNeverBegan)
{
    ASSERT_TRUE(open());
    ASSERT_TRUE(enter(0));
    auto& power = PhysicalPowerSystemManager::getInstance();
    power.consumePowerValueBy_network(power.getCurrentPowerValue(), {}, {}, false, {});
    pass(0);
    EXPECT_FALSE(play()) << "without power";
    EXPECT_EQ(stored("WorldcupFailure", -1), -1);
    ASSERT_TRUE(open());
    EXPECT_EQ(Career::getStage(), Career::Stage::levels);

    // The game ends while the answer is on its way.
    power.recoverToMaxPowerWhenPlayerUpgrade_network({});
    pass(0);
    // Time doesn't pass after this call, so the answer is still pending when the cleaning drops it
    // and the callback must not run.
    begin([](bool) { FAIL() << "it never came"; });
    WWebSocketUtils::cleanSomeDataWhenRelogin();
    restart();
    ASSERT_TRUE(open());
    EXPECT_EQ(Career::getStage(), Career::Stage::levels);

    // One that began is lost when the player leaves it.
    ASSERT_TRUE(play());
    // No result was counted for the match, so on reopening it is taken as lost, and the loss ends
    // the cup.
    restart();
    ASSERT_TRUE(open());
    EXPECT_EQ(Career::getStage(), Career::Stage::cupOver);
}

} // namespace
