#include <cmath>

#include <gtest/gtest.h>

#include "Classes/Core/RandomCenter.h"
#include "Classes/Match/Simulation/Box2dEngine.h"
#include "Classes/Match/Simulation/ImpulseCaculate.h"
#include "Classes/Match/Simulation/ShapeCache.h"
#include "engine/files/Files.h"

namespace {

std::string read(const char* name)
{
    return engine::files().readText(std::string(PACKAGE_DIR "/ResourcesV300/") + name);
}

// The court as the game ships it.
struct Flight : testing::Test {
    Court court;
    ShapeCache shapes;
    ImpulseMap map;
    RandomCenter random{1};

    Flight()
    {
        random.setInitialedIndex(30);
        EXPECT_TRUE(shapes.load(read("Physics.plist")));
        EXPECT_TRUE(map.load(read("gameData.json")));
    }
};

std::size_t landing(const Trace& trace)
{
    std::size_t i = 0;
    while (!trace[i].landed)
        ++i;
    return i;
}

void finish(Box2dEngine& engine)
{
    while (engine.preCaculate(50))
        ;
}

struct StrokeCase {
    const char* name;
    ActType act;
    HitAreaHeight height;
    HitQuality quality;
    // Where it may be met, and how far past the net it's wanted.
    float nearest, lowest, highest, shortest, longest;
};

using enum HitAreaHeight;
using enum HitQuality;

const StrokeCase strokes[] = {
    {"serve", ActType::hitLong, low, good, 180, 330, 330, 250, 300},
    {"serve near the net", ActType::hitLong, middle, good, 180, 330, 330, 250, 300},
    {"low drop", ActType::hitShort, low, good, 70, 220, 320, 100, 200},
    {"lift", ActType::hitLong, low, good, 130, 220, 320, 323, 473},
    {"middle drop", ActType::hitShort, middle, good, 30, 300, 380, 100, 200},
    {"drive", ActType::hitLong, middle, good, 60, 300, 380, 323, 473},
    {"high drop", ActType::hitShort, high, good, 30, 390, 500, 100, 200},
    {"clear", ActType::hitLong, high, good, 30, 390, 500, 323, 473},
    {"perfect drop", ActType::hitShort, high, perfect, 30, 390, 500, 100, 200},
    {"perfect clear", ActType::hitLong, high, perfect, 30, 390, 500, 323, 473},
    {"smash", ActType::smash, smash, good, 30, 410, 600, 240, 400},
};

TEST_F(Flight, everyStrokeClearsTheNetAndLandsInTheCourt)
{
    Box2dEngine engine(court.net(), shapes);
    ImpulseCaculate strokesOf(court, map, random);
    for (const StrokeCase& stroke : strokes)
        for (float away = stroke.nearest; away <= 520; away += 35)
            for (float y = stroke.lowest; y <= stroke.highest; y += 30)
                for (float past : {stroke.shortest, stroke.longest})
                    for (float speed : {0.9f, 1.3f, 1.6f})
                        for (float side : {1.0f, -1.0f}) {
                            const engine::Vec2 hit{court.net() - side * away, y};
                            float distance = away + past;
                            engine.applyHit(strokesOf.caculateImpulse(hit, distance, stroke.act,
                                                                      stroke.height, stroke.quality,
                                                                      false),
                                            hit, 0.017f * speed);
                            finish(engine);
                            const Trace& trace = engine.getBirdieTrace();
                            const float lands = side * (trace[landing(trace)].x - court.net());
                            EXPECT_GT(lands, 0)
                                << stroke.name << " from " << away << ", " << y << " at " << speed;
                            EXPECT_LT(lands, court.net() - court.margin())
                                << stroke.name << " from " << away << ", " << y << " at " << speed;
                            EXPECT_NEAR(lands, distance - away, 100)
                                << stroke.name << " from " << away << ", " << y << " at " << speed;
                        }
}

TEST_F(Flight, slowsDownAndDropsLikeAShuttle)
{
    Box2dEngine engine(court.net(), shapes);
    engine.applyHit({70, 40}, {100, 400}, 0.017f);
    finish(engine);
    const Trace& trace = engine.getBirdieTrace();
    const std::size_t end = landing(trace);
    const float first = trace[1].x - trace[0].x, last = trace[end - 1].x - trace[end - 2].x;
    EXPECT_LT(last, first / 5);
    EXPECT_LT(trace[end - 1].y - trace[end - 2].y, 2 * -last);
    // Head first.
    EXPECT_NEAR(trace[end - 1].angle, 0, 45);
}

TEST_F(Flight, nothingPassesTheNetOrTheFloor)
{
    Box2dEngine engine(court.net(), shapes);
    for (float strength : {10.f, 30.f, 60.f, 90.f})
        for (float y : {195.f, 240.f, 285.f}) {
            engine.applyHit({strength, 0}, {court.net() - 60, y}, 0.02f);
            finish(engine);
            for (const TracePoint& p : engine.getBirdieTrace()) {
                EXPECT_GT(p.y, 165) << strength << " from " << y;
                if (p.y < 290) {
                    EXPECT_LT(p.x, court.net() + 4) << strength << " from " << y;
                }
            }
        }
}

TEST_F(Flight, fasterThanFortyMetresASecondIsAHardLanding)
{
    Box2dEngine engine(court.net(), shapes);
    for (const auto& [strength, hard] : {std::pair{25.f, false}, {70.f, true}}) {
        engine.applyHit({0, -strength}, {200, 260}, 0.017f);
        finish(engine);
        EXPECT_EQ(engine.getBirdieTrace().back().hard, hard) << strength;
    }
}

TEST_F(Flight, decoysFlyOnWithoutTouchingTheRealShuttle)
{
    Box2dEngine alone(court.net(), shapes), crowded(court.net(), shapes);
    for (Box2dEngine* engine : {&alone, &crowded})
        engine->applyHit({50, 20}, {150, 400}, 0.017f);
    crowded.createFakeBirdie({50, 21}, {50, 19}, {150, 400}, 0.017f);
    finish(alone);
    finish(crowded);
    const Trace &a = alone.getBirdieTrace(), &b = crowded.getBirdieTrace();
    EXPECT_NEAR(a[landing(a)].x, b[landing(b)].x, 0.5f);
    EXPECT_EQ(crowded.getBirdieTraceA().size(), b.size());
    const auto before = crowded.getBirdieTraceB().size();
    crowded.applyHit({50, 20}, {150, 400}, 0.017f);
    finish(crowded);
    EXPECT_GT(crowded.getBirdieTraceB().size(), before);
}

struct LineCase {
    const char* name;
    float x, y, distance;
    ActType act;
    HitAreaHeight height;
    HitQuality quality;
    int line;
};

const LineCase lineCases[] = {
    {"long clear", 200, 450, 351, ActType::hitLong, high, good, 11},
    {"short clear", 200, 450, 350, ActType::hitLong, high, good, 10},
    {"smash", 200, 430, 500, ActType::smash, smash, good, 13},
    {"smash too high", 200, 610, 500, ActType::smash, smash, good, -1},
    {"low near the net", 468, 240, 200, ActType::hitShort, low, good, 2},
    {"higher near the net", 468, 270, 200, ActType::hitShort, low, good, 3},
    {"too low", 468, 200, 200, ActType::hitShort, low, good, -1},
};

TEST_F(Flight, theStrokeAndItsHeightChooseTheLine)
{
    ImpulseCaculate strokesOf(court, map, random);
    for (const LineCase& c : lineCases)
        EXPECT_EQ(strokesOf.getImpusleMapInex({c.x, c.y}, c.distance, c.act, c.height, c.quality),
                  c.line)
            << c.name;
}

TEST_F(Flight, aBrokenMapIsRefusedAndLeavesSomeStroke)
{
    ImpulseMap broken;
    for (const char* text : {"", "{}", "[]", "[[{\"dis\": 4}]]"})
        EXPECT_FALSE(broken.load(text)) << text;
    ImpulseCaculate strokesOf(court, broken, random);
    float distance = 500;
    EXPECT_EQ(strokesOf.caculateImpulse({900, 450}, distance, ActType::hitLong, high, good, false),
              (engine::Vec2{-30, 20}));
    EXPECT_EQ(distance, 500);
}

} // namespace
