#pragma once

#include "Classes/Scenes/MainMenu/PanelToCome.h"

class Protocol_UserTreasureUI;

// What the player wears, and what he could.
// NOT_BUILT_YET: that panel, whose files the main menu will load ahead.
class MenuTrain5 : public PanelToCome {
public:
    static MenuTrain5* create(Protocol_UserTreasureUI*) { return engine::make<MenuTrain5>(); }
};
