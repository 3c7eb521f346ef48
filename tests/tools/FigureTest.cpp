/*
 * Checks the packed skeleton against what the game asks of it: the animations its table names, the
 * racket's height in strokes and feet that stay put. The fixture parses the skeleton anew for each
 * test. boneAt then poses a fresh state over that data for each question, so no measurement
 * depends on an earlier one.
 */
#include "engine/files/Files.h"
#include "engine/skeleton/SkeletonState.h"

#include <gtest/gtest.h>

#include <sstream>

using namespace engine;

namespace {

class Figure : public testing::Test {
protected:
    void SetUp() override
    {
        const std::string folder = PACKAGE_DIR "/ResourcesV300/Animation/REF_Body.";
        std::string wrong;
        data = SkeletonData::parse(files().readText(folder + "json"),
                                   files().readText(folder + "atlas"), wrong);
        // A fatal failure here keeps the test body from running, where boneAt would dereference a
        // null pointer.
        ASSERT_TRUE(data) << wrong;
    }
    // Gives where a point fixed to a bone lies at a frame of the animation. The point is in the
    // bone's own coordinates; left out, it is the bone's origin.
    Vec2 boneAt(const std::string& animation, float frame, const std::string& bone,
                Vec2 inside = {})
    {
        SkeletonState state(data);
        EXPECT_TRUE(state.setAnimation(animation, false)) << animation;
        // Frames count at 60 a second: frame 6 is 0.1 seconds in.
        state.advance(frame / 60);
        for (std::size_t i = 0; i < data->bones.size(); ++i)
            if (data->bones[i].name == bone)
                return state.getBone(static_cast<int>(i)).apply(inside);
        ADD_FAILURE() << "no bone " << bone;
        return {};
    }
    std::shared_ptr<const SkeletonData> data;
};

TEST_F(Figure, canDoAllThatTheGameShows)
{
    std::istringstream lines(files().readText(SOURCE_DIR "/package/tables/animation.table"));
    int found = 0;
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        int type, locked;
        std::string name;
        if (!(words >> type >> locked >> name))
            continue;
        ++found;
        EXPECT_TRUE(data->findAnimation(name)) << name;
    }
    // Keeps the test from passing when hardly a line of the table could be read.
    EXPECT_GT(found, 30);
}

// The strings are about 82 above the grip. A stroke's zone is where the game lets it hit.
TEST_F(Figure, meetsTheShuttleAtItsHeight)
{
    const struct {
        const char* name;
        float frame, lowest, highest;
    } strokes[] = {{"high", 6, 270, 360},    {"high", 10, 240, 360},  {"middle", 6, 120, 230},
                   {"middle", 10, 120, 240}, {"low", 6, 10, 110},     {"low", 10, 10, 130},
                   {"smash", 19, 270, 360},  {"smash", 24, 240, 360}, {"serve_long", 6, 170, 270}};
    for (const auto& stroke : strokes) {
        // The offset is along the bone's own y axis, so it turns with the racket.
        const Vec2 strings = boneAt(stroke.name, stroke.frame, "racket", {0, -82});
        EXPECT_GT(strings.y, stroke.lowest) << stroke.name << " " << stroke.frame;
        EXPECT_LT(strings.y, stroke.highest) << stroke.name << " " << stroke.frame;
    }
}

TEST_F(Figure, standsStillWhenTheGameDoesNotMoveIt)
{
    for (const char* name : {"stand_Exhibition", "ready", "serve_ready_long", "serve_ready_short"})
        for (const char* foot : {"left_foot", "right_foot"})
            for (int frame = 0; frame < 60; frame += 3) {
                const Vec2 toes{22, -15};
                const Vec2 start = boneAt(name, 0, foot, toes),
                           now = boneAt(name, frame, foot, toes);
                // x is compared with frame 0, as a foot may stand anywhere; y is compared with 0
                // itself, so a foot that hovers evenly fails too.
                EXPECT_NEAR(now.x, start.x, 1) << name << " " << frame;
                EXPECT_NEAR(now.y, 0, 1) << name << " " << frame;
            }
}

} // namespace
