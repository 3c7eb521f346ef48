/*
 * Checks the world cup rules on plain data, without a server or the game around them. A match is
 * played by marking the current round as open, counting a win if there was one, and settling,
 * which moves the other teams on as well and hands out the points. Once a cup is over a reward
 * waits, and ending the cup clears it and leads to the next cup or out of the region. The tests
 * follow fixed ways through a cup, then random stored states, the opening of regions, the table
 * and the draw.
 */
#include "Classes/Career/WorldCupRules.h"

#include <gtest/gtest.h>

#include <numeric>
#include <random>

namespace {

using Rules = WorldCupRules;
using Progress = WorldCupProgress;

// Points that tell each step from the others, and one cup from the next.
std::vector<WorldCupCountryData> cups()
{
    std::vector<WorldCupCountryData> all(28);
    for (int level = 0; level < 28; ++level) {
        WorldCupCountryData& cup = all[std::size_t(level)];
        // The offset makes points from the wrong cup stand out, since any step taken from a later
        // cup adds at least 100000.
        const int before = 100000 * level;
        cup.Top8 = before + 1;
        cup.Top4 = before + 10;
        cup.Top3 = before + 100;
        cup.Top2 = before + 1000;
        cup.Top1 = before + 10000;
    }
    return all;
}

// Starts in the first cup of the first region, with places already given to the teams.
struct WorldCupRulesTest : testing::Test {
    Progress progress;
    Rules::Teams teams;

