#include "Classes/Match/RacketReach.h"

#include "engine/files/Files.h"
#include "engine/skeleton/SkeletonState.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

std::string read(const std::string& name)
{
    return files().readText(PACKAGE_DIR "/ResourcesV300/Animation/REF_Body." + name);
}

// All that the game lets a stroke reach: px from the feet, at the scale of the match.
TEST(RacketReach, meetsTheShuttleAnywhereInAStrokesReach)
{
    std::string wrong;
    const auto figure = SkeletonData::parse(read("json"), read("atlas"), wrong);
    ASSERT_TRUE(figure) << wrong;
    const struct {
        const char* stroke;
        float impact, lowest, highest;
    } strokes[] = {{"low", 6, 25, 110},     {"middle", 6, 110, 200},     {"high", 6, 200, 310},
                   {"smash", 19, 120, 235}, {"serve_long", 6, 140, 140}, {"low_front", 6, 25, 110}};
    const int racket = figure->findBone("racket"), feet = figure->findBone("left_foot");
    for (const auto& stroke : strokes)
        for (float x : {-50.0f, 0.0f, 60.0f, 130.0f, 170.0f})
            for (float y : {stroke.lowest, stroke.highest}) {
                const Vec2 shuttle{x / 0.6f, y / 0.6f};
                SkeletonState state(figure);
                state.setAnimation(stroke.stroke, false);
                const RacketReach reach(*figure, shuttle, 0, stroke.impact / 60);
                state.setAdjustment(
                    [&](auto& places) { reach.bend(places, shuttle, state.getTime()); });
                state.advance(stroke.impact / 60);
                const Vec2 strings = state.getBone(racket).apply({0, -82});
                EXPECT_LT((strings - shuttle).length(), 8) << stroke.stroke << " " << x << " " << y
                                                           << ": " << strings.x << " " << strings.y;
                // Nobody stays in the air.
                state.advance(0.5f);
                EXPECT_LT(state.getBone(feet).ty, 40) << stroke.stroke;
            }
}

} // namespace
