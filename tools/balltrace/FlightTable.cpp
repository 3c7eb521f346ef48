#include "tools/balltrace/FlightTable.h"

#include "Classes/Versus/Rules/EasyEngine.h"
#include "Classes/Versus/Rules/ImpulseCaculate_FixedPoint.h"

#include <optional>

namespace {

struct Tries {
    // Above the floor; lower is no crossing of the net.
    int clearance;
    // Court units a step, in 65536ths
    FixedPoint_Vec2 start, increment;
    int farthest;
};

// Low strokes near the net (the first four) must reach far, too: a player who wants more than the
// longest gets the shortest.
constexpr Tries lines[contactHeights.size()] = {
    {120, {19660, 314572}, {16384, 6553}, 700},   {120, {19660, 249036}, {16384, 5242}, 700},
    {105, {163840, 360448}, {16384, 2621}, 700},  {105, {163840, 294912}, {16384, 2621}, 700},
    {105, {294912, 484966}, {16384, 3276}, 1136}, {105, {294912, 412876}, {16384, 3276}, 1136},
    {180, {98304, 117964}, {16384, 655}, 1136},   {175, {85196, 78643}, {16384, 655}, 1136},
    {160, {196608, -131072}, {52428, 0}, 1136},   {160, {196608, -196608}, {52428, 0}, 1136},
    {160, {196608, -262144}, {52428, 0}, 1136},   {160, {196608, -327680}, {52428, 0}, 1136},
    {240, {32768, 98304}, {16384, 655}, 1136},    {170, {163840, 327680}, {16384, 1638}, 1136},
    {200, {163840, 235929}, {16384, 1310}, 1136}, {190, {163840, 209715}, {16384, 1310}, 1136},
    {170, {327680, -196608}, {52428, 0}, 1136},   {170, {327680, -262144}, {52428, 0}, 1136},
    {170, {327680, -327680}, {52428, 0}, 1136},   {170, {327680, -327680}, {52428, 0}, 1136},
    {170, {327680, -327680}, {52428, 0}, 1136},   {170, {327680, -327680}, {52428, 0}, 1136},
    {170, {327680, -327680}, {52428, 0}, 1136},
};

// Where the flight is over for the table: on the floor, or far out while still high.
std::optional<std::size_t> findEnd(const std::vector<FixedPoint_Vec2>& trace, int farthest)
{
    for (std::size_t i = 0; i < trace.size(); ++i)
        if (trace[i].y <= courtFloor ||
            (trace[i].y > toFixed(320) && trace[i].x > toFixed(farthest)))
            return i;
    return std::nullopt;
}

// Where the flight first is above the height, and where it then falls below it again; at the latest
// at the end of the trace.
std::optional<BallTraceLineProperty> findCrossing(const std::vector<FixedPoint_Vec2>& trace,
                                                  std::size_t end, std::int64_t height)
{
    std::size_t i = 0;
    while (i <= end && trace[i].y < height)
        ++i;
    BallTraceLineProperty crossing;
    if (i > end)
        return std::nullopt;
    crossing.net1 = trace[i];
    for (++i; i <= end; ++i)
        if (i + 1 == trace.size() || (trace[i].y >= trace[i + 1].y && trace[i].y < height)) {
            crossing.net2 = trace[i];
            return crossing;
        }
    return std::nullopt;
}

} // namespace

decltype(VersusRules::lines) makeFlightTable()
{
    decltype(VersusRules::lines) table;
    EasyEngine engine;
    for (std::size_t line = 0; line < table.size(); ++line) {
        const Tries& tries = lines[line];
        const FixedPoint_Vec2 contact{contactX, contactHeights[line]};
        FixedPoint_Vec2 speed = tries.start;
        for (bool goesOn = true; goesOn;) {
            speed = speed + tries.increment;
            engine.caculateTrace(contact, speed, toFixed(1));
            const auto& trace = engine.getTrace();
            const auto end = findEnd(trace, tries.farthest);
            if (!end)
                continue;
            goesOn = trace[*end].x <= toFixed(tries.farthest);
            if (auto launch = findCrossing(trace, *end, courtFloor + toFixed(tries.clearance))) {
                launch->impulse = speed;
                table[line].emplace(trace[*end].x - contact.x, *launch);
            }
        }
    }
    return table;
}
