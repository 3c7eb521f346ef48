#include "Classes/Core/RandomCenter.h"

#include <set>

#include <gtest/gtest.h>

namespace {

TEST(RandomCenter, streamsCycleThroughAllButTheLastValue)
{
    RandomCenter random(7);
    EXPECT_EQ(random.getRandOfEvent(0), 0) << "before the limit is set";
    random.setInitialedIndex(30);
    const int stream = random.addEvent(0);
    EXPECT_EQ(stream, 1);
    std::set<int> drawn;
    for (int i = 0; i < 29; ++i) {
        const int value = random.getRandOfEvent(stream);
        EXPECT_EQ(value, random.getRandInt(i));
        drawn.insert(value);
    }
    EXPECT_EQ(drawn.size(), 29u);
    EXPECT_EQ(random.getRandOfEvent(stream), random.getRandInt(0));
}

TEST(RandomCenter, aStreamThatStartsBeyondTheValuesBeginsWithNothing)
{
    for (int limit : {30, 1000000}) {
        RandomCenter random(7);
        random.setInitialedIndex(limit);
        const int stream = random.addEvent(50);
        EXPECT_EQ(random.getRandOfEvent(stream), 0);
        EXPECT_EQ(random.getRandOfEvent(stream), random.getRandInt(0));
    }
}

TEST(RandomCenter, scaledDrawsReachNinetyFive)
{
    RandomCenter random(7);
    random.setInitialedIndex(30);
    random.setRandInt(0, 29);
    random.setRandInt(1, 1);
    EXPECT_EQ(random.getRandOfEvent(0, true), 95);
    EXPECT_EQ(random.getRandOfEvent(0, true), 3);
}

} // namespace
