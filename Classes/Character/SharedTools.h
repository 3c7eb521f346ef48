#pragma once

#include "Classes/Character/Equip.h"

// What more than one reward needs.
class SharedTools {
public:
    // Gives the player the item, puts it on and celebrates. Who has it already gets its pieces.
    static void getEquip(EquipType kind, int ID, const std::function<void(bool success)>& done);
};
