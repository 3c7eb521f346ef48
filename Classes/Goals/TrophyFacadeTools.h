#pragma once

#include <functional>
#include <string>

struct UserTrophy;

// Counts what the player did towards his trophies. Whoever does something that counts calls this,
// in one batch with it where it went to the server: both happen, or neither. Nothing counts below
// the level at which trophies open, nor once a trophy is complete.
class TrophyFacadeTools {
public:
    using Done = std::function<void(bool success)>;

    // What each trophy counts.
    enum EN_TROPHY_TYPE {
        days = 1,
        tasks,
        openedChests,
        spentCoins,
        spentDiamonds,
        matches,
        wins,
        skillUses,
        smashes,
        winsInARow,
        teamOutfits,
        strokes,
        way,
        versusMatches,
        versusCoins,
        itemUpgrades,
        skillUpgrades,
        playerLevel,
        rank,
        skins,
        rackets,
        shirts,
        pants,
        shoes,
        socks,
        heads
    };

    static bool isTrophySystemOpen();
    static void deltaAddCount_network(int type, int delta, const Done& done);
    // For what isn't added up. When it was higher already nothing is sent, and `done` never runs.
    static void setCountWithMaxValue(int type, int value, const Done& done);

    // The player takes the reward of the next stage. False when he hasn't reached it.
    static void deltaAddStage_network(int type, const Done& done);

    // Once an account: the items, level and rank that a player had before trophies opened for him.
    // A failure doesn't keep him from playing: `done` gets true.
    static void oldPlayerUploadOnce(const Done& done);

private:
    static void deltaAdd_network(const std::string& event, const UserTrophy& trophy, int count,
                                 int stage, const Done& done);
};
