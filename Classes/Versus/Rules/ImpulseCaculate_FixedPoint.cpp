/*
 * Turns a contact or a serve into the speed at which the shuttle leaves the racket. A distance is
 * drawn from the seed, act, height and quality pick a line of the flight table, and findLaunch
 * takes a launch from it. A stroke that calculateMiss spoils gets its speed from formulas instead,
 * except a smash near the net, which asks for an overlong launch. Speeds are worked out as if
 * flying right and turned at the end. Nothing is kept between calls, so equal arguments give equal
 * strokes.
 */
#include "Classes/Versus/Rules/ImpulseCaculate_FixedPoint.h"

#include <algorithm>
#include <cstdlib>

namespace {

using Act = EN_HIT_ACT_TYPE;
using Height = EN_HitAreaHeight;
using Quality = EN_HitQuality;

constexpr int badSmashSuccessPercent = 22, badHitMissPercent = 15;

// When the flight table has nothing to offer
constexpr FixedPoint_Vec2 anySpeed{toFixed(6), toFixed(3)};

bool calculateMiss(int seed, const Hitter& hitter, Quality quality, Act act)
{
    // There are 101 outcomes, 0 to 100: a bad contact fails on 0 to 14, and a good smash by a
    // tired or exhausted player on 23 to 100. A perfect contact never fails.
    const int luck = getRandomIntegerWithSeedWithinRange(0, 100, seed);
    if (quality == Quality::badBack || quality == Quality::badFront)
        return luck < badHitMissPercent;
    return act == Act::jumpSmash && quality == Quality::good &&
           hitter.endurance != EN_CHARACTER_ENDURANCE_STATE::normal &&
           luck > badSmashSuccessPercent;
}

FixedPoint_Vec2 getImpulse(const VersusRules& rules, FixedPoint_Vec2 shuttle, std::int64_t distance,
                           Act act, Height height, Quality quality)
{
    const auto line = getImpusleMapInex(shuttle, distance, act, height, quality);
    const auto* launch =
        line ? findLaunch(rules.lines[static_cast<std::size_t>(*line)], shuttle, distance)
             : nullptr;
    return launch ? launch->second.impulse : anySpeed;
}

// Into the net, or out of the court.
FixedPoint_Vec2 getBadQualityImpluse(const VersusRules& rules, FixedPoint_Vec2 shuttle, Act act,
                                     Height height, Quality quality)
{
    const std::int64_t fromNet = std::abs(shuttle.x);
    if (act == Act::jumpSmash) {
        // The forward speed is 8 * fromNet / 250, so 4.8 at 150 from the net and 8 at 250.
        if (fromNet >= toFixed(150))
            return {(fromNet << 19) / 16384000, toFixed(-7)};
        return getImpulse(rules, shuttle, fromNet + toFixed(590), act, height, quality);
    }
    // At 200 from the net tenth is 20, so forward is 3 + 1 = 4 and up is 4; a shuttle 350 high
    // then leaves with a vertical speed of 4 - 8 = -4.
    const std::int64_t tenth = divFixed(fromNet, toFixed(10));
    const std::int64_t forward = mulFixed(tenth, 9830) + toFixed(1), up = mulFixed(tenth, 13107);
    if (shuttle.y > toFixed(380))
        return fromNet <= toFixed(250) ? FixedPoint_Vec2{forward, up - toFixed(10)}
                                       : FixedPoint_Vec2{toFixed(6), toFixed(-6)};
    if (shuttle.y <= toFixed(315))
        return {toFixed(5), toFixed(2) - 3 * divFixed(shuttle.y, toFixed(125))};
    return fromNet <= toFixed(200) ? FixedPoint_Vec2{forward, up - toFixed(8)}
                                   : FixedPoint_Vec2{toFixed(6), -toFixed(11) / 2};
}

// The table's launches fly to the right.
FixedPoint_Vec2 turn(FixedPoint_Vec2 speed, Side hitter)
{
    return hitter == Side::left ? speed : FixedPoint_Vec2{-speed.x, speed.y};
}

} // namespace

int getRandomIntegerWithSeedWithinRange(int min, int max, int seed)
{
    // Unsigned arithmetic wraps where a signed product could overflow, and taking the remainder
    // before abs keeps the lowest int away from abs. Seed 1 gives 46344, which for 0 to 100
    // becomes 46344 % 101 = 86. max must not be below min.
    const auto mixed = static_cast<std::int32_t>(static_cast<std::uint32_t>(seed) * 39983u + 6361u);
    return min + std::abs(mixed % (max - min + 1));
}

