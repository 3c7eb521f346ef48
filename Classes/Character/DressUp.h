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

// Dresses figures. A picture that isn't there leaves the figure as it was.
class DressUp {
public:
    static void setPlayerDress(engine::Skeleton* figure, const PlayerDressData& dress);

    // One piece, of any kind. A skin is a whole outfit.
    static void wear(engine::Skeleton* figure, const Equip& item, const Looks& looks);
    // Bare, in a skin colour.
    static void setBody(engine::Skeleton* figure, const std::string& colour, bool isMale);
    static void setSkin(engine::Skeleton* figure, int skinID, const Looks& looks);

    // The picture of an item for menus.
    static std::string getEquipIconSpriteFrameName(EquipType kind, int ID);
};
