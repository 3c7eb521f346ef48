#pragma once

#include "Classes/Scenes/MainMenu/PanelToCome.h"

// The player's trophies.
// NOT_BUILT_YET: that panel.
class MenuTrophy : public PanelToCome {
public:
    static MenuTrophy* create() { return engine::make<MenuTrophy>(); }
};
