#pragma once

#include "Classes/Events/LevelActivityRules.h"

#include <functional>
#include <string>

// The season's own stamina. A point comes back every hour: how many there are follows from what the
// server keeps and from the clock, so nothing counts down and nothing is kept here.
class LevelPhysicalPowerByQv {
public:
    static constexpr int maximum = season::Stamina::max;
    static constexpr int priceOfAllInDiamonds = 5, pointsForAVideo = 2;

    static int getCount();
    static int getMissing() { return maximum - getCount(); }
    // Spends when negative; joins an open batch. `enough` is false, and nothing was sent, when he
    // has less than that.
    static void addPhysicalPower(int change,
                                 const std::function<void(bool success, bool enough)>& done);
    // So that a point comes back after an hour, whatever the clock was before.
    static void keepTime_network();
    // Whatever is missing, for diamonds that he has.
    static void refill_network(const std::function<void(bool success)>& done);
    // To the next point; "" while it is full.
    static std::string getCountDownTime();

    // So many videos a day.
    static bool canBoughtWithVideo();
    static void recordBuyWithVideoSucceed();
    static void resetBuyPPTimes();
};
