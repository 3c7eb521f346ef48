#include "Classes/Career/WorldCupRules.h"

#include <algorithm>
#include <numeric>
#include <utility>

namespace {

using Rules = WorldCupRules;
using Points = int WorldCupCountryData::*;

struct Region {
    int firstLevel, cups;
    int opponents; // where its rows of strengths begin
    int teams;     // where its rows of names and looks begin
};
constexpr Region regions[Rules::regionCount] = {
    {0, 4, 0, 512}, {4, 5, 60, 527}, {9, 5, 135, 542}, {14, 14, 210, 557}};
constexpr int firstOpponent = 512, opponentsOfACup = 15;
// From there on the level counts in a region's own rows.
constexpr int worldRegion = 3;

// A place in the cup gets what reaching a round is worth.
void give(Rules::Teams& teams, int points, std::initializer_list<int> places)
{
    for (const int place : places)
        for (WorldCupCountryTeam& team : teams)
            if (team.Pos == place)
                team.integral += points;
}

// The other teams' matches. At each place of the cup that the player doesn't pass, the stronger
// team wins; who comes from place 8 is the strongest.
void giveForLoss(int round, const WorldCupCountryData& cup, Rules::Teams& teams)
{
    if (round == Rules::lastSixteen)
        give(teams, cup.Top8, {0, 2, 4, 6, 8, 10, 12});
    if (round <= Rules::quarterFinal)
        give(teams, cup.Top4, {Rules::getOpponentPlace(round), 4, 8, 12});
    if (round != Rules::final) {
        give(teams, cup.Top2, {4, 8});
        give(teams, cup.Top3, {12});
    }
    give(teams, cup.Top1, {8});
}

void giveForWin(int finish, const WorldCupCountryData& cup, Rules::Teams& teams)
{
    switch (finish) {
    case Rules::outInQuarterFinal: // or better: he has won the first match
        give(teams, cup.Top8, {2, 4, 6, 8, 10, 12, Rules::player});
        break;
    case Rules::fourth:
        give(teams, cup.Top4, {4, 8, 12, Rules::player});
        break;
    case Rules::third:
        give(teams, cup.Top3, {Rules::player});
        give(teams, cup.Top2, {4, 8});
        give(teams, cup.Top1, {8});
        break;
    case Rules::runnerUp:
        give(teams, cup.Top3, {4});
        give(teams, cup.Top2, {8, Rules::player});
        break;
    case Rules::champion:
        give(teams, cup.Top1, {Rules::player});
        break;
    }
}

void endCupAs(WorldCupProgress& progress, int finish)
{
    progress.finish = finish;
    progress.round = Rules::lastSixteen;
    progress.rewardWaits = true;
    ++progress.level;
}

void countLoss(WorldCupProgress& progress)
{
    switch (progress.round) {
    case Rules::semiFinal:
        progress.round = Rules::thirdPlaceMatch;
        progress.finish = Rules::third;
        break;
    case Rules::thirdPlaceMatch:
        endCupAs(progress, Rules::fourth);
        break;
    default:
        endCupAs(progress, progress.finish);
    }
}

} // namespace

int WorldCupRules::getFirstLevel(int region)
{
    return regions[region].firstLevel;
}

int WorldCupRules::getCupCount(int region)
{
    return regions[region].cups;
}

void WorldCupRules::countWin(WorldCupProgress& progress)
{
    progress.openMatch = WorldCupProgress::none;
    progress.pointsWait = true;
    switch (progress.round) {
    case semiFinal:
        progress.round = final;
        progress.finish = runnerUp;
        break;
    case thirdPlaceMatch:
        endCupAs(progress, third);
        break;
    case final:
        endCupAs(progress, champion);
        break;
    default:
        ++progress.round;
        ++progress.finish;
    }
}

