#pragma once

#include "engine/base/Clock.h"

// The clock that runs with the server's, second by second.
// NOT_BUILT_YET: the server's clock, and its ticks; the device's counts.
class NetTimerCenter {
public:
    static double getTimeSince1970InSeconds() { return engine::secondsSince1970(); }
};
