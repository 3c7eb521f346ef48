#pragma once

#include "Classes/Character/Dress.h"
#include "Classes/Character/Equip.h"

#include <string>

namespace engine {
class Skeleton;
}

// All that a figure wears, as IDs of items. Skin 0 is no outfit.
struct PlayerDressData {
    int racket = 0, head = 0, shirt = 0, pants = 0, socks = 0, shoes = 0, skin = 0;
    bool isMale = true;
    std::string skinColor, hairColor;
};

// What a figure changes for the items that it wears.
class DressUp {
public:
    // One piece, of any kind. A skin is a whole outfit.
    static Dress wear(const Equip& item, const Looks& looks);
    // No change for no outfit.
    static Dress wearSkin(int skinID, const Looks& looks);

    // In Scenes/DressingRoom/Figure.cpp. A picture that isn't there leaves the figure as it was.
    static void putOn(engine::Skeleton* figure, const Dress& dress);
    static void setPlayerDress(engine::Skeleton* figure, const PlayerDressData& dress);

    // The picture of an item for menus.
    static std::string getEquipIconSpriteFrameName(EquipType kind, int ID);
};
