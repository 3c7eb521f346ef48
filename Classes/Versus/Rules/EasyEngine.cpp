#include "Classes/Versus/Rules/EasyEngine.h"

#include <algorithm>
#include <cstdlib>
#include <optional>

namespace {

// Heights are squeezed by 1.2 while the flight is worked out.
constexpr std::int64_t squeeze = 78643;
constexpr std::int64_t squeezedFloor = 10376559, netTop = 18022445;
constexpr std::int64_t normalStep = 104857; // 1.6
constexpr std::int64_t gravity = -6553, dragDivisor = toFixed(1000);
constexpr std::int64_t airDrag = toFixed(1), groundDrag = toFixed(50);
constexpr std::int64_t slowest = 19659; // on the floor; slower is still

// Touched this close below its top, the net lets the shuttle roll over.
constexpr std::int64_t netTopBand = 546134;
constexpr std::int64_t netPush = toFixed(10);

// Far beyond any stroke of the table, so that no table can hang a match.
constexpr std::size_t longestFlight = 2000;

std::int64_t getDrag(std::int64_t speed, std::int64_t factor)
{
    return divFixed(mulFixed(mulFixed(speed, factor), speed), dragDivisor);
}

// Whether a place lies between two others, or as good as on one of them.
bool isBetween(std::int64_t from, std::int64_t to, std::int64_t place)
{
    const auto product =
        static_cast<std::uint64_t>(to - place) * static_cast<std::uint64_t>(from - place);
    return static_cast<std::int64_t>(product) <= 65535;
}

// The height at which a step meets the net.
std::optional<std::int64_t> meetNet(FixedPoint_Vec2 from, FixedPoint_Vec2 to)
{
    if (!isBetween(from.x, to.x, 0) || from.x == to.x)
        return std::nullopt;
    const std::int64_t height = from.y + divFixed(mulFixed(to.y - from.y, -from.x), to.x - from.x);
    if (!isBetween(from.y, to.y, height) || !isBetween(squeezedFloor, netTop, height))
        return std::nullopt;
    return height;
}

} // namespace

void EasyEngine::caculateTrace(FixedPoint_Vec2 start, FixedPoint_Vec2 speed, std::int64_t stepRatio)
{
    trace.clear();
    groundIndex = 0;
    netTouched = false;

    const std::int64_t step = mulFixed(stepRatio, normalStep);
    std::int64_t drag = airDrag;
    bool landed = false;
    FixedPoint_Vec2 place{start.x, divFixed(start.y, squeeze)};
    while (trace.size() < longestFlight) {
        const std::int64_t dragX = getDrag(speed.x, drag), dragY = getDrag(speed.y, drag);
        // A falling shuttle is never lifted by its drag.
        const std::int64_t pull =
            speed.y > 0 ? gravity - dragY : gravity + std::min(dragY, -gravity);
        const std::int64_t changeX = mulFixed(speed.x > 0 ? -dragX : dragX, step);
        const std::int64_t changeY = mulFixed(pull, step);
        FixedPoint_Vec2 next{place.x + mulFixed(step, speed.x) + mulFixed(changeX, step) / 2,
                             place.y + mulFixed(speed.y, step) + mulFixed(changeY, step) / 2};
        speed = speed + FixedPoint_Vec2{changeX, changeY};

        if (const auto height = meetNet(place, next)) {
            netTouched = true;
            const std::int64_t push = speed.x > 0 ? netPush : -netPush;
            if (netTop - *height < netTopBand) {
                next.x = push;
                speed = {speed.x >> 1, mulFixed(speed.y, 19660)};
            } else {
                next.x = -push;
                speed = {speed.x > 0 ? -13107 : 13107, mulFixed(speed.y, 6553)};
            }
        }

        const bool lands = next.y < squeezedFloor && !landed;
        if (next.y < squeezedFloor) {
            next.y = squeezedFloor;
            speed.y = 0;
            drag = groundDrag;
        }
        if (lands) {
            landed = true;
            groundIndex = static_cast<int>(trace.size());
        }
        if (next.y == squeezedFloor && std::abs(speed.x) <= slowest) {
            if (lands)
                --groundIndex;
            return;
        }
        trace.push_back({next.x, mulFixed(next.y, squeeze)});
        place = next;
    }
    if (!landed)
        groundIndex = static_cast<int>(trace.size()) - 1;
}
