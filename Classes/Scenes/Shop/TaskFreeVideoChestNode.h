#pragma once

#include "Classes/Economy/ChestVideoFreeDataManager.h"
#include "Classes/Economy/ShopSystemTimer.h"
#include "Classes/Scenes/Common/CsbNode.h"

// A button outside the shop that shows when its next free chest comes, and leads there.
class TaskFreeVideoChestNode : public CsbNode_abstract, public ShopSystemTimerProtocol {
public:
    static TaskFreeVideoChestNode* create() { return engine::make<TaskFreeVideoChestNode>(); }
    ~TaskFreeVideoChestNode() override;
    void initAfterLoadFromCsb();

    void shopSystemTimer_refresh() override;

private:
    // Its state, and whether there is a chest left to get
    std::pair<ChestVideoFreeDataManager::State, bool> shown{ChestVideoFreeDataManager::waiting,
                                                            false};
};