    WorldCupRulesTest()
    {
        for (int i = 0; i < Rules::teamCount; ++i)
            teams.push_back({.ID = i, .AiID = 512 + i, .Pos = i});
        progress.entries = 3;
        Rules::enter(progress, 0, 0);
        // Set by hand because the teams already have their places, each the same as its ID.
        progress.drawn = true;
    }
    void play(bool win)
    {
        // An open match that isn't counted as won is settled as lost, so the win has to be counted
        // before settle().
        progress.openMatch = progress.round;
        progress.pointsWait = true;
        if (win)
            Rules::countWin(progress);
        Rules::settle(progress, teams, cups());
    }
    std::vector<int> points() const
    {
        std::vector<int> all;
        for (const WorldCupCountryTeam& team : teams)
            all.push_back(team.integral);
        return all;
    }
};

struct CupCase {
    const char* name;
    const char* matches; // w: won, l: lost
    int finish;
    std::vector<int> points; // by place
    // Whether the draw is kept for the next cup, which is so from the semi-final on.
    bool sameOpponents;
};

// The last number in each row is the player's. As champion he collects 1 + 10 + 1000 + 10000 =
// 11011, and as third 1 + 10 + 100 = 111, so the sum tells which steps were paid.
const CupCase cupCases[] = {
    {"out at once",
     "l",
     Rules::outInFirst,
     {11, 0, 1, 0, 1011, 0, 1, 0, 11011, 0, 1, 0, 111, 0, 0, 0},
     false},
    {"out in the quarter-final, against whom goes on",
     "wl",
     Rules::outInQuarterFinal,
     {0, 0, 11, 0, 1011, 0, 1, 0, 11011, 0, 1, 0, 111, 0, 0, 1},
     false},
    {"fourth",
     "wwll",
     Rules::fourth,
     {0, 0, 1, 0, 1011, 0, 1, 0, 11011, 0, 1, 0, 111, 0, 0, 11},
     true},
    {"third",
     "wwlw",
     Rules::third,
     {0, 0, 1, 0, 1011, 0, 1, 0, 11011, 0, 1, 0, 11, 0, 0, 111},
     true},
    {"runner-up",
     "wwwl",
     Rules::runnerUp,
     {0, 0, 1, 0, 111, 0, 1, 0, 11011, 0, 1, 0, 11, 0, 0, 1011},
     true},
    {"champion",
     "wwww",
     Rules::champion,
     {0, 0, 1, 0, 111, 0, 1, 0, 1011, 0, 1, 0, 11, 0, 0, 11011},
     true},
};

TEST_F(WorldCupRulesTest, EachWayThroughACupEndsWithOneChampionAndHisPoints)
{
    const Progress start = progress;
    for (const CupCase& c : cupCases) {
        progress = start;
        // Points add up from cup to cup, so they are cleared to compare each way on its own.
        for (WorldCupCountryTeam& team : teams)
            team.integral = 0;
        for (const char* match = c.matches; *match; ++match) {
            EXPECT_FALSE(progress.rewardWaits) << c.name;
            play(*match == 'w');
        }
        EXPECT_TRUE(progress.rewardWaits) << c.name;
        EXPECT_EQ(progress.finish, c.finish) << c.name;
        // Settling the last match moves on to the next level at once, while the reward of the
        // finished cup is still waiting.
        EXPECT_EQ(progress.level, 1) << c.name;
        EXPECT_EQ(progress.drawn, c.sameOpponents) << c.name;
        EXPECT_EQ(points(), c.points) << c.name;

        const Progress settled = progress;
        // Settling happens again whenever the career is opened, so a second time must neither move
        // the progress nor pay once more.
        Rules::settle(progress, teams, cups());
        EXPECT_EQ(progress, settled) << c.name << ": settled twice";
        EXPECT_EQ(points(), c.points) << c.name << ": paid twice";

        Rules::endCup(progress, teams);
        EXPECT_FALSE(progress.rewardWaits) << c.name;
        EXPECT_EQ(progress.round, Rules::lastSixteen) << c.name;
    }
}

TEST_F(WorldCupRulesTest, AnyStoredStateLeadsOn)
{
    // A fixed seed, so that a failure comes back with the same states.
    std::mt19937 luck(1);
    const auto draw = [&](int low, int high) {
        return int(luck() % unsigned(high - low + 1)) + low;
    };
    for (int i = 0; i < 20000; ++i) {
        // The ranges reach past the valid values at both ends, for instance regions from -2 to 5,
        // as a stored state may hold such numbers.
        progress = {.region = draw(-2, 5),
                    .level = draw(-1, 30),
                    .round = draw(-1, 6),
                    .finish = draw(-1, 6),
                    .openMatch = draw(-1, 5),
                    .pointsWait = draw(0, 1) == 1,
                    .rewardWaits = draw(0, 1) == 1};
        for (WorldCupCountryTeam& team : teams)
            team.integral = 0;
        const Progress stored = progress;
        int steps = 0;
        // A career leads on if it leaves its region after a limited number of steps; 200 steps
        // without that count as being stuck.
        for (; progress.region != Progress::none && steps < 200; ++steps) {
            Rules::settle(progress, teams, cups());
            // Settling alone can already leave the region, and then there is no match left to
            // play.
            if (progress.region == Progress::none)
                break;
            if (progress.rewardWaits)
                Rules::endCup(progress, teams);
            else
                play(draw(0, 1) == 1);
        }
        ASSERT_LT(steps, 200) << stored.region << " " << stored.level << " " << stored.round;
    }
}

TEST_F(WorldCupRulesTest, ARegionOpensTheNextForTheFirstThree)
{
    // With two teams ahead the player is third, region 1 opens and the level goes back to 0. With
    // three ahead he is fourth, nothing opens and the level stays at the region's end, 4 or 9.
    // Winning an earlier region again doesn't lower what is open, and nothing opens after region
    // 3.
    const struct {
        const char* name;
        int region, open, better; // teams that have more points
        int openAfter, levelAfter;
    } cases[] = {{"third", 0, 0, 2, 1, 0},
                 {"fourth", 0, 0, 3, 0, 4},
                 {"second time", 0, 2, 0, 2, 0},
                 {"next", 1, 1, 0, 2, 0},
                 {"fourth in the next", 1, 1, 3, 1, 9},
                 {"last", 3, 3, 0, 3, 0}};
    for (const auto& c : cases) {
        progress = {.region = c.region,
                    .level = Rules::getEndLevel(c.region),
                    .rewardWaits = true,
                    .regionsOpen = c.open};
        for (WorldCupCountryTeam& team : teams)
            team.integral = team.ID < c.better ? 6 : 5;
        Rules::endCup(progress, teams);
        EXPECT_EQ(progress.completed, c.region) << c.name;
        EXPECT_EQ(progress.region, Progress::none) << c.name;
        EXPECT_EQ(progress.regionsOpen, c.openAfter) << c.name;
        EXPECT_EQ(progress.level, c.levelAfter) << c.name;
        EXPECT_TRUE(progress.congratulate) << c.name;
    }
}

TEST_F(WorldCupRulesTest, ThePrizeFollowsTheTableThatIsShown)
{
    // Four teams share 7 points behind team 3 with 8. The player must come first among the equal
    // ones, both in the table and in the place that decides the prize.
    for (const int i : {0, 1, 2, Rules::player})
        teams[std::size_t(i)].integral = 7;
    teams[3].integral = 8;
    EXPECT_EQ(Rules::getTable(teams)[1].ID, Rules::player);
    EXPECT_EQ(Rules::getPlace(teams), 2);
}

TEST_F(WorldCupRulesTest, ADrawGivesEveryPlaceToOneTeamOfTheRegion)
{
    std::mt19937 luck(1);
    // The function returns a number from 0 up to but not including its argument.
    Rules::draw(teams, 9, [&](int below) { return int(luck() % unsigned(below)); });
    EXPECT_TRUE(Rules::isEveryPlaceTaken(teams));
    EXPECT_EQ(teams[0].AiID, 542);
    EXPECT_EQ(teams[14].AiID, 556);
    EXPECT_EQ(teams[Rules::player].Pos, Rules::player);
    EXPECT_EQ(Rules::getOpponentStrength(1, 5, Rules::final), 512 + 60 + 75 + 8);
    EXPECT_EQ(Rules::getOpponentStrength(3, 27, Rules::final), 512 + 210 + 15 * 13 + 8);
    // Two teams on the same place leave another place empty, so the draw no longer counts as
    // complete.
    teams[3].Pos = teams[4].Pos;
    EXPECT_FALSE(Rules::isEveryPlaceTaken(teams));
}

} // namespace
