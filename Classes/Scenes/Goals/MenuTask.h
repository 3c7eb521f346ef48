#pragma once

#include "Classes/Scenes/Common/BaseLayer.h"

namespace engine {
class ListView;
}

// The long-term tasks, the nearest to its goal first. A finished level is collected with a tap; a
// tap on another task tells what it asks for.
class MenuTask : public BaseLayer {
public:
    static MenuTask* create() { return engine::make<MenuTask>(); }
    bool init() override;
    // As it opens
    void resetUI();
    void showTaskInfo(int type);

private:
    void initTaskList();
    engine::ListView* list = nullptr; // a child
};

// One of them.
class TaskNode : public BaseNode {
public:
    static TaskNode* create(int type, MenuTask* menu) { return engine::make<TaskNode>(type, menu); }
    bool init(int type, MenuTask* menu);

private:
    using BaseNode::init;
    void setTaskNodeState();
    void tapped();

    int type = 0;
    MenuTask* menu = nullptr; // an ancestor
    engine::Timeline* timeline = nullptr;
};
