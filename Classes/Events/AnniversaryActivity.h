#pragma once

#include "Classes/Economy/ChestRewardData.h"

#include <functional>
#include <vector>

// The anniversary's sign-in: a present for each of its eight days. Days that were missed can be
// made up for with a video. Which days were signed is on the server.
class AnniversaryActivity {
public:
    static constexpr int dayCount = 8, lastDay = dayCount - 1;

    struct Prize {
        enum Kind { coins, diamonds, chest };
        Kind kind;
        int value; // the amount, or the chest
    };

    static bool isOpen();
    // -1 when it is closed
    static int getToday();
    static bool isSigned(int day);
    // The last day's depends on the player's rank.
    static Prize getPrize(int day);

    // `rewards` holds what was in a chest.
    using Signed = std::function<void(bool success, const std::vector<ChestRewardData>& rewards)>;
    static void sign(int day, const Signed& done);
};
