#pragma once

#include <cstdint>
#include <ctime>

namespace engine {

// The device's wall clock.
double secondsSince1970();
std::int64_t millisecondsSince1970();

// Never jumps; for measuring. Its zero means nothing.
double monotonicSeconds();

// The local calendar; safe on any thread.
std::tm localCalendar(std::time_t seconds);

// A test's own wall clock: stands still at the time set, until moved.
void setWallClock(double secondsSince1970);
void advanceWallClock(double seconds);
void useSystemWallClock();

} // namespace engine
