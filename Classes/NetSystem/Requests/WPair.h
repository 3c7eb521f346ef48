#pragma once

#include "engine/base/Value.h"

#include <string>
#include <utility>

// One value of a write to the server's store of small values.
struct WPair {
    template <class T>
    WPair(std::string key, T value) : key(std::move(key)), value(engine::Value(std::move(value)))
    {
    }

    std::string key;
    engine::Value value;
};
