#pragma once

#include "Classes/Scenes/MainMenu/PanelToCome.h"

// The player's account and record.
// NOT_BUILT_YET: that panel.
class MenuProfile : public PanelToCome {
public:
    static MenuProfile* create() { return engine::make<MenuProfile>(); }
};
