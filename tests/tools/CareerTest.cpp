/*
 * Runs each simulation with a few fixed seeds and takes an empty string as success; a failure
 * prints the returned text and the seed.
 */
#include "tools/career/Runs.h"

#include <gtest/gtest.h>

// The tool plays thousands.
TEST(Career, TournamentsOnABadLineEndWithOneChampionAndOnePrize)
{
    for (const unsigned seed : {1, 3, 5})
        EXPECT_EQ(playTournaments(seed, 12), "") << "seed " << seed;
}

TEST(Career, WorldCupsOnABadLineLoseNoFeeNoMatchAndNoPrize)
{
    for (const unsigned seed : {1, 2})
        EXPECT_EQ(playWorldCups(seed, 12), "") << "seed " << seed;
}
