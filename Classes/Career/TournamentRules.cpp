/*
 * Plays a tournament on plain values: the functions that change a bracket work on their own copy
 * and give it back. drawTournament fills the entrants; after a match withResult notes the player's
 * result, then settle plays the round's other pairs and fills the slots from which getPairs reads
 * the next round. The order matters, since settle leaves the player's pair alone and would judge
 * it by 0 to 0. An entrant's results hold points in group rounds and sets in knock-out rounds.
 */
#include "Classes/Career/TournamentRules.h"

#include "Classes/Career/CaculateTools.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "engine/base/Random.h"

#include <algorithm>
#include <span>

using Bracket = TournamentBracket;

namespace {

constexpr int groupSize = 4, groupCount = Bracket::entrantCount / groupSize;
constexpr int difficulties = 6;
// Draws above it turn a computer opponent's match round.
constexpr int lastWithoutUpset = 89;

// Where a knock-out round's pairs stand, the end of the last one behind them.
constexpr int stages[] = {Bracket::last16, Bracket::last8, Bracket::last4, Bracket::finalPair,
                          Bracket::slotCount};

// Each cup has opponents of its own, so that it stays as hard as it is however the ranks change.
// Their numbers rise with their strength, a few for each place among the entrants.
constexpr int firstOpponent = 1001, numbersOfACup = 100, forEachPlace = 3;

// The stronger one has more points: the last rounds are the hardest, and no result surprises.
void chooseOpponents(Bracket& bracket, int cup)
{
    std::vector<PlayerInfo*> byPoints;
    for (PlayerInfo& opponent : std::span(bracket.entrants).subspan(1))
        byPoints.push_back(&opponent);
    std::ranges::stable_sort(byPoints, {}, &PlayerInfo::rankPoints);
    // Each opponent has three numbers to himself, so nobody is drawn twice, and 31 times 3 is 93,
    // within the 100 of a cup. In cup 2 the weakest gets 1201 to 1203, the strongest 1291 to 1293.
    int ID = firstOpponent + cup * numbersOfACup;
    for (PlayerInfo* opponent : byPoints) {
        opponent->ID = ID + int(engine::lrand48() % forEachPlace);
        const auto row = GameDataBaseManager::getInstance().getQuery(
            "select nickNameCn, isMale from AIDress where ID = " + std::to_string(opponent->ID));
        opponent->name = row.getStringField(0);
        opponent->isMale = row.getIntField(1) != 0;
        ID += forEachPlace;
    }
}

// Takes two draws, one for an upset and one for how close it was. With draws from 0 to 95, 6 of 96
// values turn the result round. At equal points neither comparison holds, so the second one wins.
// The winner's result is above 0, by which settle knows that the match was played.
void playByComputer(PlayerInfo& first, PlayerInfo& second, int round, int setsToWin,
                    const std::function<int()>& draw)
{
    const bool upset = draw() > lastWithoutUpset;
    const int luck = draw() % 2;
    const bool firstWins =
        upset ? first.rankPoints < second.rankPoints : first.rankPoints > second.rankPoints;
    int& won = (firstWins ? first : second).results[std::size_t(round)];
    int& lost = (firstWins ? second : first).results[std::size_t(round)];
    // A close match is worth a point less in the group, and a set more to the loser later.
    won = round < Bracket::groupRounds ? luck + 1 : setsToWin;
    lost = round < Bracket::groupRounds ? 0 : std::min(luck, setsToWin - 1);
}

void seed(Bracket& bracket)
{
    for (int slot = Bracket::last16; slot < Bracket::last8; ++slot) {
        const Seed seed = getSeed(slot);
        bracket.slots[std::size_t(slot)] =
            rankGroup(bracket, seed.group, Bracket::groupRounds)[std::size_t(seed.place)];
    }
}

} // namespace

// The best meets the second of the group beside his. Two of a group can only meet again in the
// final.
Seed getSeed(int slot)
{
    // Slot 0 of the round gets the best of group 0 and slot 1 the second of group 1. In the other
    // half, slot 8 gets the best of group 1 and slot 9 the second of group 0.
    const int at = slot - Bracket::last16, place = at % 2;
    const int half = at / groupCount;
    return {at % groupCount / 2 * 2 + (place == half ? 0 : 1), place};
}

