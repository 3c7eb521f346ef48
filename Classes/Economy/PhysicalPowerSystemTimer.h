#pragma once

#include <cstdint>
#include <functional>

// Looks once a minute whether stamina has come back. When the running period began is kept by the
// server.
class PhysicalPowerSystemTimer {
public:
    explicit PhysicalPowerSystemTimer(std::function<void()> periodEnded)
        : periodEnded(std::move(periodEnded))
    {
    }
    ~PhysicalPowerSystemTimer() { pauseScheduler(); }
    PhysicalPowerSystemTimer(const PhysicalPowerSystemTimer&) = delete;
    PhysicalPowerSystemTimer& operator=(const PhysicalPowerSystemTimer&) = delete;

    void startOrResumeScheduler();
    void pauseScheduler();

    // stamina::noPeriod when there is none.
    static std::int64_t getStart();
    static std::int64_t getNow();
    static void saveStart_network(std::int64_t start,
                                  const std::function<void(bool success)>& done);

private:
    void updateTimer();
    std::function<void()> periodEnded;
};
