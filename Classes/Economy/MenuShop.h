#pragma once

#include "Classes/Scenes/MainMenu/PanelToCome.h"

// The shop.
// NOT_BUILT_YET: that panel.
class MenuShop : public PanelToCome {
public:
    // Where it opens.
    enum EN_SCROLL_POSITION_WHEN_ENTER_SHOP { coins = 1, diamonds = 2, tickets = 3 };
    static MenuShop* create(EN_SCROLL_POSITION_WHEN_ENTER_SHOP) { return engine::make<MenuShop>(); }
};
