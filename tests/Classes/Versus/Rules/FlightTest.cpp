/*
 * Checks the fixed-point arithmetic, the engine that turns a start and a speed into a trace of
 * points, and the table of ready launches, all against exact integers. Numbers carry 16 fraction
 * bits, so 65536 stands for 1. One loop sends the listed flights through a new engine each, while
 * the launch table comes from the shared test rules. Both hold the launch with speed (36044,
 * 321125), so one can be checked against the other.
 */
#include "Classes/Versus/Rules/EasyEngine.h"
#include "tests/Classes/Versus/Rules/TestRules.h"

#include <gtest/gtest.h>

namespace {

TEST(FixedPoint, RoundsDownWhenItMultipliesAndTowardsZeroWhenItDivides)
{
    // The exact product is -1/65536 of the smallest step. Rounding down makes it -1, where cutting
    // off the fraction would give 0.
    EXPECT_EQ(mulFixed(-1, 1), -1);
    EXPECT_EQ(mulFixed(-65536, 98304), -98304);
    // A third of 65536 is 21845.33. Both signs lose the fraction, so a flight to the left mirrors
    // one to the right.
    EXPECT_EQ(divFixed(65536, 196608), 21845);
    EXPECT_EQ(divFixed(-65536, 196608), -21845);
    // Half of -3 becomes -1, not -2.
    EXPECT_EQ((FixedPoint_Rect{{}, {-3, 0}}.getMidX()), -1);
    // The far edge still belongs to the rectangle, one step beyond it does not.
    EXPECT_TRUE((FixedPoint_Rect{{}, {10, 10}}.contains({10, 10})));
    EXPECT_FALSE((FixedPoint_Rect{{}, {10, 10}}.contains({10, 11})));
}

struct Flight {
    const char* name;
    FixedPoint_Vec2 start, speed;
    // Scales the pace: 81920 is 1.25, and with it the same clear takes 94 points instead of 118.
    std::int64_t ratio;
    std::size_t points;
    // Index of the landing point in the trace, which may go on behind it: 60 of 78 points for the
    // weak lift.
    int ground;
    bool net;
    FixedPoint_Vec2 first, landing, last;
};

const Flight flights[] = {
    {"weak lift",
     {655360, 14090240},
     {36044, 321125},
     65536,
     78,
     60,
     false,
     {713005, 14694311},
     {4083014, 12451839},
     {4780895, 12451839}},
    {"clear",
     {-11796480, 21757952},
     {600000, 400000},
     65536,
     118,
     82,
     false,
     {-10843517, 22512128},
     {40162928, 12451839},
     {43135088, 12451839}},
    {"faster clear",
     {-11796480, 21757952},
     {600000, 400000},
     81920,
     94,
     65,
     false,
     {-10607476, 22696354},
     {39902968, 12451839},
     {42775885, 12451839}},
    {"smash",
     {-19660800, 31457280},
     {1200000, -327680},
     65536,
     58,
     24,
     false,
     {-17768935, 30820589},
     {16147523, 12451839},
     {18892215, 12451839}},
    {"into the net",
     {-3276800, 16384000},
     {300000, 100000},
     65536,
     30,
     29,
     true,
     {-2798561, 16565699},
     {-1115583, 12545573},
     {-1115583, 12545573}},
};

// To the last bit: another phone may have another compiler.
TEST(EasyEngine, FliesTheSameEverywhere)
{
    for (const Flight& flight : flights) {
        SCOPED_TRACE(flight.name);
        EasyEngine engine;
        engine.caculateTrace(flight.start, flight.speed, flight.ratio);
        const auto& trace = engine.getTrace();
        // Size and ground index must hold before the lines below may index the trace, so a
        // mismatch ends the test here.
        ASSERT_EQ(trace.size(), flight.points);
        ASSERT_EQ(engine.getGroundIndex(), flight.ground);
        EXPECT_EQ(engine.isNetTouched(), flight.net);
        EXPECT_EQ(trace.front(), flight.first);
        EXPECT_EQ(trace[static_cast<std::size_t>(flight.ground)], flight.landing);
        EXPECT_EQ(trace.back(), flight.last);
    }
}

TEST(EasyEngine, RollsOverTheTopOfTheNet)
{
    EasyEngine engine;
    // 5 below the top
    engine.caculateTrace({toFixed(-1), toFixed(325)}, {toFixed(4), 0}, toFixed(1));
    EXPECT_TRUE(engine.isNetTouched());
    // The first point is put at exactly 10 on the far side, and the flight goes on from there.
    EXPECT_EQ(engine.getTrace().front().x, toFixed(10));
    EXPECT_GT(engine.getTrace().back().x, toFixed(10));
}

TEST(EasyEngine, EndsWhateverItIsGiven)
{
    EasyEngine engine;
    for (const std::int64_t speed : {30, 60, 500, 30000}) {
        engine.caculateTrace({toFixed(-400), toFixed(300)}, {toFixed(speed), toFixed(speed)},
                             toFixed(3));
        ASSERT_LE(engine.getTrace().size(), 2000u);
        ASSERT_LT(engine.getGroundIndex(), static_cast<int>(engine.getTrace().size()));
    }
}

TEST(FlightTable, HoldsAllLaunches)
{
    const auto& lines = getTestRules().lines;
    const std::size_t entries[] = {28, 31, 23, 25, 36, 38, 67, 97, 55, 57, 59, 62,
                                   81, 50, 56, 56, 59, 62, 62, 57, 52, 49, 45};
    for (std::size_t line = 0; line < lines.size(); ++line)
        EXPECT_EQ(lines[line].size(), entries[line]) << line;

    const auto& [distance, launch] = *lines[0].begin();
    // The key is the way from start to landing: the weak lift above gives 4083014 - 655360 =
    // 3427654.
    EXPECT_EQ(distance, 3427654);
    EXPECT_EQ(launch.impulse, (FixedPoint_Vec2{36044, 321125}));
    EXPECT_EQ(launch.net1, (FixedPoint_Vec2{1457871, 20409608}));
    EXPECT_EQ(launch.net2, (FixedPoint_Vec2{3145386, 20072520}));
    EXPECT_EQ(lines[5].rbegin()->first, 74734883);
    EXPECT_EQ(lines[5].rbegin()->second.impulse, (FixedPoint_Vec2{917504, 537364}));
    EXPECT_EQ(lines[22].begin()->first, 17490066);
    EXPECT_EQ(lines[22].rbegin()->second.impulse, (FixedPoint_Vec2{2686940, -327680}));
}

} // namespace