std::int64_t calculateHorizontalDistance(int seed, FixedPoint_Vec2 shuttle, Act act, bool isServe)
{
    const auto draw = [&](int most) {
        return toFixed(getRandomIntegerWithSeedWithinRange(0, most, seed));
    };
    // The way to the net plus a depth beyond it: 290 to 490 for a long hit, 240 to 400 for a
    // smash, 50 to 250 for a short hit and 250 to 350 for a short serve.
    const std::int64_t fromNet = std::abs(shuttle.x);
    if (act == Act::longHit)
        return fromNet + toFixed(490) - draw(200);
    if (act == Act::jumpSmash)
        return fromNet + toFixed(240) + draw(160);
    return isServe ? fromNet + toFixed(250) + draw(100) : fromNet + toFixed(50) + draw(200);
}

std::optional<int> getImpusleMapInex(FixedPoint_Vec2 shuttle, std::int64_t distance, Act act,
                                     Height height, Quality quality)
{
    const auto firstAbove = [&](int first, int last) -> std::optional<int> {
        for (int line = first; line <= last; ++line)
            if (contactHeights[static_cast<std::size_t>(line)] >= shuttle.y)
                return line;
        return std::nullopt;
    };
    if (act == Act::jumpSmash)
        return firstAbove(16, 22);
    if (height == Height::high && quality == Quality::perfect)
        return firstAbove(8, 11);
    if (height == Height::high)
        return distance <= toFixed(350) ? 12 : firstAbove(13, 15);
    if (height == Height::middle)
        return firstAbove(6, 7);

    int line = 1;
    if (std::abs(shuttle.x) >= toFixed(100))
        line = distance >= toFixed(400) ? 5 : 3;
    for (const int lower : {line, line - 1})
        if (contactHeights[static_cast<std::size_t>(lower)] <= shuttle.y)
            return lower;
    return std::nullopt;
}

const std::pair<const std::int64_t, BallTraceLineProperty>*
findLaunch(const std::map<std::int64_t, BallTraceLineProperty>& line, FixedPoint_Vec2 shuttle,
           std::int64_t distance)
{
    if (line.empty())
        return nullptr;
    const auto farEnough = line.lower_bound(distance);
    // A distance beyond the line's last key falls back to the first launch, the one with the
    // smallest key.
    if (farEnough == line.end())
        return &*line.begin();
    // Shifts the table's x so that contactX falls on the shuttle's place. At 200 from the net the
    // offset is -210, and a launch passes when net1.x is at most 210 and net2.x is above it.
    const std::int64_t offset = -std::abs(shuttle.x) - contactX;
    const auto clears = std::find_if(farEnough, line.end(), [&](const auto& entry) {
        return entry.second.net1.x + offset <= 0 && entry.second.net2.x + offset > 0;
    });
    return clears == line.end() ? &*farEnough : &*clears;
}

std::optional<Stroke> calculateStroke(const VersusRules& rules, const Hitter& hitter, Act act,
                                      const Contact& contact, FixedPoint_Vec2 shuttle, int seed)
{
    // At exactly 0 the right player may still hit and the left one may not.
    if (hitter.side == Side::left ? shuttle.x >= 0 : shuttle.x < 0)
        return std::nullopt;
    const auto [height, quality, stepRatio] = contact;
    const FixedPoint_Vec2 speed =
        calculateMiss(seed, hitter, quality, act)
            ? getBadQualityImpluse(rules, shuttle, act, height, quality)
            : getImpulse(rules, shuttle, calculateHorizontalDistance(seed, shuttle, act, false),
                         act, height, quality);
    return Stroke{act, turn(speed, hitter.side), quality, stepRatio};
}

Stroke calculateServe(const VersusRules& rules, const Hitter& hitter, Act act, bool isMiddleStance,
                      FixedPoint_Vec2 shuttle, int seed)
{
    // calculateMiss is not asked here: the luck of a serve only changes its distance.
    const FixedPoint_Vec2 speed =
        getImpulse(rules, shuttle, calculateHorizontalDistance(seed, shuttle, act, true), act,
                   isMiddleStance ? Height::middle : Height::low, Quality::good);
    return {act, turn(speed, hitter.side), Quality::good, toFixed(1)};
}
