#pragma once

#include <functional>
#include <string>

// The season's own stamina. A point comes back every hour: how many there are is a function of the
// clock, and nothing counts down.
// NOT_BUILT_YET: that stamina; there is none, and none can be bought.
class LevelPhysicalPowerByQv {
public:
    static constexpr int maximum = 5;

    static LevelPhysicalPowerByQv& getInstance()
    {
        static LevelPhysicalPowerByQv instance;
        return instance;
    }
    static void destroyInstance() {}

    int getCount() const { return 0; }
    // Spends when negative. `enough` is false, and nothing was sent, when he has less than that.
    void addPhysicalPower(int, const std::function<void(bool success, bool enough)>& done)
    {
        if (done)
            done(false, false);
    }
    // To the next point; "" while it is full.
    std::string getCountDownTime() const { return ""; }
    void resetBuyPPTimes() {}
};
