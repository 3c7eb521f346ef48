#include "Classes/Economy/IapDiamondsModel.h"
#include "Classes/Economy/TicketChestUtil.h"
#include "Classes/Scenes/Common/PopUpConfirmLayer.h"
#include "Classes/Scenes/Shop/IapNewSystemUtil.h"
#include "Classes/Scenes/Shop/IapOptions.h"
#include "tests/Classes/Economy/Purse.h"

namespace {

using Offers = IapNewSystemUtil;

struct Lacking : Purse {
    std::string text(const std::string& name)
    {
        auto* text = dynamic_cast<engine::Text*>(find(name));
        return text ? text->getString() : "";
    }
    // Where he stands after the tap on the only button, or the first of two.
    void buy()
    {
        pass(0.5f);
        tap("BuyBtn");
        pass(0.5f);
    }
};

TEST_F(Lacking, CoinsAreOfferedForDiamondsAndBoughtOnce)
{
    own(900, 100);
    Offers::popUpTipsWhenNotEnoughCoins_withCountOfCoinsToConsume(900, nullptr);
    pass(0.5f);
    EXPECT_FALSE(find("BuyBtn"));
    Offers::popUpTipsWhenNotEnoughCoins_withCountOfCoinsToConsume(1001, nullptr);
    pass(0.5f);
    EXPECT_EQ(text("TopLeftText"), "+101");
    EXPECT_EQ(text("BuyBtnText"), "5");
    tap("BuyBtn");
    if (find("BuyBtn"))
        tap("BuyBtn");
    pass(0.5f);
    EXPECT_FALSE(find("BuyBtn"));
    expectBoth(1001, 95, 0);
}

TEST_F(Lacking, WhoCannotPayEitherIsLedToTheStore)
{
    own(0, 3);
    Offers::popUpTipsWhenNotEnoughCoins_withCountOfCoinsToConsume(100, nullptr);
    buy();
    expectBoth(0, 3, 0);
    EXPECT_TRUE(findOfKind<IapDiamondsLargePileNode>(scene, "IapDiamondsLargePile"));
}

TEST_F(Lacking, TicketsCostCoinsOrDiamonds)
{
    own(3000, 0);
    Offers::popUpTipsWhenNotEnoughTickets_withCountOfTicketsToConsume(3, nullptr);
    buy();
    expectBoth(0, 0, 3);
    own(0, 120);
    Offers::popUpTipsWhenNotEnoughTickets_withCountOfTicketsToConsume(3, nullptr);
    buy();
    expectBoth(0, 0, 3);
}

TEST_F(Lacking, TheSixthTicketChestOfADayCostsDiamonds)
{
    own(5 * 2700 + 2699, 108);
    int sold = 0, shortOfDiamonds = 0;
    const auto buyOne = [&] {
        TicketChestUtil::buyTicketChest(
            {}, [&] { ++shortOfDiamonds; }, [&](bool success) { sold += success; });
        pass(0.5f);
    };
    for (int chest = 1; chest <= 5; ++chest) {
        EXPECT_FALSE(TicketChestUtil::getPrice().inDiamonds) << chest;
        buyOne();
    }
    buyOne();
    buyOne();
    EXPECT_EQ(sold, 6);
    EXPECT_EQ(shortOfDiamonds, 1);
    EXPECT_EQ(data().getUserInfo().CoinsNum, 2699);
    EXPECT_EQ(data().getUserInfo().DiamondsNum, 0);
    expectSameOnBothEnds();
}

TEST(DiamondPacks, TheOfferStartsWithThePackThatIsEnough)
{
    const std::map<int, std::vector<int>> offers = {
        {60, {60, 130}}, {61, {130, 360}}, {1600, {1600, 4600}}, {1601, {4600}}, {9999, {4600}}};
    for (const auto& [needed, amounts] : offers) {
        std::vector<int> offered;
        for (const auto& pack : FactoryOfIapDiamondsModel::getIapDiamondsModelVector(needed))
            offered.push_back(pack.amount);
        EXPECT_EQ(offered, amounts) << needed;
    }
}

} // namespace
