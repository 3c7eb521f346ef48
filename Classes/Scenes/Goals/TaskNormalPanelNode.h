#pragma once

#include "Classes/Goals/TaskReward.h"
#include "Classes/Scenes/Common/BaseLayer.h"

struct UserTaskInfoModel;

// One task on the daily screen: what it asks for, how far the player is, and what it gives. A daily
// task can be changed for another one; the others lead to where they are done.
class TaskNormalPanelNode : public BaseNode {
public:
    // Its reward was taken.
    using Taken = std::function<void(TaskNormalPanelNode*)>;

    static TaskNormalPanelNode* create(TaskKind kind, int index, Taken taken)
    {
        return engine::make<TaskNormalPanelNode>(kind, index, std::move(taken));
    }
    bool init(TaskKind kind, int index, Taken taken);
    TaskKind getKind() const { return kind; }
    void refreshUI();

private:
    using BaseNode::init;
    void showTask(const UserTaskInfoModel& task);
    void changeToNextTaskState();
    void tapped();
    void takeReward();
    void refreshBtnClicked();

    TaskKind kind = TaskKind::normal;
    int index = 0;
    Taken onTaken;
    engine::Timeline* timeline = nullptr; // runs on the root
};
