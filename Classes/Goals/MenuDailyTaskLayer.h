#pragma once

#include "Classes/Core/BaseLayer.h"

namespace engine {
class ListView;
}

// The day's tasks: the chest that their points open, and below it each task with its reward. At
// midnight the next tasks come by themselves.
class MenuDailyTaskLayer : public BaseLayer {
public:
    static MenuDailyTaskLayer* createAndInitFromCsb() { return engine::make<MenuDailyTaskLayer>(); }
    bool init() override;
    void onExit() override;

private:
    void fillList();
    void refresh();

    engine::ListView* list = nullptr; // a child
};
