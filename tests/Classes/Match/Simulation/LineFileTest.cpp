#include <gtest/gtest.h>

#include "Classes/Match/Simulation/LineFile.h"

namespace {

TEST(LineFile, HoldsItsPointsByDistance)
{
    engine::Json document = engine::Json::array();
    setLineData(document, {{30.7f, {{0.1f, -2}, {3.9f, 4}, {5, 6}}}, {10.2f, {}}});
    EXPECT_EQ(
        document.write(),
        R"([[{"dis":10,"impusle":{"x":0.0,"y":0.0},"net1":{"x":0,"y":0},"net2":{"x":0,"y":0}},)"
        R"({"dis":30,"impusle":{"x":0.1,"y":-2.0},"net1":{"x":3,"y":4},"net2":{"x":5,"y":6}}]])");

    // What is there already stays.
    Line points = {{10, {{7, 7}, {}, {}}}};
    EXPECT_TRUE(getLineData(document, 0, points));
    EXPECT_EQ(points[10].impulse.x, 7);
    EXPECT_EQ(points[30].impulse.x, 0.1f);
    EXPECT_FALSE(getLineData(document, 1, points));
}

} // namespace
