#pragma once

#include "Classes/Versus/Rules/FixedPointHitArea.h"

#include <array>
#include <optional>

enum class EN_HIT_ACT_TYPE : int { none = -1, shortHit, longHit, jumpSmash };

// The heights at which the launches of the flight table start, by line, and how far from the net.
constexpr std::int64_t contactX = toFixed(10);
constexpr std::array<std::int64_t, 23> contactHeights = [] {
    std::array<std::int64_t, 23> heights{215, 265, 215, 265, 215, 265, 345, 380, 410, 440, 470, 500,
                                         500, 380, 450, 500, 420, 450, 480, 510, 540, 570, 600};
    for (std::int64_t& height : heights)
        height = toFixed(height);
    return heights;
}();

// How the shuttle leaves a racket.
struct Stroke {
    EN_HIT_ACT_TYPE act{};
    FixedPoint_Vec2 speed;
    EN_HitQuality quality{};
    std::int64_t stepRatio = 65536;
};

// The only luck in a match: the same seed gives the same number, from min to max, on every device.
int getRandomIntegerWithSeedWithinRange(int min, int max, int seed);

// How far a player wants the shuttle to fly.
std::int64_t calculateHorizontalDistance(int seed, FixedPoint_Vec2 shuttle, EN_HIT_ACT_TYPE act,
                                         bool isServe);
// The line of the flight table that a contact uses; none when no line is for such a height.
std::optional<int> getImpusleMapInex(FixedPoint_Vec2 shuttle, std::int64_t distance,
                                     EN_HIT_ACT_TYPE act, EN_HitAreaHeight height,
                                     EN_HitQuality quality);
// The shortest launch that flies the distance and clears the net from where the shuttle is; the
// next best when none does. Null on an empty line.
const std::pair<const std::int64_t, BallTraceLineProperty>*
findLaunch(const std::map<std::int64_t, BallTraceLineProperty>& line, FixedPoint_Vec2 shuttle,
           std::int64_t distance);

// None when the shuttle is already on the other side.
std::optional<Stroke> calculateStroke(const VersusRules& rules, const Hitter& hitter,
                                      EN_HIT_ACT_TYPE act, const Contact& contact,
                                      FixedPoint_Vec2 shuttle, int seed);
Stroke calculateServe(const VersusRules& rules, const Hitter& hitter, EN_HIT_ACT_TYPE act,
                      bool isMiddleStance, FixedPoint_Vec2 shuttle, int seed);