// Takes rounds 3 to 7; 7 gives slotCount, so that the final's pair has an end too.
int getFirstSlot(int round)
{
    return stages[round - Bracket::groupRounds];
}

int getRoundOfSlot(int slot)
{
    int round = Bracket::groupRounds;
    while (slot >= getFirstSlot(round + 1))
        ++round;
    return round;
}

// Both slots of a pair lead to the same one: places 4 and 5 of a round go to place 2 of the next.
// From the final it gives slotCount, which is no slot.
int getNextSlot(int slot)
{
    const int round = getRoundOfSlot(slot);
    return getFirstSlot(round + 1) + (slot - getFirstSlot(round)) / 2;
}

int getFieldOf(int difficulty, int failures)
{
    // Exactly three failures count, so a fourth brings the usual field back. 5 and 4 become 3, and
    // 3 becomes 2.
    if (failures != 3 || difficulty < 3)
        return difficulty;
    return difficulty == 5 ? 3 : difficulty - 1;
}

Bracket drawTournament(int difficulty, const PlayerInfo& player)
{
    constexpr int own = groupSize - 1;
    const auto row = std::size_t(std::clamp(difficulty, 0, difficulties - 1));
    // Four levels for each difficulty come first, for the other groups, then three for each, for
    // the player's. Difficulty 2 reads four from index 8 and three from index 30.
    const int* const others = &JsonConfig::m_tournamentConfig[row * groupSize];
    const int* const players =
        &JsonConfig::m_tournamentConfig[difficulties * groupSize + row * own];

    Bracket bracket;
    const int now = Global::getTimeNowSecondsSince1970_COMMON();
    for (int group = 0; group < groupCount; ++group) {
        std::vector<int> levels = group == 0 ? std::vector<int>(players, players + own)
                                             : std::vector<int>(others, others + groupSize);
        getRandomArray(levels, now + group * 4321);
        const int first = group == 0 ? 1 : 0;
        for (int i = first; i < groupSize; ++i)
            bracket.entrants[std::size_t(group * groupSize + i)].rankPoints =
                CaculateTools::getRankBetweenLvl(levels[std::size_t(i - first)]);
    }
    chooseOpponents(bracket, int(row));
    bracket.entrants[Bracket::player] = player;
    return bracket;
}

std::vector<std::pair<int, int>> getPairs(const Bracket& bracket, int round)
{
    std::vector<std::pair<int, int>> pairs;
    if (round < 0 || round >= Bracket::roundCount)
        return pairs;
    if (round < Bracket::groupRounds) {
        // A row names two pairs by their places in the group. In round 1 the group that starts at
        // entrant 20 gives 20 against 22 and 21 against 23.
        constexpr int partners[][groupSize] = {{0, 1, 2, 3}, {0, 2, 1, 3}, {0, 3, 1, 2}};
        const int* const order = partners[round];
        for (int first = 0; first < Bracket::entrantCount; first += groupSize) {
            pairs.emplace_back(first + order[0], first + order[1]);
            pairs.emplace_back(first + order[2], first + order[3]);
        }
        return pairs;
    }
    for (int slot = getFirstSlot(round); slot < getFirstSlot(round + 1); slot += 2)
        if (const int* const pair = &bracket.slots[std::size_t(slot)];
            pair[0] != Bracket::nobody && pair[1] != Bracket::nobody)
            pairs.emplace_back(pair[0], pair[1]);
    return pairs;
}

int getOpponent(const Bracket& bracket, int round, int entrant)
{
    for (const auto& [first, second] : getPairs(bracket, round))
        if (first == entrant || second == entrant)
            return first == entrant ? second : first;
    return Bracket::nobody;
}

Bracket withResult(Bracket bracket, int round, int leftSets, int rightSets, bool quit,
                   int setsToWin)
{
    // A player who is out has no opponent and the bracket stays as it is; playOut relies on this.
    const int opponent = getOpponent(bracket, round, Bracket::player);
    if (opponent == Bracket::nobody)
        return bracket;
    int& own = bracket.entrants[Bracket::player].results[std::size_t(round)];
    int& other = bracket.entrants[std::size_t(opponent)].results[std::size_t(round)];
    const bool won = leftSets > rightSets && !quit;
    if (round < Bracket::groupRounds) {
        // Winning 2 to 0 is worth two points, 2 to 1 only one. Quitting loses even a match he
        // leads, but a set he took still costs the other a point.
        own = won ? 2 - rightSets : 0;
        other = won ? 0 : 2 - std::min(leftSets, 1);
    } else {
        own = quit ? 0 : leftSets;
        other = quit ? setsToWin : rightSets;
    }
    return bracket;
}

