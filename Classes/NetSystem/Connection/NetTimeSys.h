#pragma once

#include "engine/base/Clock.h"

#include <cstdint>

// The server's clock, by its distance from the device's.
// NOT_BUILT_YET: the server's clock; the device's counts.
class NetTimeSys {
public:
    static std::int64_t getRealTime()
    {
        return static_cast<std::int64_t>(engine::secondsSince1970());
    }
    // Asks the server for the time.
    static void onEnterGameGetTime() {}
};
