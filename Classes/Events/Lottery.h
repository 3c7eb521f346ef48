#pragma once

#include "Classes/Economy/ChestRewardData.h"

#include <functional>
#include <string>
#include <vector>

// The lucky wheel of Christmas: one free spin a day, others for diamonds. Nothing of it is kept
// here, so it is always what the server says.
class Lottery {
public:
    static Lottery& In();

    // In its days, for players who are far enough.
    bool isActivityOn() const;
    bool isFree() const;
    bool isWon(int slot) const;
    std::string getLeftTimeString() const;

    struct Prize {
        int slot = 0;
        bool wasOwned = false;                // an item that he had already
        std::vector<ChestRewardData> rewards; // of a chest
    };
    // One spin. The prize is the player's when `done` hears of success.
    void getReward(const std::function<void(bool success, const Prize& prize)>& done);
    // Once the wheel stands still: in Scenes/Events/LotteryPrize.cpp.
    static void disPlayReward(const Prize& prize);
};
