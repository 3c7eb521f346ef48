#pragma once

#include "engine/base/Scheduler.h"

#include <functional>
#include <string>

class MyTimeTools {
public:
    // Once, whatever screen is there by then. While one of that key waits, another changes nothing.
    static void scheduleOnce(float delay, const std::string& key, std::function<void(float)> run)
    {
        engine::Scheduler::get().schedule({.key = key, .repeats = 0, .delay = delay},
                                          std::move(run));
    }
};
