/*
 * Checks the way from a shuttle near a player to the speed it leaves with. The hit areas turn its
 * place, seen from the player's feet, into a height and a quality; these and the wanted distance
 * choose a line of the launch table, and from that line a launch is taken. Each step is tested by
 * itself and then the whole stroke. Both sides must behave as exact mirrors.
 */
#include "Classes/Versus/Rules/ImpulseCaculate_FixedPoint.h"
#include "tests/Classes/Versus/Rules/TestRules.h"

#include <gtest/gtest.h>

namespace {

using Act = EN_HIT_ACT_TYPE;
using Endurance = EN_CHARACTER_ENDURANCE_STATE;
using Height = EN_HitAreaHeight;
using Quality = EN_HitQuality;

constexpr FixedPoint_Vec2 at(std::int64_t x, std::int64_t y)
{
    return {toFixed(x), toFixed(y)};
}

struct Met {
    const char* name;
    Endurance endurance;
    // Counts forward towards the net and up from the feet, so one entry serves both sides.
    FixedPoint_Vec2 fromFeet;
    Height height;
    Quality quality;
};

// The left player at -300; the right one sees the same in a mirror.
TEST(FixedPointHitArea, TellsHowWellTheShuttleIsMet)
{
    const Met cases[] = {
        {"on the edge, the higher and the worse", Endurance::normal, at(0, 110), Height::middle,
         Quality::badBack},
        {"well", Endurance::normal, at(20, 150), Height::middle, Quality::good},
        {"best", Endurance::normal, at(70, 200), Height::high, Quality::perfect},
        {"best, tired", Endurance::tired, at(70, 200), Height::high, Quality::good},
        {"exhausted", Endurance::exhausted, at(70, 50), Height::low, Quality::badFront},
        {"exhausted, behind him", Endurance::exhausted, at(-10, 50), Height::low, Quality::badBack},
    };
    for (const Met& met : cases)
        for (const Side side : {Side::left, Side::right}) {
            SCOPED_TRACE(met.name);
            // Mirrors feet and offset alike. For the offset (20, 150) the left player at -300 gets
            // a shuttle at (-280, 340), the right one at 300 gets it at (280, 340).
            const int forward = side == Side::left ? 1 : -1;
            const Hitter hitter{side, at(forward * -300, 190), true, met.endurance};
            const FixedPoint_Vec2 shuttle =
                hitter.feet + FixedPoint_Vec2{forward * met.fromFeet.x, met.fromFeet.y};
            const auto contact = checkCollision_normalHit(getTestRules(), hitter, shuttle);
            // Ends the test when there is no contact, since the lines below read from it.
            ASSERT_TRUE(contact);
            EXPECT_EQ(contact->height, met.height);
            EXPECT_EQ(contact->quality, met.quality);

            Hitter other = hitter;
            // The same shuttle within the same reach gives no contact when it isn't his turn.
            other.isHisTurn = false;
            EXPECT_FALSE(checkCollision_normalHit(getTestRules(), other, shuttle));
        }
    // Above the net it is on nobody's side.
    EXPECT_FALSE(
        checkCollision_normalHit(getTestRules(), {Side::left, at(-90, 190), true}, at(0, 300)));
}

TEST(FixedPointHitArea, ASwingAtNothingStillFitsTheHeight)
{
    // It isn't his turn and the shuttle is far off on the other side, so no contact is possible
    // and only the height can choose the animation.
    const Hitter waiting{Side::left, at(-300, 190), false};
    const std::pair<FixedPoint_Vec2, int> cases[] = {
        {at(300, 500), 14}, {at(300, 350), 24}, {at(300, 220), 15}};
    for (const auto& [shuttle, animation] : cases)
        EXPECT_EQ(predictAnim_normalHit(getTestRules(), waiting, shuttle), animation);
    // Without a shuttle he swings as at one of middle height.
    EXPECT_EQ(predictAnim_normalHit(getTestRules(), waiting, std::nullopt), 24);
}

TEST(ImpulseCaculate, DrawsTheSameLuckEverywhere)
{
    // A range of one value gives that value whatever the seed.
    EXPECT_EQ(getRandomIntegerWithSeedWithinRange(5, 5, 77), 5);
    EXPECT_EQ(getRandomIntegerWithSeedWithinRange(0, 9, 0), 1);
    // Beyond 32 bits it wraps, and never leaves the range.
    EXPECT_EQ(getRandomIntegerWithSeedWithinRange(0, 100, 60'000), 47);
    EXPECT_EQ(calculateHorizontalDistance(0, at(-400, 300), Act::longHit, false), toFixed(760));
}

TEST(ImpulseCaculate, FindsTheLaunchThatFliesFarEnough)
{
    const FixedPoint_Vec2 shuttle = at(-180, 332);
    const auto line =
        getImpusleMapInex(shuttle, 33816576, Act::shortHit, Height::middle, Quality::good);
    // The line is optional, so this also fails when none was found.
    ASSERT_EQ(line, 6);
    // The launch found flies at least as far as asked: 516 is wanted, and the entry reaches about
    // 532.5. For 556 in the same line it is about 566.
    EXPECT_EQ(findLaunch(getTestRules().lines[6], shuttle, 33816576)->first, 34895343);
    EXPECT_EQ(findLaunch(getTestRules().lines[6], shuttle, 36438016)->first, 37097708);
    EXPECT_EQ(findLaunch(getTestRules().lines[5], at(-315, 332), 45285376)->first, 45955598);
    // Farther than any: the shortest
    EXPECT_EQ(findLaunch(getTestRules().lines[0], shuttle, toFixed(5000))->first, 3427654);
    // An empty line has not even a shortest launch, so callers must expect null.
    EXPECT_EQ(findLaunch({}, shuttle, 0), nullptr);

    EXPECT_EQ(getImpusleMapInex(shuttle, toFixed(430), Act::longHit, Height::low, Quality::good),
              5);
    // No line suits a jump smash from this high up, and the index stays empty.
    EXPECT_EQ(getImpusleMapInex(at(-180, 700), 0, Act::jumpSmash, Height::smash, Quality::good),
              std::nullopt);
}

TEST(ImpulseCaculate, AStrokeFliesToTheOtherSideAndOnlyFromTheOwn)
{
    const Contact contact{Height::middle, Quality::good, toFixed(1)};
    // Puts the shuttle 150 straight above the feet and leaves the rest equal, so two calls differ
    // only in side and place.
    const auto strike = [&](Side side, std::int64_t x) {
        return calculateStroke(getTestRules(), {side, at(x, 190), true}, Act::longHit, contact,
                               at(x, 340), 1);
    };
    const auto fromLeft = strike(Side::left, -200), fromRight = strike(Side::right, 200);
    ASSERT_TRUE(fromLeft && fromRight);
    EXPECT_GT(fromLeft->speed.x, 0);
    // Equal to the last bit: only the sign of x differs.
    EXPECT_EQ(fromRight->speed, (FixedPoint_Vec2{-fromLeft->speed.x, fromLeft->speed.y}));
    // Here the striker and the shuttle are 5 beyond the net, where he gets no stroke.
    EXPECT_FALSE(strike(Side::right, -5));
    EXPECT_FALSE(strike(Side::left, 5));
}

} // namespace
