/*
 * Checks what a finished match is worth in coins, experience, rank points and chests, and then how
 * runs of wins are counted and matches reported to the platform. The calculators take much of
 * their input from global state and from locally kept server data, not from parameters. The
 * fixture therefore puts a fresh player and ranked mode in place first, and a test sets the mode,
 * level or stored value it needs before it calls a calculator.
 */
#include "Classes/Career/CaculateTools.h"
#include "Classes/Match/MatchModes.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "engine/host/HostCalls.h"
#include "tests/Classes/GameData.h"

namespace {

struct MatchWorth : GameData {
    void SetUp() override
    {
        GameData::SetUp();
        Global::In().m_player = std::make_shared<CharacterData>();
        Global::In().m_gameMode = GameMode::ranked;
        RandomCenter::In().setInitialedIndex(30);
    }
    static void setOnServer(const char* key, int value)
    {
        UserDefaultNetDataCenter::setDataForKeyLocal(key, engine::Value(value));
    }
    static void setLevel(int level) { data().getUserInfoPtr_forNetwork()->Level = level; }
};

struct CoinCase {
    const char* name;
    bool win;
    GameMode mode;
    int difficulty, stage;
    bool quit;
    int coins;
};

// A plain ranked win pays 50, and the mode scales it: the easiest tournament gives 20, the hardest
// 65. An unknown difficulty of 9 or a stage of -1 falls back to the plain 50.
const CoinCase coinCases[] = {
    {"ranked win", true, GameMode::ranked, 0, 0, false, 50},
    {"ranked loss", false, GameMode::ranked, 0, 0, false, 20},
    {"given up", true, GameMode::ranked, 0, 0, true, 0},
    {"easiest tournament", true, GameMode::tournament, 0, 0, false, 20},
    {"hardest tournament", true, GameMode::tournament, 5, 0, false, 65},
    {"unknown tournament", true, GameMode::tournament, 9, 0, false, 50},
    {"first world cup", true, GameMode::worldCup, 0, 0, false, 30},
    {"no world cup yet", true, GameMode::worldCup, 0, -1, false, 50},
    {"season's levels pay by themselves", true, GameMode::levelActivity, 0, 0, false, 0},
};

TEST_F(MatchWorth, CoinsFollowModeAndResult)
{
    for (const CoinCase& c : coinCases) {
        // Both values are written for each row, since those of the row before would otherwise
        // still decide the factor.
        setOnServer("currentDifficulty", c.difficulty);
        setOnServer("curWorldCupStage", c.stage);
        EXPECT_EQ(CaculateTools::caculateCoin(c.win, getMatchMode(c.mode).coinFactor(), c.quit),
                  c.coins)
            << c.name;
    }
    // The bonus is a percentage on top of the result: 50 plus 10 percent of it is 55.
    Global::In().m_player->coinBonus = 10;
    EXPECT_EQ(CaculateTools::caculateCoin(true, 1, false), 55);
}

TEST_F(MatchWorth, ExperienceGrowsWithTheLevel)
{
    setLevel(21); // twice as much
    EXPECT_EQ(CaculateTools::caculateExp(true, 1, false), 40);
    EXPECT_EQ(CaculateTools::caculateExp(false, 1, false), 20);
    EXPECT_EQ(CaculateTools::caculateExp(true, 1, true), 0);
    EXPECT_EQ(
        CaculateTools::caculateExp(true, getMatchMode(GameMode::localNet).experienceFactor, false),
        20);
}

TEST_F(MatchWorth, RankPointsReachTheirLevel)
{
    EXPECT_EQ(CaculateTools::caculateRank(true, 3, false), 23);
    EXPECT_EQ(CaculateTools::caculateRank(false, 3, false), -18);
    EXPECT_EQ(CaculateTools::caculateRank(true, 3, true), 0);
    const int levels = static_cast<int>(JsonConfig::rankDatas.size());
    for (int level = 1; level <= levels; ++level) {
        // Levels count from 1 and the table from 0.
        const RankAIRange& rank = JsonConfig::rankDatas[level - 1];
        for (int i = 0; i < 20; ++i) {
            const int points = CaculateTools::getRankBetweenLvl(level);
            EXPECT_EQ(getRankLvl(points), level);
            // The opponent comes from the level's range, with the lower bound included and the
            // upper one left out.
            const int opponent = CaculateTools::getAIWithRank(points);
            EXPECT_GE(opponent, rank.AIRangeMin);
            EXPECT_LT(opponent, rank.AIRangeMax);
        }
    }
    // Without rank data there still has to be an answer: level 1, zero points and an opponent
    // above zero.
    JsonConfig::rankDatas.clear();
    EXPECT_EQ(getRankLvl(5000), 1);
    EXPECT_GT(CaculateTools::getAIWithRank(5000), 0);
    EXPECT_EQ(CaculateTools::getRankBetweenLvl(1), 0);
}

TEST_F(MatchWorth, EveryManyWinsBringABetterChest)
{
    struct Case {
        int level, usual, often, every;
        std::vector<int> rare;
    };
    // At level 14 the wins 1 to 5 give chest 1, win 6 gives chest 2, and win 21 gives 3 or 4.
    const Case cases[] = {{4, 0, 1, 6, {2}}, {14, 1, 2, 6, {3, 4}}, {15, 1, 3, 3, {4, 5}}};
    for (const Case& c : cases) {
        // The count of wins outlives a call, so it is removed to let each level start with its
        // first win.
        engine::preferences().remove("getChestTimes");
        for (int win = 1; win <= 42; ++win) {
            // A loss must not move the count, or the wins below would miss their multiples.
            EXPECT_EQ(CaculateTools::caculateChest(false, c.level), -1);
            const int chest = CaculateTools::caculateChest(true, c.level);
            // Asked first because the rare chest goes before the better one when both fall
            // together, as at win 42 with a step of 6.
            if (win % 21 == 0) {
                EXPECT_NE(std::ranges::find(c.rare, chest), c.rare.end())
                    << c.level << ' ' << chest;
            } else {
                EXPECT_EQ(chest, win % c.every == 0 ? c.often : c.usual) << c.level << ' ' << win;
            }
        }
    }
    setLevel(15);
    EXPECT_EQ(CaculateTools::caculateTournamentChest(3), 21);
    EXPECT_EQ(CaculateTools::caculateTournamentChest(0), 0);
}

TEST_F(MatchWorth, TheExperienceBarRunsThroughEveryLevelReached)
{
    const auto asks = [](int level) { return data().getLevelBaseInfo(level).UpgradeExp; };
    setLevel(1);
    // This much experience exactly fills levels 1 and 2, so the bar also shows the size of level
    // 3, which it has just reached.
    EXPECT_EQ(CaculateTools::caculateExpWithLevel(asks(1) + asks(2)),
              (std::vector{asks(1), asks(2), asks(3)}));
    EXPECT_EQ(CaculateTools::caculateExpWithLevel(asks(1) - 1), std::vector{asks(1)});
    int last = 1;
    // The last level is the one whose successor asks for no experience.
    while (asks(last + 1) > 0)
        ++last;
    setLevel(last);
    EXPECT_EQ(CaculateTools::caculateExpWithLevel(1000000), std::vector{asks(last)});
}

TEST_F(MatchWorth, WinsInARowAreCounted)
{
    engine::Preferences& local = engine::preferences();
    for (int i = 0; i < 13; ++i)
        CaculateTools::matchOverStatics(true);
    EXPECT_EQ(local.getInt("continueWinV3X"), 11);
    EXPECT_EQ(local.getInt("continueWinAllMode"), 13);
    CaculateTools::tournamentOverStatiscs(true);
    EXPECT_EQ(local.getInt("continueWinAllMode"), 14);
    CaculateTools::matchOverStatics(false);
    CaculateTools::matchOverStatics(false);
    EXPECT_EQ(local.getInt("continueWinV3X"), 0);
    EXPECT_EQ(local.getInt("continueLoseV3X"), 2);
    EXPECT_EQ(local.getInt("continueWinAllMode"), 0);
}

TEST_F(MatchWorth, MatchesAreReportedByHundredsOfPoints)
{
    // The host is handed over to setHost; the raw pointer stays behind to read the recorded calls
    // and must not be used once the host is replaced.
    auto* host = new engine::StandInHost;
    engine::setHost(std::unique_ptr<engine::Host>(host));
    const auto said = [&](const char* method) {
        return std::get<std::string>(host->calls(method).back().arguments.at(0));
    };
    // The bound in the name is exclusive: 1499 still belongs to match1500, while 1500 already
    // counts as match2000.
    Global::In().m_player->rankPoints = 1499;
    CaculateTools::matchEvent(true);
    EXPECT_EQ(said("finishLevel"), "match1500");
    Global::In().m_player->rankPoints = 1500;
    CaculateTools::matchEvent(false);
    EXPECT_EQ(said("failLevel"), "match2000");
    Global::In().m_player->rankPoints = 1000000;
    CaculateTools::matchEvent(false);
    EXPECT_EQ(said("failLevel"), "matchMax");
    ADSdk::destroyInstance();
    engine::setHost(nullptr);
}

} // namespace
