#pragma once

#include <functional>

// The stamina that matches cost.
// NOT_BUILT_YET: stamina; it is full, and matches cost none of it.
class PhysicalPowerSystemManager {
public:
    static constexpr int max = 10;

    static PhysicalPowerSystemManager& getInstance()
    {
        static PhysicalPowerSystemManager instance;
        return instance;
    }
    static void destroyInstance() {}

    void initPhysicalPowerSystem_network(const std::function<void(bool success)>& done)
    {
        if (done)
            done(true);
    }
    int getCurrentPhysicalPowerValue() const { return max; }
    // The kinds of the cost and of the offer that shows when there is too little.
    void consumePowerValueBy_network(int /*amount*/, int /*cost*/, int /*offer*/, bool /*spinner*/,
                                     const std::function<void(bool success, bool enough)>& done)
    {
        if (done)
            done(true, true);
    }
    void recoverToMaxPowerWhenPlayerUpgrade_network(const std::function<void(bool success)>& done)
    {
        if (done)
            done(false);
    }
    void pauseTimerAndSaveData() {}
    void resumeTimerAndCalculatePhysicalPowerValue() {}
};
