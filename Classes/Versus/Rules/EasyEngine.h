#pragma once

#include "Classes/Versus/Rules/FixedPoint.h"

#include <vector>

// The court of a match between two phones. The net stands at x 0.
constexpr std::int64_t courtFloor = toFixed(190), courtEnd = toFixed(530);

// A flight of the shuttle, worked out whole when it is struck: where it is in each frame, until it
// lies still.
class EasyEngine {
public:
    // Speeds are court units a step; a ratio above 1.0 plays the same flight faster.
    void caculateTrace(FixedPoint_Vec2 start, FixedPoint_Vec2 speed, std::int64_t stepRatio);

    const std::vector<FixedPoint_Vec2>& getTrace() const { return trace; }
    // The first point on the floor
    int getGroundIndex() const { return groundIndex; }
    bool isNetTouched() const { return netTouched; }

private:
    std::vector<FixedPoint_Vec2> trace;
    int groundIndex = 0;
    bool netTouched = false;
};
