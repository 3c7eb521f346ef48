#pragma once

#include <string>

// One reward as shown.
struct ChestRewardData {
    std::string icon; // a picture's name
    int count = 0;
    // Of an item that the player has already, he gets upgrade blocks instead.
    bool isDuplicate = false;
    std::string secondIcon;
    int blocks = 0;
};
