#include "engine/skeleton/SkeletonState.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

const char* const arm = R"({
  "bones": [{"name": "root"}, {"name": "arm", "parent": "root", "x": 10, "rotation": 90}],
  "slots": [{"name": "hand", "bone": "arm", "attachments": [
    {"name": "hand", "width": 4, "height": 4}, {"name": "fist", "width": 4, "height": 4}]}],
  "animations": {
    "wave": {"duration": 1, "bones": {"arm": {"x": [0, 10, 1, 30]}},
             "slots": {"hand": [0, "hand", 0.5, "fist"]}},
    "turn": {"duration": 1, "bones": {"arm": {"rotation": [0, 350]}}, "slots": {}},
    "back": {"duration": 1, "bones": {"arm": {"rotation": [0, 10]}}, "slots": {}}
  }})";

std::shared_ptr<const SkeletonData> data()
{
    std::string wrong;
    auto made = SkeletonData::parse(arm, "hand = equips/white/hand.png\n", wrong);
    EXPECT_TRUE(made) << wrong;
    return made;
}

TEST(Skeleton, movesBonesAndSwapsAttachments)
{
    SkeletonState state(data());
    EXPECT_EQ(state.getData().slots[0].attachments[0].picture, "equips/white/hand.png");
    ASSERT_TRUE(state.setAnimation("wave", false));
    state.advance(0.5f);
    EXPECT_FLOAT_EQ(state.getBone(1).tx, 20);
    EXPECT_EQ(state.getAttachment(0), 1);
    state.advance(9);
    EXPECT_FLOAT_EQ(state.getBone(1).tx, 30);
    state.setToSetupPose();
    EXPECT_FLOAT_EQ(state.getBone(1).tx, 10);
}

TEST(Skeleton, reportsEveryPassButNeverAnAnimationSetByTheListener)
{
    SkeletonState state(data());
    std::vector<std::string> ended;
    state.setCompletionListener([&] {
        ended.push_back(state.getAnimation());
        if (ended.size() == 3)
            state.setAnimation("turn", false);
    });
    state.setAnimation("wave", true);
    state.advance(1.2f);
    EXPECT_EQ(ended.size(), 1u);
    // Enough time for several passes more; the third report changes what plays.
    state.advance(5);
    EXPECT_EQ(ended.size(), 3u);
    EXPECT_EQ(state.getAnimation(), "turn");
    EXPECT_EQ(state.getTime(), 0);
    state.advance(1);
    state.advance(1);
    EXPECT_EQ(ended.size(), 4u) << "an animation that doesn't loop ends once";
}

TEST(Skeleton, mixesOneWayAndTheShortWayRound)
{
    SkeletonState state(data());
    ASSERT_TRUE(state.setMix("turn", "back", 1));
    state.setAnimation("turn", true);
    state.setAnimation("back", true);
    EXPECT_NEAR(state.getBone(1).b, std::sin(-10 * 3.14159 / 180), 1e-4);
    state.advance(0.5f);
    EXPECT_NEAR(state.getBone(1).b, 0, 1e-4);
    EXPECT_NEAR(state.getBone(1).a, 1, 1e-4);
    state.setAnimation("turn", true);
    EXPECT_NEAR(state.getBone(1).b, std::sin(-10 * 3.14159 / 180), 1e-4) << "no mix back";
}

TEST(Skeleton, keepsSlotColoursAndStandsStillAtTimeScaleZero)
{
    SkeletonState state(data());
    state.setAnimation("wave", true);
    EXPECT_TRUE(state.setSlotColor("hand", {255, 255, 255, 0}));
    state.advance(0.6f);
    EXPECT_EQ(state.getSlotColor(0).a, 0);
    state.setTimeScale(0);
    state.advance(0.2f);
    EXPECT_FLOAT_EQ(state.getTime(), 0.6f);
}

TEST(Skeleton, refusesUnknownNamesAndBrokenFiles)
{
    SkeletonState state(data());
    state.setAnimation("wave", true);
    EXPECT_FALSE(state.setAnimation("swim", true));
    EXPECT_EQ(state.getAnimation(), "wave");
    EXPECT_FALSE(state.setMix("wave", "swim", 1));
    EXPECT_FALSE(state.setSlotColor("fin", {}));

    for (const char* broken : {"", "[]", R"({"bones": [{"name": "a", "parent": "b"}]})",
                               R"({"bones": [], "slots": [{"name": "a", "bone": "b"}]})",
                               R"({"bones": [], "slots": [], "animations": {"a": {}}})"}) {
        std::string wrong;
        EXPECT_FALSE(SkeletonData::parse(broken, "", wrong)) << broken;
        EXPECT_NE(wrong, "");
    }
}

} // namespace
