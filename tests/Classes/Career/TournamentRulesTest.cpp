/*
 * Checks the rules of a tournament with 32 entrants: three rounds in groups of four, then knockout
 * rounds down to the final. Brackets are passed and returned by value, so a test plays on by
 * entering the player's result for a round and then settling the bracket up to that round. Chance
 * comes in as a function, which lets a test fix whether the stronger entrant wins. The last part
 * draws whole fields from the game's data and compares the cups by difficulty.
 */
#include "Classes/Career/TournamentRules.h"

#include "Classes/Career/TournamentCareer.h"
#include "tests/Classes/AccountData.h"

#include <algorithm>
#include <set>
#include <span>

using Bracket = TournamentBracket;

namespace {

// A draw below 90 lets the entrant with more rank points win, and from 90 on the weaker one does.
constexpr int noUpset = 0, upset = 90;

// Entrants with different rank points; the player is the weakest.
Bracket drawn()
{
    Bracket bracket;
    for (int i = 0; i < Bracket::entrantCount; ++i) {
        bracket.entrants[i].ID = i;
        // As 7 and 32 share no factor, the remainders are all different: entrant 0 gets 0, entrant
        // 1 gets 70 and entrant 5 gets 30. Equal points would leave open who is the stronger.
        bracket.entrants[i].rankPoints = i * 7 % 32 * 10;
    }
    return bracket;
}

Bracket play(Bracket bracket, int rounds, int setsOfPlayer, const std::function<int()>& draw)
{
    for (int played = 1; played <= rounds; ++played) {
        // Rounds are indexed from 0 here, while settle takes the number of rounds played. The
        // player's sets must be entered before the round is settled, with 2 meaning a win by 2 to
        // 0 and 0 a loss by 0 to 2.
        bracket = withResult(bracket, played - 1, setsOfPlayer, 2 - setsOfPlayer, false);
        bracket = settle(bracket, played, draw);
    }
    return bracket;
}

} // namespace

TEST(TournamentRules, EverybodyOfAGroupMeetsEverybodyOnce)
{
    std::set<std::pair<int, int>> met;
    for (int round = 0; round < Bracket::groupRounds; ++round) {
        std::set<int> playing;
        for (const auto& [first, second] : getPairs(Bracket(), round)) {
            EXPECT_EQ(first / 4, second / 4);
            // Ordered by size, so that a pair meeting again with its sides swapped isn't counted
            // as a new one. Eight groups with six pairs each make 48.
            met.insert(std::minmax(first, second));
            playing.insert({first, second});
        }
        EXPECT_EQ(playing.size(), 32u);
    }
    EXPECT_EQ(met.size(), 48u);
}

TEST(TournamentRules, TheStrongerOneWinsUnlessThereIsAnUpset)
{
    for (const int luck : {noUpset, upset}) {
        const Bracket after = settle(drawn(), 1, [luck] { return luck; });
        for (const auto& [first, second] : getPairs(after, 0)) {
            // No result was entered for the player, so his match says nothing about the draw.
            if (first == Bracket::player)
                continue;
            const PlayerInfo &a = after.entrants[first], &b = after.entrants[second];
            // With luck at 0 both comparisons agree; with 90 the winner is the one with fewer
            // points.
            EXPECT_EQ(a.results[0] > b.results[0], (a.rankPoints > b.rankPoints) == (luck < 90));
        }
    }
}

TEST(TournamentRules, ASettledRoundStaysAsItIs)
{
    int next = 0;
    // The sequence 37, 74, 15 and so on moves with each call, so a settled round that was drawn
    // again would come out differently.
    const auto draw = [&next] { return next = (next + 37) % 96; };
    for (int rounds = 1; rounds <= Bracket::roundCount; ++rounds) {
        const Bracket once = play(drawn(), rounds, 2, draw), again = settle(once, rounds, draw);
        EXPECT_EQ(once.slots, again.slots);
        for (int i = 0; i < Bracket::entrantCount; ++i)
            EXPECT_EQ(once.entrants[i].results, again.entrants[i].results);
    }
}

TEST(TournamentRules, TheFirstTwoOfAGroupGoOnAndMeetOthers)
{
    const Bracket after = play(drawn(), 3, 2, [] { return noUpset; });
    std::set<int> through;
    for (const auto& [first, second] : getPairs(after, 3)) {
        EXPECT_NE(first / 4, second / 4);
        through.insert({first, second});
    }
    std::set<int> expected;
    for (int group = 0; group < 8; ++group) {
        const auto order = rankGroup(after, group, 3);
        expected.insert({order[0], order[1]});
    }
    EXPECT_EQ(through, expected);
    EXPECT_EQ(through.size(), 16u);
}

