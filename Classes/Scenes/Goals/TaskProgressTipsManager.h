#pragma once

#include "Classes/Goals/TaskRecords.h"
#include "engine/scene/Node.h"

// Tells the player of a task's progress, on whatever screen he is: one notice after another. During
// a rally they wait.
class TaskProgressTipsManager {
public:
    static void showProgressWithTaskProgressModel(const TaskProgressModel& progress);
    static void destroyInstance();
};

// One notice. It leaves by itself.
class TaskProgressTipsShowAnimNode : public engine::Node {
public:
    static TaskProgressTipsShowAnimNode* create(const TaskProgressModel& progress)
    {
        return engine::make<TaskProgressTipsShowAnimNode>(progress);
    }
    bool init(const TaskProgressModel& progress);

private:
    using Node::init;
};
