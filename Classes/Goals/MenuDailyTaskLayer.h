#pragma once

#include "Classes/Scenes/MainMenu/PanelToCome.h"

// The day's tasks.
// NOT_BUILT_YET: that panel.
class MenuDailyTaskLayer : public PanelToCome {
public:
    static MenuDailyTaskLayer* createAndInitFromCsb() { return engine::make<MenuDailyTaskLayer>(); }
};
