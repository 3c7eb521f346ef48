#pragma once

#include "Classes/Core/CsbNode.h"

// The row of chest slots on the main menu. Its file is 1136 wide and stands in the middle.
// NOT_BUILT_YET: chests; the row is empty.
class MenuChest5 : public CsbLayer_abstract {
public:
    static MenuChest5* create() { return engine::make<MenuChest5>(); }
};