TEST(TournamentRules, EqualPointsAreOrderedByTheirExchanges)
{
    Bracket bracket;
    const int points[] = {1, 1, 2, 0};
    for (int i = 0; i < 4; ++i)
        bracket.entrants[i].results[0] = points[i];
    // Entrant 2 has the most points and changes places with entrant 0, which leaves 1 ahead of 0
    // although they are equal. A stable sort would give 2, 0, 1, 3.
    EXPECT_EQ(rankGroup(bracket, 0, 1), (std::array{2, 1, 0, 3}));
}

TEST(TournamentRules, ThePlayersResultDecidesHowFarHeComes)
{
    // The placing is the number of entrants still in: 32 for those who fail in the group, 16 after
    // it, then 4, 2 and 1 after rounds five, six and seven.
    const struct {
        const char* name;
        int played, leftSets, placing, prize;
    } cases[] = {
        {"in the first round", 1, 0, 32, 0},
        {"all lost in the group", 3, 0, 32, 0},
        {"all won in the group", 3, 2, 16, 1},
        {"through to the last four", 5, 2, 4, 2},
        {"finalist", 6, 2, 2, 2},
        {"champion", 7, 2, 1, 3},
    };
    for (const auto& [name, played, leftSets, placing, prize] : cases) {
        const Bracket after = play(drawn(), played, leftSets, [] { return noUpset; });
        const int reached = getPlacing(played, isPlayerIn(after, played));
        EXPECT_EQ(reached, placing) << name;
        EXPECT_EQ(getPrize(reached), prize) << name;
    }
    // Who gives up the final after a set of his own hasn't won it.
    Bracket last = play(drawn(), 6, 2, [] { return noUpset; });
    last = settle(withResult(last, 6, 1, 0, true), 7, [] { return noUpset; });
    EXPECT_FALSE(isPlayerIn(last, 7));
    EXPECT_EQ(getPlacing(7, false), 2);
}

TEST(TournamentRules, ACupOfOneSetHasNoSecondOne)
{
    const auto close = [] { return 1; }; // the loser would have won a set
    for (const int setsToWin : {1, 2}) {
        Bracket after = play(drawn(), 3, 2, close);
        // The player gives up the fourth round without a set. His opponent is still credited with
        // the full number of sets, and the player keeps 0 even where other losers have won one.
        after = settle(withResult(after, 3, 0, 0, true, setsToWin), 4, close, setsToWin);
        for (const auto& [first, second] : getPairs(after, 3)) {
            const int a = after.entrants[first].results[3], b = after.entrants[second].results[3];
            const bool isPlayers = first == Bracket::player || second == Bracket::player;
            EXPECT_EQ(std::max(a, b), setsToWin);
            EXPECT_EQ(std::min(a, b), isPlayers ? 0 : setsToWin - 1);
        }
    }
}

struct TournamentDraw : AccountData {};

TEST_F(TournamentDraw, EverybodyHasANameOfHisOwnAndTheStrongerOneMorePoints)
{
    for (int difficulty = 0; difficulty < 6; ++difficulty) {
        const Bracket bracket = drawTournament(difficulty, {});
        std::set<std::string> names;
        // The first entrant is the player, who isn't drawn, so 31 names remain.
        for (const PlayerInfo& one : std::span(bracket.entrants).subspan(1)) {
            EXPECT_FALSE(one.name.empty());
            names.insert(one.name);
            // Whoever has more points must also have the higher ID, which means the field is
            // sorted by strength.
            for (const PlayerInfo& other : std::span(bracket.entrants).subspan(1))
                EXPECT_TRUE(one.rankPoints <= other.rankPoints || one.ID > other.ID);
        }
        EXPECT_EQ(names.size(), 31u) << difficulty;
    }
}

TEST_F(TournamentDraw, AHarderCupLeavesMoreCoins)
{
    Global::In().initPlayerData();
    int before = 0;
    for (int difficulty = 0; difficulty < 6; ++difficulty) {
        const int left = TournamentCareer::getMostCoins(difficulty) -
                         TournamentCareer::tournamentCostCoin[std::size_t(difficulty)];
        // Starting from 0, this also demands that the easiest cup can bring in more than it costs.
        EXPECT_GT(left, before);
        before = left;
    }
}

TEST(TournamentRules, SomebodyWhoFailsOftenMeetsAnEasierFieldOnce)
{
    const struct {
        // The field gets easier at exactly three failures: 5 and 4 become 3, and 3 becomes 2.
        // Difficulty 2 stays as it is, and so does the field after two or four failures.
        int difficulty, failures, field;
    } cases[] = {{5, 3, 3}, {4, 3, 3}, {3, 3, 2}, {2, 3, 2}, {5, 2, 5}, {5, 4, 5}};
    for (const auto& [difficulty, failures, field] : cases)
        EXPECT_EQ(getFieldOf(difficulty, failures), field) << difficulty << " " << failures;
}
