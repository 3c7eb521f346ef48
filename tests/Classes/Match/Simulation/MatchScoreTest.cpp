#include "Classes/Match/Simulation/MatchScore.h"

#include <gtest/gtest.h>

namespace {

void score(MatchScore& match, StandSide side, int points)
{
    for (int i = 0; i < points; ++i)
        match.score(side);
}

struct AnnouncedPoint {
    const char* name;
    MatchFormat format;
    // Sets won before
    int leftSets, rightSets;
    int left, right;
    PointKind kind;
};

constexpr MatchFormat longSets{3, 11}, oneSet{1, 5};

const AnnouncedPoint announced[] = {
    {"the first point of all", longSets, 0, 0, 0, 0, PointKind::common},
    {"one ahead, one to go", longSets, 0, 0, 10, 9, PointKind::gamePoint},
    {"far ahead", longSets, 0, 0, 10, 5, PointKind::gamePoint},
    {"a lead of two is still missing", longSets, 0, 0, 10, 10, PointKind::common},
    {"level later on", longSets, 0, 0, 13, 13, PointKind::common},
    {"the next point decides whatever the lead", longSets, 0, 0, 14, 14, PointKind::gamePoint},
    {"that point was played", longSets, 0, 0, 15, 14, PointKind::common},
    {"the only set", oneSet, 0, 0, 4, 1, PointKind::matchPoint},
    {"the second set, ahead in both", longSets, 1, 0, 10, 5, PointKind::matchPoint},
    {"the second set, only catching up", longSets, 0, 1, 10, 5, PointKind::gamePoint},
    {"the last set", longSets, 1, 1, 5, 10, PointKind::matchPoint},
};

TEST(MatchScore, announcesWhatTheNextPointMayEnd)
{
    for (const AnnouncedPoint& point : announced) {
        MatchScore match(point.format);
        for (int i = 0; i < point.leftSets; ++i, match.startSet(0))
            score(match, StandSide::left, point.format.points);
        for (int i = 0; i < point.rightSets; ++i, match.startSet(0))
            score(match, StandSide::right, point.format.points);
        // By turns, so that no set ends on the way.
        for (int i = 0; i < 30; ++i) {
            if (match.getPoints(StandSide::left) < point.left)
                match.score(StandSide::left);
            if (match.getPoints(StandSide::right) < point.right)
                match.score(StandSide::right);
        }
        EXPECT_EQ(match.whatComes(), point.kind) << point.name;
    }
}

} // namespace
