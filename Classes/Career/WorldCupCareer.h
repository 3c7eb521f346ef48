#pragma once

#include "Classes/Career/WorldCupRules.h"
#include "Classes/Economy/ChestRewardData.h"

#include <functional>
#include <optional>
#include <vector>

// The player's world cup, without a screen. The server knows where he stands; nothing is kept here.
// Each operation that changes something is one message, taken whole or not at all: after
// `done(false)` all is as before and the player may try again. `done` may run inside the call.
class WorldCupCareer {
public:
    using Done = std::function<void(bool success)>;
    using Rewards = std::vector<ChestRewardData>;
    enum class Stage { regions, levels, round, cupOver };
    enum class Entry { open, locked, prizeWaits, noneLeft, tooPoor };
    enum class Level { locked, current, completed };

    // Comes first, and again after each match. Loads the teams, settles what the last match left
    // open and draws opponents. The progress says isFirstTime until it succeeded once.
    static void open(const Done& done);
    static WorldCupProgress getProgress();
    static Stage getStage();

    // Regions
    static Entry getEntry(int region);
    // Pays the fee and begins the region's first cup. The team is a place in getNations().
    static void enterRegion(int region, int team, const Done& done);
    // The national teams in the order in which they are shown.
    static std::vector<WorldCupTeamUnlock> getNations();
    // Has it won in all regions? Then its outfit is the player's.
    static bool isComplete(const WorldCupTeamUnlock& nation);

    // Cups: levels count through all regions, see WorldCupRules.
    static Level getLevelState(int level);

    // Whom the player meets next, as numbers of computer opponents. Nobody where no cup is played.
    struct Opponent {
        int strength, looks;
    };
    static std::optional<Opponent> getNextOpponent();
    // The next match: `begin` pays for it and opens it, in the same message that notes it. False
    // when none begins, because of the stamina or the server; nothing is lost then.
    using Begin = std::function<void(const Done& begun)>;
    static void play(const Begin& begin, const Done& started);

    // For the match's end: part of its message.
    static void countMatch(bool won, bool quit);

    // Points, the player's first among equals; and his place in that table, which his prize
    // follows.
    static WorldCupRules::Teams getTable();
    static int getPlace();
    static int getPoints();

    // A finished cup's reward: a chest for the champion, coins for the others, and nothing for who
    // gave up his last match.
    struct CupReward {
        int chest = -1, coins = 0;
    };
    static CupReward getCupReward();
    // `rewards` is what the chest held, empty for coins.
    static void
    collectCup(const std::function<void(bool success, const Rewards& rewards)>& collected);

    // A finished region's prize. It waits until it is taken; no region can be entered before.
    struct RegionPrize {
        int place = WorldCupRules::teamCount, coins = 0, pieces = 0;
    };
    static RegionPrize getRegionPrize();
    static void collectRegion(const Done& done);
    // He has seen that the region is complete.
    static void endCongratulation(const Done& done);
};
