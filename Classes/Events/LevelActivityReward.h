#pragma once

#include "Classes/Events/LevelActivityDataManager.h"

// What a level of the season's map gives.
class LevelActivityReward {
public:
    static std::string getPicture(const SeasonLevel& level);
    // "" for a single thing.
    static std::string getAmountText(const SeasonLevel& level);
    // Marks the level and grants its prize in one message, then shows it. False when there is
    // nothing to collect or the server refuses.
    static void collect(const SeasonLevel& level, const std::function<void(bool success)>& done);
};
