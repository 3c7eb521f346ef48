// Finds the strokes of a match by flying them: for each height at which the shuttle is met, and
// each distance that a player may want, the impulses that land there. A match reads the result, so
// it never has to search. Run again whenever the shuttle's shape or weight changes.
//
//   impulsemap Physics.plist gameData.json

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <functional>
#include <future>
#include <iterator>
#include <numbers>
#include <optional>
#include <string>
#include <vector>

#include "Classes/Match/Simulation/Box2dEngine.h"
#include "Classes/Match/Simulation/LineFile.h"
#include "Classes/Match/Simulation/ShapeCache.h"
#include "engine/files/Files.h"

namespace {

constexpr float startX = 10, netTop = 310, ground = 190;
constexpr float farthest = 1130, nearest = 60, cell = 20;
// Long rallies speed up to the faster one, and the shuttle falls shorter then.
constexpr float frame = 0.017f, fastFrame = 1.6f * frame;
// Air reaches no higher.
constexpr float ceiling = 795;

struct Direction {
    // Degrees above level, and the most strength for it in N s.
    float degrees, strongest = 110;
};

// One height at which shuttles are met. A match uses a line for every height down to the next lower
// line (low strokes: up to the next higher one), so the flight must clear the net by that gap too.
// Of the directions, the first that clears the net from where the hitter stands is played: their
// order decides how a stroke feels. They land 1 px apart, so that a wanted distance seldom falls
// between them.
struct Height {
    float y;
    float clearance;
    std::vector<Direction> directions;
};

const std::vector<Direction> lift{{44}, {52}, {60}, {68}, {76}, {83}, {32}},
    push{{30}, {40}, {50}, {59}, {66}, {73}, {81}}, drive{{14}, {24}, {36}, {50}, {66}, {76}},
    attack{{4}, {16}, {30}, {46}, {64}}, drop{{12}, {24}, {38}, {54}, {68}},
    clear{{34}, {42}, {52}, {64}, {24}, {14}},
    smash{{-32, 85}, {-25, 85}, {-19, 85}, {-13, 85}, {-7, 85}, {0, 90}, {10, 90}, {24, 90}};

const Height heights[] = {
    {215, 20, lift},  {265, 20, lift},   {215, 20, push},   {265, 20, push},   {345, 60, drive},
    {380, 55, drive}, {410, 55, attack}, {440, 50, attack}, {470, 50, attack}, {500, 50, attack},
    {500, 135, drop}, {500, 135, clear}, {420, 50, smash},  {450, 50, smash},  {480, 50, smash},
    {510, 50, smash}, {540, 50, smash},  {570, 50, smash},  {600, 50, smash},
};

struct Shot : LineProperty {
    float distance = 0;
    float top = 0;
};

Shot fly(Box2dEngine& engine, const Height& line, float degrees, float strength, float step = frame)
{
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    Shot shot;
    shot.impulse = {strength * std::cos(angle), strength * std::sin(angle)};
    engine.applyHit(shot.impulse, {startX, line.y}, step);
    const Trace& trace = engine.getBirdieTrace();
    while (trace.empty() || !trace.back().landed)
        engine.preCaculate(10);

    const float height = netTop + line.clearance;
    bool above = false, below = false;
    for (const TracePoint& p : trace) {
        shot.top = std::max(shot.top, p.y);
        if (!above && p.y >= height) {
            above = true;
            shot.net1 = {std::trunc(p.x), std::trunc(p.y)};
        } else if (above && !below && p.y < height) {
            below = true;
            shot.net2 = {std::trunc(p.x), std::trunc(p.y)};
        }
        shot.distance = p.x - startX;
        if (p.y <= ground || p.landed)
            break;
    }
    return shot;
}

// The stroke in a direction that lands at the distance, or none when that takes too much strength,
// leaves the air or never rises above the net. The flight grows almost evenly with the strength, so
// that a few tries do.
std::optional<Shot> aim(Box2dEngine& engine, const Height& line, Direction direction,
                        float distance)
{
    float weak = 0, weakReach = 0, strong = direction.strongest;
    Shot shot = fly(engine, line, direction.degrees, strong);
    float strongReach = shot.top < ceiling ? shot.distance : 1e6f;
    if (strongReach < distance)
        return std::nullopt;
    for (int i = 0; i < 20 && std::abs(shot.distance - distance) >= 0.45f; ++i) {
        const float share = (distance - weakReach) / (strongReach - weakReach);
        const float next = weak + (strong - weak) * std::clamp(share, 0.08f, 0.92f);
        shot = fly(engine, line, direction.degrees, next);
        const bool far = shot.top >= ceiling || shot.distance >= distance;
        (far ? strong : weak) = next;
        (far ? strongReach : weakReach) = shot.top < ceiling ? shot.distance : 1e6f;
    }
    if (std::abs(shot.distance - distance) > 1 || shot.top >= ceiling || shot.net2.x == 0)
        return std::nullopt;
    const engine::Vec2 fast =
        fly(engine, line, direction.degrees, std::hypot(shot.impulse.x, shot.impulse.y), fastFrame)
            .net2;
    if (fast.x == 0)
        return std::nullopt;
    if (fast.x < shot.net2.x)
        shot.net2 = fast;
    return shot;
}

Line fill(const ShapeCache& shapes, const Height& height)
{
    // Nothing may stand in the way: where the net is depends on where a stroke is played from.
    Box2dEngine engine(568, shapes);
    for (b2Body* body = engine.getWorld().GetBodyList(); body;) {
        b2Body* const next = body->GetNext();
        if (body->GetUserData().pointer == static_cast<uintptr_t>(kBodyType::net))
            engine.getWorld().DestroyBody(body);
        body = next;
    }

    Line shots;
    for (float distance = nearest; distance < farthest; distance += cell) {
        float wanted = distance;
        for (const Direction direction : height.directions) {
            if (auto shot = aim(engine, height, direction, wanted)) {
                // No more digits than anyone feels
                for (float* part : {&shot->impulse.x, &shot->impulse.y})
                    *part = static_cast<float>(std::round(double(*part) * 1000) / 1000);
                shots.emplace(std::trunc(shot->distance), *shot);
            }
            ++wanted;
        }
    }
    return shots;
}

} // namespace

int main(int count, char** arguments)
{
    if (count != 3) {
        std::fprintf(stderr, "usage: impulsemap Physics.plist gameData.json\n");
        return 2;
    }
    std::ifstream in(arguments[1]);
    const std::string text{std::istreambuf_iterator<char>(in), {}};
    ShapeCache shapes;
    if (!shapes.load(text)) {
        std::fprintf(stderr, "%s: not a list of shapes\n", arguments[1]);
        return 1;
    }

    std::vector<std::future<Line>> filled;
    for (const Height& height : heights)
        filled.push_back(
            std::async(std::launch::async, fill, std::cref(shapes), std::cref(height)));

    engine::Json document = engine::Json::array();
    for (const Height& height : heights) {
        const Line shots = filled[&height - heights].get();
        if (shots.empty()) {
            std::fprintf(stderr, "no stroke from height %g crosses the net\n", height.y);
            return 1;
        }
        setLineData(document, shots);
    }
    const std::filesystem::path out = std::filesystem::absolute(arguments[2]);
    engine::files().setWritableFolder(out.parent_path().string() + "/");
    return writeJsonFile(document, out.filename().string()) ? 0 : 1;
}
