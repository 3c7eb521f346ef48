#pragma once

#include <algorithm>
#include <cstdint>
#include <optional>

// How stamina comes back. Nothing counts down: the points follow from two times, so a phone that
// slept loses none. Times are the server's, in seconds since 1970.
namespace stamina {

constexpr int max = 10;
constexpr int secondsForAPoint = 360;
constexpr std::int64_t noPeriod = -1;

// Points that have come back since a period began.
inline int pointsSince(std::int64_t start, std::int64_t now)
{
    return start < 0 || now < start
               ? 0
               : int(std::min<std::int64_t>(max, (now - start) / secondsForAPoint));
}

// What the player has by now, if he had `stored` when the period began.
inline int valueAt(int stored, std::int64_t start, std::int64_t now)
{
    return stored >= max ? stored : std::min(max, stored + pointsSince(start, now));
}

// When the period began that runs after those points were given.
inline std::int64_t periodAfter(std::int64_t start, int points)
{
    return start + std::int64_t(points) * secondsForAPoint;
}

// `value` has the points in it that came back since the start.
inline int secondsUntilFull(int value, int maximum, std::int64_t start, std::int64_t now)
{
    const std::int64_t passed =
        start < 0 ? 0 : std::max<std::int64_t>(0, now - start) % secondsForAPoint;
    return int(
        std::max<std::int64_t>(0, std::int64_t(maximum - value) * secondsForAPoint - passed));
}

// What becomes of a wanted value; none when it changes nothing: full stays full.
inline std::optional<int> allowed(int wanted, int current, int maximum)
{
    if (wanted < 0 || (wanted >= current && current >= maximum))
        return {};
    return std::min(wanted, std::max(maximum, current));
}

} // namespace stamina
