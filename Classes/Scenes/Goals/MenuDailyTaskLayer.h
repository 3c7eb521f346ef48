#pragma once

#include "Classes/Scenes/Common/BaseLayer.h"

class MenuTask;
namespace engine {
class ListView;
}

// The day's tasks: the chest that their points open, and below it each task with its reward. At
// midnight the next tasks come by themselves. The long-term tasks are a tap away.
class MenuDailyTaskLayer : public BaseLayer {
public:
    static MenuDailyTaskLayer* createAndInitFromCsb() { return engine::make<MenuDailyTaskLayer>(); }
    bool init() override;
    void onExit() override;

private:
    void fillList();
    void refresh();
    void showLongTermTasks(bool shown);

    engine::ListView* list = nullptr; // children
    MenuTask* longTerm = nullptr;     // null until it is first shown
};
