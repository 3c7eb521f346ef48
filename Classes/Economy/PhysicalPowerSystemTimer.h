#pragma once

#include <cstdint>
#include <functional>

// Has the widget look at the clock again and again. When the running period began is kept by the
// server.
class PhysicalPowerSystemTimer {
public:
    explicit PhysicalPowerSystemTimer(std::function<void()> look) : look(std::move(look)) {}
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
    std::function<void()> look;
};
