#pragma once

#include "Classes/Economy/ChestInfoModel.h"
#include "Classes/Economy/ChestRewardData.h"

#include <functional>
#include <vector>

// Opens chests. Whoever gives the player one calls this: what it holds is his by the time the
// callback runs, and the callback gets what there is to show. Without success he got nothing.
class OpenChestAwardDistributeManager {
public:
    using Rewards = std::vector<ChestRewardData>;
    using Opened = std::function<void(bool success, const Rewards& rewards)>;

    // One that never waited in a slot: from the shop, a task, a new level. With the request may
    // leave what it is the reward for, see WWebSocketUtils::sendTogether.
    static void distributeAwards_openChestDirectly_v1_network(int chestId, const Opened& done);
    // The same, and the opening screen over the running scene. `closed` runs when the player leaves
    // it. Nothing shows without success.
    static void distributeAwardsAndPopOutOpenChestLayerWithChestId_network(
        int chestId, const std::function<void(bool success)>& done,
        const std::function<void()>& closed = {}, bool mayDoubleDiamonds = true);

    // What the last one of these held, to be shown only
    static Rewards getLastChest();

    // The one that waits in a slot, which is empty then. Before its time that costs diamonds.
    static void distributeAwards_openChestAtMenuChestScene_network(int slot, const Opened& done);

    // Without the server, with the device's luck.
    static Rewards distributeAwards(const ChestInfoModel& chest);
    static void
    distributeAwardsAndPopOutOpenChestLayerWithChestId(int chestId,
                                                       const std::function<void()>& closed = {});
};
