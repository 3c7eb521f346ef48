/*
 * Looks up a measured stroke for a hit and mirrors it for the right side. caculateImpulse() sends
 * a clean stroke to getImpulse(), which gets a line from getImpusleMapInex() and searches it for a
 * shot that flies far enough and clears the net. A miss goes to getBadQualityImpluse(), which
 * either makes up a weak impulse or asks getImpulse() for another distance. The random streams
 * advance with the calls, so the same match needs the same calls in the same order.
 */
#include "Classes/Match/Simulation/ImpulseCaculate.h"

#include <algorithm>
#include <cmath>

#include "Classes/Core/RandomCenter.h"
#include "Classes/Match/Simulation/LineFile.h"
#include "engine/base/Log.h"

namespace {

// What is played when no measured stroke suits.
constexpr engine::Vec2 anyStroke{30, 20};

int getImpusleMapIncrease(int from, int to, int y)
{
    for (int line = from; line <= to; ++line)
        if (ImpulseMap::heights[line] >= y)
            return line;
    return -1;
}

int getImpusleMapDecrease(int from, int to, int y)
{
    for (int line = from; line >= to; --line)
        if (ImpulseMap::heights[line] <= y)
            return line;
    return -1;
}

} // namespace

bool ImpulseMap::load(std::string_view json)
{
    const auto root = engine::Json::parse(json);
    if (!root || root->size() != lineCount)
        return false;
    // Read aside first, so that a bad line leaves the present map whole.
    std::vector<Shot> read[lineCount];
    for (int line = 0; line < lineCount; ++line) {
        Line points;
        if (!getLineData(*root, line, points))
            return false;
        for (const auto& [distance, point] : points)
            read[line].push_back({distance, point.impulse, point.net1, point.net2});
    }
    std::ranges::move(read, lines);
    return true;
}

ImpulseCaculate::ImpulseCaculate(Court court, const ImpulseMap& map, RandomCenter& random)
    : court(court), map(map), random(random), lineStream(random.addEvent(0)),
      badStream(random.addEvent(0))
{
}

engine::Vec2 ImpulseCaculate::caculateImpulse(engine::Vec2 hit, float& distance, ActType act,
                                              HitAreaHeight height, HitQuality quality, bool miss)
{
    return miss ? getBadQualityImpluse(hit, distance, act, height, quality)
                : getImpulse(hit, distance, act, height, quality);
}

int ImpulseCaculate::getImpusleMapInex(engine::Vec2 hit, float distance, ActType act,
                                       HitAreaHeight height, HitQuality quality)
{
    const int y = static_cast<int>(hit.y);
    if (act == ActType::smash)
        return getImpusleMapIncrease(12, 18, y);
    switch (height) {
    case HitAreaHeight::high:
        if (quality == HitQuality::perfect)
            return getImpusleMapIncrease(6, 9, y);
        // Both lines were measured at 500; here the wanted distance decides, not the height of the
        // hit.
        return distance > 350 ? 11 : 10;
    case HitAreaHeight::middle:
        return getImpusleMapIncrease(4, 5, y);
    case HitAreaHeight::low:
        // Nearer to the net than 200 the stream isn't drawn from at all, as the first condition
        // already fails.
        if (std::abs(hit.x - court.net()) >= 200 && random.getRandOfEvent(lineStream, true) > 49)
            return getImpusleMapDecrease(1, 0, y);
        return getImpusleMapDecrease(3, 2, y);
    default:
        return -1;
    }
}

engine::Vec2 ImpulseCaculate::getImpulse(engine::Vec2 hit, float& distance, ActType act,
                                         HitAreaHeight height, HitQuality quality)
{
    const float net = court.net();
    const float side = hit.x > net ? -1 : 1;
    const int line = getImpusleMapInex(hit, distance, act, height, quality);
    if (line < 0 || map.lines[line].empty()) {
        if (line >= 0)
            engine::logMissing("strokes of line", std::to_string(line));
        return {anyStroke.x * side, anyStroke.y};
    }

    // As seen from the left, and from the place where the strokes were measured.
    const float shift = (side < 0 ? court.width - hit.x : hit.x) - 10;
    // A hit 100 from its own edge gives a shift of 90 on either side. Comparing it with net for
    // both sides relies on the net standing in the middle of the width.
    const ImpulseMap::Shot* chosen = nullptr;
    for (const ImpulseMap::Shot& shot : map.lines[line]) {
        if (shot.distance < distance)
            continue;
        // The shortest shot that reaches the distance is kept in reserve. Of 300, 350 and 400 with
        // 320 wanted, 350 is noted first, but 400 is played if only that one clears the net.
        if (!chosen)
            chosen = &shot;
        if (shift + shot.net1.x <= net && net < shift + shot.net2.x) {
            chosen = &shot;
            break;
        }
    }
    if (!chosen)
        chosen = &map.lines[line].front();
    distance = chosen->distance;
    return {chosen->impulse.x * side, chosen->impulse.y};
}

engine::Vec2 ImpulseCaculate::getBadQualityImpluse(engine::Vec2 hit, float& distance, ActType act,
                                                   HitAreaHeight height, HitQuality quality)
{
    const float net = court.net();
    const float side = hit.x > net ? -1 : 1;
    const float away = std::abs(hit.x - net);
    if (act == ActType::smash) {
        // The push across grows with the distance from the net: 200 away gives 6.4, always with 7
        // downwards.
        if (away >= 150)
            return {8 * side * away / 250, -7};
        distance = net + away + 20;
        return getImpulse(hit, distance, act, height, quality);
    }
    if (random.getRandOfEvent(0, true) > 69) {
        // Lands behind the far baseline.
        distance = away + net - court.margin() + 60;
        return getImpulse(hit, distance, act, height, quality);
    }
    // Drawn before the cases part, so that the stream advances even where the result isn't used.
    const float drawn = static_cast<float>(random.getRandOfEvent(badStream, true) % 7);
    const float near = std::floor(away / 10);
    if (hit.y <= 315)
        return {side * (drawn + 3), 2 - 3 * hit.y / 125};
    if (hit.y <= 380)
        return away > 200 ? engine::Vec2{side * (drawn + 4), -5.5f}
                          : engine::Vec2{side * (1 + 0.15f * near), -8 + 0.2f * near};
    // At 100 from the net near is 10, which gives 2.5 across and -8 upwards.
    return away > 250 ? engine::Vec2{side * (drawn + 4), -6}
                      : engine::Vec2{side * (1 + 0.15f * near), -10 + 0.2f * near};
}
