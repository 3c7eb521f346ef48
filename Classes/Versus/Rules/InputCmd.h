#pragma once

#include <cstdint>
#include <vector>

// The keys of one player at one moment, as they travel: 1 is down.
struct InputCmd_Raw {
    std::uint8_t left = 0, right = 0, shortHit = 0, longHit = 0, smash = 0;

    bool operator==(const InputCmd_Raw&) const = default;
};

// What one player did in one frame, oldest first; three at most.
using FrameKeys = std::vector<InputCmd_Raw>;

struct InputCmd_Multi {
    std::int32_t frame = 0;
    FrameKeys keys;
};
