#pragma once

#include "Classes/Scenes/Common/BaseLayer.h"

class LoadEffect;

// The chest that the points of tasks open.
class TaskRewardChestPanelNode : public BaseNode {
public:
    static TaskRewardChestPanelNode* create() { return engine::make<TaskRewardChestPanelNode>(); }
    bool init() override;
    void refreshWhenGetPoints();

private:
    void refreshUI();
    void getRewardBtnClicked();

    engine::Timeline* timeline = nullptr; // runs on the root
    LoadEffect* chest = nullptr;          // a child
    int shownChest = -1;
};