Bracket settle(Bracket bracket, int played, const std::function<int()>& draw, int setsToWin)
{
    const int round = played - 1;
    const auto resultOf = [&](int entrant) {
        return bracket.entrants[std::size_t(entrant)].results[std::size_t(round)];
    };
    // 0 means that no winners are placed here: the groups fill their slots through `seed`, and
    // nothing follows the final.
    int next =
        played > Bracket::groupRounds && played < Bracket::roundCount ? getFirstSlot(played) : 0;
    for (const auto& [first, second] : getPairs(bracket, round)) {
        // Two zeros mean not yet played, so a second call draws nothing for this pair.
        if (first != Bracket::player && second != Bracket::player && resultOf(first) == 0 &&
            resultOf(second) == 0)
            playByComputer(bracket.entrants[std::size_t(first)],
                           bracket.entrants[std::size_t(second)], round, setsToWin, draw);
        if (next)
            bracket.slots[std::size_t(next++)] =
                resultOf(first) >= resultOf(second) ? first : second;
    }
    if (played == Bracket::groupRounds)
        seed(bracket);
    return bracket;
}

int getPoints(const PlayerInfo& entrant, int played)
{
    int points = 0;
    for (int round = 0; round < std::min(played, Bracket::groupRounds); ++round)
        points += entrant.results[std::size_t(round)];
    return points;
}

// Equal ones needn't keep their order. If group 0 has 2, 2, 3 and 0 points, the third changes
// places with the first, and the order becomes 2, 1, 0, 3, with entrant 1 ahead of entrant 0.
std::array<int, 4> rankGroup(const Bracket& bracket, int group, int played)
{
    std::array<int, groupSize> order{};
    for (int i = 0; i < groupSize; ++i)
        order[std::size_t(i)] = group * groupSize + i;
    const auto points = [&](int entrant) {
        return getPoints(bracket.entrants[std::size_t(entrant)], played);
    };
    // Who goes on between equals follows from these very exchanges: running tournaments were seeded
    // by them.
    for (auto place = order.begin(); place != order.end(); ++place)
        for (auto other = place + 1; other != order.end(); ++other)
            if (points(*place) < points(*other))
                std::swap(*place, *other);
    return order;
}

bool isPlayerIn(const Bracket& bracket, int played)
{
    if (played < Bracket::groupRounds)
        return true;
    // The next round's slots must be filled, so settle has to come first.
    if (played < Bracket::roundCount)
        return getOpponent(bracket, played, Bracket::player) != Bracket::nobody;
    return getChampion(bracket) == Bracket::player;
}

Bracket playOut(Bracket bracket, int played, const std::function<int()>& draw, int setsToWin)
{
    // Each round is noted as quit before it is settled, because settle doesn't play the player's
    // pair.
    for (int round = played; round < Bracket::roundCount; ++round)
        bracket = settle(withResult(std::move(bracket), round, 0, 0, true, setsToWin), round + 1,
                         draw, setsToWin);
    return bracket;
}

int getChampion(const Bracket& bracket)
{
    for (const auto& [first, second] : getPairs(bracket, Bracket::roundCount - 1)) {
        const int one = bracket.entrants[std::size_t(first)].results.back();
        const int other = bracket.entrants[std::size_t(second)].results.back();
        if (one != other)
            return one > other ? first : second;
    }
    return Bracket::nobody;
}

int getPlacing(int played, bool isIn)
{
    // How many are left after so many rounds
    constexpr int left[] = {32, 32, 32, 16, 8, 4, 2, 1};
    // Who is out fell in the last round played, so he counts from the one before: after 5 rounds
    // the placing is 4 if he is in and 8 if not.
    return left[std::clamp(isIn ? played : played - 1, 0, Bracket::roundCount)];
}

int getPrize(int placing)
{
    return placing >= 32 ? 0 : placing >= 8 ? 1 : placing >= 2 ? 2 : 3;
}
