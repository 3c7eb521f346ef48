#pragma once

#include <limits>
#include <vector>

// What a match brought the player, as its summary shows it.
struct MatchRewards {
    static constexpr int noRank = std::numeric_limits<int>::min();

    int coins = 0;
    // Change of the rank points; noRank in modes without them.
    int rank = noRank;
    int experience = 0, skillPoints = 0;
    // The level before, all experience counted from there, and what each level on the way asks for.
    int level = 1, experienceTotal = 0;
    std::vector<int> levels;
    // Chests are numbers, -1 for none. One for a video takes the place of the one that was won.
    int chest = -1, videoChest = -1;
    bool chestFits = false, videoOffered = false;
    // Ranked ones so far, with this; wins as if it were one.
    int matches = 0, wins = 0;
};

struct ChestOffer {
    int chest = -1, videoChest = -1;
    bool fits = false, videoOffered = false;
};

// Which chests a ranked match offers, for the one that was won. `wins` counts this one.
struct ChestQuestion {
    int chest = -1;
    int wins = 0;
    bool isFirstToday = false;
    // A video shows at all but each such win.
    int every = 1;
    bool hasRewardVideo = false, hasMainVideo = false;
    bool slotsFull = false;
};
ChestOffer offerChests(const ChestQuestion& asked);
