#pragma once

#include "Classes/DataStore/WorldCupTables.h"

#include <functional>
#include <vector>

// The world cup's rules, on plain values.
//
// A region is a row of cups, each at a level of its own. A cup is a knock-out of 16 teams. Every
// finish brings points; the points of a region's cups decide what the region pays and opens.

// Where the player stands, as the server keeps it.
struct WorldCupProgress {
    static constexpr int none = -1;

    int region = none; // being played
    int level = 0;     // the cup to play; past the region's last once that is over
    int round = 0;     // the match to play in it
    int finish = 0;    // how far the player came in this cup
    // The round of a match that began and was not won: it counts as lost until a win clears it.
    int openMatch = none;
    // That match hasn't been played to its end, which a player who leaves it never does.
    bool givenUp = false;
    bool pointsWait = false;  // for a match that ended
    bool rewardWaits = false; // for the cup that ended
    bool drawn = false;       // the other teams have their places

    int regionsOpen = 0;  // this region and those before it can be entered
    int completed = none; // the region whose prize waits
    bool congratulate = false;
    int team = 13;   // the nation that the player plays for, as its place in the list
    int entries = 0; // left today
    bool isFirstTime = true;

    bool operator==(const WorldCupProgress&) const = default;
};

class WorldCupRules {
public:
    using Teams = std::vector<WorldCupCountryTeam>;
    enum Round { lastSixteen, quarterFinal, semiFinal, thirdPlaceMatch, final };
    enum Finish { outInFirst, outInQuarterFinal, fourth, third, runnerUp, champion };

    static constexpr int regionCount = 4, teamCount = 16;
    // Both the row and the place of the player's team
    static constexpr int player = 15;

    // Levels count through all regions.
    static int getFirstLevel(int region);
    static int getCupCount(int region);
    static int getEndLevel(int region) { return getFirstLevel(region) + getCupCount(region); }

    // A match won: the next round, or the cup's end.
    static void countWin(WorldCupProgress& progress);
    // Settles what the last match left open: a lost one, its points and those of the other teams.
    // Whatever was stored, something to play or to collect is left.
    static void settle(WorldCupProgress& progress, Teams& teams,
                       const std::vector<WorldCupCountryData>& cups);
    // After its reward: the next cup, or the region's end.
    static void endCup(WorldCupProgress& progress, const Teams& teams);
    static void enter(WorldCupProgress& progress, int region, int team);

    // New teams in new places. They keep their rows' points.
    static void draw(Teams& teams, int level, const std::function<int(int below)>& random);
    static bool isEveryPlaceTaken(const Teams& teams);
    // The place in the cup of whom the player meets.
    static int getOpponentPlace(int round);
    static int getOpponentStrength(int region, int level, int round);

    // By points, the player first among equals.
    static Teams getTable(Teams teams);
    // The player's place in it
    static int getPlace(const Teams& teams);
    // One that opens the next region.
    static bool isGoodPlace(int place) { return place <= 3; }
};
