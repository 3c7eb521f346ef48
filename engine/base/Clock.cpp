/*
 * Gives wall time, monotonic time and the local calendar. Both wall-clock readings go through one
 * atomic, which replaces the system's time while a test has set it.
 */
#include "engine/base/Clock.h"

#include <atomic>
#include <chrono>

namespace engine {

namespace {
// Milliseconds; below 0 the system's clock counts.
std::atomic<std::int64_t> ownClock{-1};
} // namespace

std::int64_t millisecondsSince1970()
{
    // Read once, so that a switch back to the system's clock between test and return can't yield
    // -1.
    const std::int64_t own = ownClock;
    if (own >= 0)
        return own;
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    return std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
}

double secondsSince1970()
{
    return static_cast<double>(millisecondsSince1970()) / 1000;
}

double monotonicSeconds()
{
    const auto now = std::chrono::steady_clock::now().time_since_epoch();
    return std::chrono::duration<double>(now).count();
}

std::tm localCalendar(std::time_t seconds)
{
    std::tm result{};
    localtime_r(&seconds, &result);
    return result;
}

void setWallClock(double seconds)
{
    ownClock = static_cast<std::int64_t>(seconds * 1000 + 0.5);
}

void advanceWallClock(double seconds)
{
    // Coming from the system's clock, this also freezes the time, at now plus seconds.
    setWallClock(secondsSince1970() + seconds);
}

void useSystemWallClock()
{
    ownClock = -1;
}

} // namespace engine
