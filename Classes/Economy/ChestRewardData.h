#pragma once

#include <string>

// One reward as shown.
struct ChestRewardData {
    std::string imageName;
    int count = 0;
    // Of an item that the player has already, he gets upgrade blocks instead.
    bool turnedToBlocks = false;
    std::string blocksImageName{};
    int blocksCount = 0;
    // Of an item: what it is called, and how rare it is, from 1.
    std::string itemName{};
    int quality = 0;
};
