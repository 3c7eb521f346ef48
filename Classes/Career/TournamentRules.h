#pragma once

#include "Classes/Core/TournamentBracket.h"

#include <functional>
#include <utility>
#include <vector>

// The rules of the tournament, on values: who meets whom, how the computer opponents fare among
// themselves, who goes on, and what a placing is worth. Rounds count from 0: in the first three
// everybody of a group meets everybody, the last four knock out.

// The player and 31 opponents of that cup. They show points of its rank levels, whoever they are.
// Uses the random numbers of the device.
TournamentBracket drawTournament(int difficulty, const PlayerInfo& player);
// Who failed three times in a row at a hard one meets weaker opponents once.
int getFieldOf(int difficulty, int failures);

// A knock-out round's pairs stand from one slot to the next round's first; the winner of a pair
// goes on to another slot.
int getFirstSlot(int round);
int getRoundOfSlot(int slot);
int getNextSlot(int slot);

// Who of the groups comes to a slot of the first knock-out round: place 0 is the group's best.
struct Seed {
    int group, place;
};
Seed getSeed(int slot);

// Who meets whom in a round, in order; as far as it is known.
std::vector<std::pair<int, int>> getPairs(const TournamentBracket& bracket, int round);
// Whom an entrant meets in a round; TournamentBracket::nobody when he doesn't play.
int getOpponent(const TournamentBracket& bracket, int round, int entrant);

// What the player's own match changes. Some cups are won set by set, others in the first.
TournamentBracket withResult(TournamentBracket bracket, int round, int leftSets, int rightSets,
                             bool quit, int setsToWin = 2);
// `draw` gives 0 to 95. Plays what the computer opponents still have to play of the last of so many
// rounds, and sends the winners on. Asked again, it changes nothing.
TournamentBracket settle(TournamentBracket bracket, int played, const std::function<int()>& draw,
                         int setsToWin = 2);

// Of the group, after so many rounds
int getPoints(const PlayerInfo& entrant, int played);
// The four of a group, the best first
std::array<int, 4> rankGroup(const TournamentBracket& bracket, int group, int played);

// After a settled round; after the last one, whether the player is the champion.
bool isPlayerIn(const TournamentBracket& bracket, int played);
// The rounds that are left, without the player: he loses what he doesn't play.
TournamentBracket playOut(TournamentBracket bracket, int played, const std::function<int()>& draw,
                          int setsToWin = 2);
// TournamentBracket::nobody before the final was played.
int getChampion(const TournamentBracket& bracket);
// 1 for the champion, 2 for the finalist, then 4, 8, 16 and 32.
int getPlacing(int played, bool isIn);
// For CaculateTools::caculateTournamentChest; 0: there is no chest.
int getPrize(int placing);
