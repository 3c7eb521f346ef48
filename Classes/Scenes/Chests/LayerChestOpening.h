#pragma once

#include "Classes/Core/CsbNode.h"
#include "Classes/Economy/ChestRewardData.h"

#include <functional>
#include <string>
#include <vector>

// Shows what was in a chest. The player has it already.
// NOT_BUILT_YET: the pictures; it closes at once.
class LayerChestOpening : public CsbLayer_abstract {
public:
    // The second is the look of the chest, see ChestInfoModel.
    static LayerChestOpening* create(const std::vector<ChestRewardData>& /*rewards*/,
                                     const std::string& /*chestScene*/)
    {
        return engine::make<LayerChestOpening>();
    }
    void onEnter() override
    {
        CsbLayer_abstract::onEnter();
        runAction(engine::call([this] {
            const engine::Ptr<LayerChestOpening> alive(this);
            if (closeCallback)
                closeCallback();
            removeFromParent();
        }));
    }
    // Whether it may offer the diamonds twice for a video.
    void setShouldGetDoubleGemsThroughWatchVideo(bool) {}

    std::function<void()> closeCallback;
};
