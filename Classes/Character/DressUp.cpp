#include "Classes/Character/DressUp.h"

namespace {

Equip item(EquipType kind, int ID)
{
    Equip item;
    item.init(kind, ID);
    return item;
}

} // namespace

Dress DressUp::wear(const Equip& item, const Looks& looks)
{
    const std::string name = item.getName();
    switch (item.getEquipType()) {
    case EquipType::Racket:
        return racketDress(name);
    case EquipType::Head:
        return headDress(name, looks);
    case EquipType::Shirt:
        return shirtDress(name, looks.isMale);
    case EquipType::Pants:
        return pantsDress({name, item.getSex()});
    case EquipType::Socks:
        return socksDress(name);
    case EquipType::Shoes:
        return shoesDress(name, looks.skinColor);
    case EquipType::Skin:
        return wearSkin(item.getEquipID(), looks);
    case EquipType::Skill:
    case EquipType::none:
        break;
    }
    return {};
}

Dress DressUp::wearSkin(int skinID, const Looks& looks)
{
    if (skinID == outfit::none)
        return {};
    const Equip skin = item(EquipType::Skin, skinID);
    const Equip shoes = item(EquipType::Shoes, outfit::halloweenShoes);
    return outfitDress(skinID, {skin.getName(), skin.getSex()}, looks, shoes.getName());
}

std::string DressUp::getEquipIconSpriteFrameName(EquipType kind, int ID)
{
    return item(kind, ID).getPictureName();
}
