#include "Classes/Core/CommonUtils.h"
#include "Classes/Economy/OpenChestAwardDistributeManager.h"
#include "tests/Classes/Economy/Purse.h"

#include <algorithm>

namespace {

using Manager = OpenChestAwardDistributeManager;

struct ChestRewards : Purse {};

TEST_F(ChestRewards, WhatTheServerGrantsIsThePlayersAndShows)
{
    data().initUserInfo_network();
    expectSameOnBothEnds();
    bool success = false;
    Manager::Rewards rewards;
    Manager::distributeAwards_openChestDirectly_v1_network(
        4, [&](bool opened, const Manager::Rewards& found) {
            success = opened;
            rewards = found;
        });
    pass(0.1f);
    ASSERT_TRUE(success);
    EXPECT_TRUE(std::ranges::any_of(rewards, [](const ChestRewardData& reward) {
        return reward.imageName == "Icon-Golds.png" && reward.count >= 900;
    }));
    expectSameOnBothEnds();

    std::vector<bool> answers;
    for (int chest : {-1, 12345})
        CommonUtils::popUpLayerChestOpeningAndDistributeAwards_network(
            chest, {}, [&](bool opened) { answers.push_back(opened); }, true);
    pass(0.1f);
    EXPECT_EQ(answers, (std::vector{false, false}));
    expectSameOnBothEnds();
}

TEST_F(ChestRewards, TheDevicesLuckKeepsToTheDesign)
{
    ChestInfoModel chest = ChestInfoModel::read(1);
    EXPECT_EQ(chest.unlockTime, 7200);
    chest.coins = {100, 5, 5};
    chest.tickets = {100, 0, 0};
    chest.diamonds = {};
    chest.equipPieces = {100, 2, 3};
    chest.equipQuality = {{100, 1, 1}, 77}; // no item is that good
    const int coinsBefore = data().getUserInfo().CoinsNum;
    const Manager::Rewards rewards = Manager::distributeAwards(chest);
    ASSERT_EQ(rewards.size(), 2u);
    EXPECT_EQ(rewards[0].count, 5);
    EXPECT_EQ(data().getUserInfo().CoinsNum, coinsBefore + 5);
    EXPECT_EQ(rewards[1].imageName, "equipmentsCOIN.png");
    EXPECT_EQ(ChestInfoModel::read(12345).chestId, -1);
}

} // namespace
