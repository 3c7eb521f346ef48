#include "Classes/Match/TryAgainLayer.h"

#include "tests/Classes/Online.h"

TEST(TryAgain, LaterOffersCostMore)
{
    const struct {
        const char* name;
        int retries;
        bool hasVideo, offline, isVideo, hasBooster;
        int diamonds;
    } cases[] = {
        {"a video first", 0, true, false, true, false, 0},
        {"the last video brings a drink", 2, true, false, true, true, 0},
        {"then diamonds", 3, true, false, false, true, 5},
        {"more each time", 4, true, false, false, true, 10},
        {"without a video the first is free", 0, false, false, false, false, 0},
        {"and the next one is not", 1, false, false, false, false, 5},
        {"offline nobody pays", 7, true, true, true, true, 0},
    };
    for (const auto& c : cases) {
        const RetryPrice price = getRetryPrice(c.retries, c.hasVideo, c.offline);
        EXPECT_EQ(price.isVideo, c.isVideo) << c.name;
        EXPECT_EQ(price.hasBooster, c.hasBooster) << c.name;
        EXPECT_EQ(price.diamonds, c.diamonds) << c.name;
    }
}

using TryAgainOffer = OnlineNode;

TEST_F(TryAgainOffer, TheFreeOneGrantsItsBoosterUnseen)
{
    bool boosted = false;
    TryAgainLayer* offer = TryAgainLayer::create(0);
    offer->retryCallback = [&](bool withBooster) { boosted = withBooster; };
    show(offer);
    EXPECT_FALSE(shown("propText1"));
    tap("yesBtn");
    pass(0.2f);
    EXPECT_TRUE(boosted);
}
