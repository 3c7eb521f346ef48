/*
 * Plays simulated customers with fixed seeds. Two tests pass when the returned problem text is
 * empty; the third steps one month through eight days in a temporary folder and checks each day's
 * report.
 */
#include "tests/engine/TemporaryFolder.h"
#include "tools/economy/Customers.h"
#include "tools/economy/Month.h"
#include "tools/economy/Spree.h"

#include <gtest/gtest.h>

// The tool plays thousands.
TEST(Economy, EveryTradeIsFairWhateverEndsTheGame)
{
    for (const unsigned seed : {1, 2, 3, 4, 5}) // one for each time of the year
        EXPECT_EQ(playSpree(seed), "") << "seed " << seed;
}

// The tool keeps thousands.
TEST(Economy, EverybodyGetsWhatHePaidWhoeverPlaysNext)
{
    for (const unsigned seed : {1, 2})
        EXPECT_EQ(keepStoreBooks(seed).problem, "") << "seed " << seed;
}

// The tool prints a month.
TEST(Economy, SomebodyWithThreeMatchesADayCanAlwaysBuySomething)
{
    const TemporaryFolder folder;
    Month month(folder.path, 1, 3);
    int sinceBought = 0;
    for (int day = 1; day <= 8; ++day) {
        SCOPED_TRACE("day " + std::to_string(day));
        const DayReport report = month.playDay();
        EXPECT_GT(report.affordable, 0);
        EXPECT_LT(report.coins, 10'000) << "nothing left to want";
        // Counts the days in a row without a purchase. A day with one sets it back to 0, so two
        // empty days pass and a third fails.
        sinceBought = report.bought() ? 0 : sinceBought + 1;
        EXPECT_LT(sinceBought, 3);
        if (day == 1) {
            EXPECT_GT(report.upgrades, 0);
        }
    }
}
