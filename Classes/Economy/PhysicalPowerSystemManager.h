#pragma once

#include <functional>

// The stamina that matches cost.
// NOT_BUILT_YET: stamina; it is full, nothing takes of it, and what asks the server fails.
class PhysicalPowerSystemManager {
public:
    static constexpr int max = 10;

    static PhysicalPowerSystemManager& getInstance()
    {
        static PhysicalPowerSystemManager instance;
        return instance;
    }
    static void destroyInstance() {}

    int getCurrentPhysicalPowerValue() const { return max; }
    void recoverToMaxPowerWhenPlayerUpgrade_network(const std::function<void(bool success)>& done)
    {
        if (done)
            done(false);
    }
    void pauseTimerAndSaveData() {}
    void resumeTimerAndCalculatePhysicalPowerValue() {}
};
