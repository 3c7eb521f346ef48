#pragma once

#include "Classes/Versus/Rules/FixedPoint.h"

#include <array>
#include <map>

enum class Side : int { left, right }; // the room's owner, the guest

constexpr Side getOther(Side side)
{
    return side == Side::left ? Side::right : Side::left;
}

// How fast a stroke's flight is played; 1.0 is normal. Only the first number counts.
struct FixedPoint_SimulationStepRatio {
    std::int64_t defaultSpeed = 65536, superpositionSpeed = 0, maxSpeed = 65536, minSpeed = 65536;
};

// Where a racket meets the shuttle, measured from the feet of the left player.
struct FixedPoint_HitAreaInfo {
    FixedPoint_Rect rect;
    FixedPoint_SimulationStepRatio stepRatio;
};

// A launch that was tried out: its speed, and where the flight crossed the height of the net.
struct BallTraceLineProperty {
    FixedPoint_Vec2 impulse, net1, net2;
};

// What a match reads and never changes; VersusData loads it.
struct VersusRules {
    std::array<FixedPoint_HitAreaInfo, 16> areas;                        // 4 x height + quality
    std::array<std::map<std::int64_t, BallTraceLineProperty>, 23> lines; // by distance flown

    // Tells apart two phones that would not play the same match.
    std::uint64_t getDigest() const;
};
