#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"

#include <functional>

// Thanks a player whose progress comes from a much older version of the game.
class UpgradeRewardsManager {
public:
    enum EN_UPGRADE_REWARDS_STATE { none, waiting, taken };
    static EN_UPGRADE_REWARDS_STATE getUpgradeRewardsState();
    static void setUpgradeRewardsState(EN_UPGRADE_REWARDS_STATE state);

    // Shows the reward, if one waits, once while the game runs; then `closed` hears which button
    // took it. False when nothing shows.
    static bool judgeAndReceiveUpgradeRewards(const std::function<void(int button)>& closed);
    static int getTickets(int level);
};

// The reward. It is granted whichever way the player closes it, and once.
class PopUpConfirm_upgradeRewards : public BaseLayer {
public:
    static constexpr int coins = 5000;

    static bool createAndAddToRunningScene(const std::function<void(int button)>& closed);
    static PopUpConfirm_upgradeRewards* create()
    {
        return engine::make<PopUpConfirm_upgradeRewards>();
    }
    bool init() override;

private:
    void btnCallBack(int button);

    std::function<void(int)> closed;
    int tickets = 0;
    bool collecting = false;
    BackKeyEntry backKey;
};