void WorldCupRules::settle(WorldCupProgress& progress, Teams& teams,
                           const std::vector<WorldCupCountryData>& cups)
{
    const int lost = std::exchange(progress.openMatch, WorldCupProgress::none);
    const bool won = std::exchange(progress.pointsWait, false) && lost == WorldCupProgress::none;
    if (progress.region < 0 || progress.region >= regionCount) {
        progress.region = WorldCupProgress::none;
        progress.rewardWaits = false;
        return;
    }
    progress.round = std::clamp(progress.round, int(lastSixteen), int(final));
    progress.finish = std::clamp(progress.finish, int(outInFirst), int(champion));
    // A won cup has moved on to the next already.
    const int level = progress.level - progress.rewardWaits;
    if (level >= 0 && level < int(cups.size())) {
        const WorldCupCountryData& cup = cups[std::size_t(level)];
        if (won)
            giveForWin(progress.finish, cup, teams);
        else if (lost != WorldCupProgress::none && lost != semiFinal && !progress.rewardWaits)
            giveForLoss(lost, cup, teams);
    }
    if (lost != WorldCupProgress::none && !progress.rewardWaits) {
        countLoss(progress);
        if (lost < semiFinal)
            progress.drawn = false;
    }

    const int end = getEndLevel(progress.region);
    progress.level = std::clamp(progress.level, getFirstLevel(progress.region), end);
    if (progress.level == end)
        progress.rewardWaits = true;
}

void WorldCupRules::endCup(WorldCupProgress& progress, const Teams& teams)
{
    progress.rewardWaits = false;
    progress.givenUp = false;
    progress.finish = outInFirst;
    if (progress.level < getEndLevel(progress.region))
        return;
    progress.completed = std::exchange(progress.region, WorldCupProgress::none);
    progress.congratulate = true;
    progress.drawn = false;
    if (!isGoodPlace(getPlace(teams)))
        return;
    progress.level = 0;
    progress.regionsOpen =
        std::max(progress.regionsOpen, std::min(progress.completed + 1, regionCount - 1));
}

void WorldCupRules::enter(WorldCupProgress& progress, int region, int team)
{
    progress.region = region;
    progress.level = getFirstLevel(region);
    progress.round = lastSixteen;
    progress.finish = outInFirst;
    progress.drawn = false;
    progress.team = team;
    --progress.entries;
}

void WorldCupRules::draw(Teams& teams, int level, const std::function<int(int)>& random)
{
    const auto region = std::find_if(std::rbegin(regions), std::rend(regions),
                                     [&](const Region& r) { return level >= r.firstLevel; });
    int places[player];
    std::iota(std::begin(places), std::end(places), 0);
    for (int left = player; left > 1; --left)
        std::swap(places[left - 1], places[random(left)]);
    for (WorldCupCountryTeam& team : teams) {
        if (team.ID == player) {
            team.Pos = player;
            continue;
        }
        team.AiID = region->teams + team.ID;
        team.Pos = places[team.ID];
    }
}

bool WorldCupRules::isEveryPlaceTaken(const Teams& teams)
{
    unsigned taken = 0;
    for (const WorldCupCountryTeam& team : teams)
        taken |= 1u << team.Pos;
    return taken == (1u << teamCount) - 1;
}

int WorldCupRules::getOpponentPlace(int round)
{
    constexpr int places[] = {0, 2, 4, 12, 8};
    return places[std::clamp(round, int(lastSixteen), int(final))];
}

int WorldCupRules::getOpponentStrength(int region, int level, int round)
{
    const int row = region == worldRegion ? level - getFirstLevel(region) : level;
    return firstOpponent + regions[region].opponents + opponentsOfACup * row +
           getOpponentPlace(round);
}

int WorldCupRules::getPlace(const Teams& teams)
{
    const auto own = std::ranges::find(teams, player, &WorldCupCountryTeam::Pos);
    if (own == teams.end())
        return teamCount;
    return int(std::ranges::count_if(
               teams,
               [&](const WorldCupCountryTeam& team) { return team.integral > own->integral; })) +
           1;
}

WorldCupRules::Teams WorldCupRules::getTable(Teams teams)
{
    std::ranges::stable_sort(teams, [](const auto& a, const auto& b) {
        return std::pair(a.integral, a.Pos == player) > std::pair(b.integral, b.Pos == player);
    });
    return teams;
}
