#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Economy/ChestRewardData.h"
#include "Classes/Scenes/Common/BaseLayer.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

class LoadEffect;

// Shows what was in a chest, one thing a tap. The player has it already; what he got flies to the
// main menu's counters when he leaves. May offer him the chest's diamonds a second time for a
// video.
class LayerChestOpening : public BaseLayer {
public:
    // The second is the look of the chest, see ChestInfoModel.
    static LayerChestOpening* create(const std::vector<ChestRewardData>& rewards,
                                     const std::string& chestScene)
    {
        return engine::make<LayerChestOpening>(rewards, chestScene);
    }
    bool init(const std::vector<ChestRewardData>& rewards, const std::string& chestScene);
    ~LayerChestOpening() override;

    std::function<void()> closeCallback;
    void setShouldGetDoubleGemsThroughWatchVideo(bool may) { mayDoubleDiamonds = may; }

private:
    using Layer::init;
    void initChest(const std::string& chestScene);
    void initRow();

    void tapped();
    void payOut(const ChestRewardData& reward);
    void showReward(const ChestRewardData& reward);
    void celebrate();
    void turnToBlocks(const ChestRewardData& reward);
    void keepInRow();
    void showCount();
    bool offerDoubleDiamonds();
    void watchVideo(int diamonds, engine::Node* popUp);
    void closeSoon();
    void close();

    std::vector<ChestRewardData> rewards;
    std::size_t shown = 0;
    bool mayDoubleDiamonds = true, busy = false;
    // Shared with the videos, which may end after the screen has.
    const std::shared_ptr<bool> isDoubled = std::make_shared<bool>(false);
    LoadEffect* chest = nullptr; // children
    LoadEffect* panel = nullptr;
    BackKeyEntry backKey;
};
