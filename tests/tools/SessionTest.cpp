#include "tools/sessions/Session.h"

#include <gtest/gtest.h>

// The tool plays hundreds.
TEST(Session, APlayerKeepsEverythingOverABadLine)
{
    for (const unsigned seed : {1, 2, 3, 4, 5})
        EXPECT_EQ(playSession(seed), "") << "seed " << seed;
}

TEST(Session, NonsenseFromTheServerKeepsNobodyForEver)
{
    for (const unsigned seed :
         {1, 2, 9396}) // the last one was told a message number past all others
        EXPECT_EQ(playHostileSession(seed), "") << "seed " << seed;
}
