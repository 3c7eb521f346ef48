#include "Classes/Character/DressUp.h"

#include "engine/render/Texture.h"
#include "engine/skeleton/Skeleton.h"

namespace {

void putOn(engine::Skeleton* figure, const Dress& dress)
{
    for (const auto& change : dress) {
        if (change.picture.empty())
            figure->setSlotAlpha(change.slot, change.alpha);
        else
            figure->changeAttachment(change.slot, change.attachment,
                                     engine::Pictures::get().find(change.picture));
    }
}

Equip item(EquipType kind, int ID)
{
    Equip item;
    item.init(kind, ID);
    return item;
}

} // namespace

void DressUp::setPlayerDress(engine::Skeleton* figure, const PlayerDressData& dress)
{
    const Looks looks{dress.isMale, dress.skinColor, dress.hairColor};
    const std::pair<EquipType, int> worn[] = {
        {EquipType::Head, dress.head},   {EquipType::Shirt, dress.shirt},
        {EquipType::Pants, dress.pants}, {EquipType::Socks, dress.socks},
        {EquipType::Shoes, dress.shoes}, {EquipType::Racket, dress.racket},
    };
    for (const auto& [kind, ID] : worn)
        wear(figure, item(kind, ID), looks);
    setBody(figure, dress.skinColor, dress.isMale);
    setSkin(figure, dress.skin, looks);
}

void DressUp::wear(engine::Skeleton* figure, const Equip& item, const Looks& looks)
{
    const std::string name = item.getName();
    switch (item.getEquipType()) {
    case EquipType::Racket:
        return putOn(figure, racketDress(name));
    case EquipType::Head:
        return putOn(figure, headDress(name, looks));
    case EquipType::Shirt:
        return putOn(figure, shirtDress(name, looks.isMale));
    case EquipType::Pants:
        return putOn(figure, pantsDress({name, item.getSex()}));
    case EquipType::Socks:
        return putOn(figure, socksDress(name));
    case EquipType::Shoes:
        return putOn(figure, shoesDress(name, looks.skinColor));
    case EquipType::Skin:
        return setSkin(figure, item.getEquipID(), looks);
    case EquipType::Skill:
    case EquipType::none:
        return;
    }
}

void DressUp::setBody(engine::Skeleton* figure, const std::string& colour, bool isMale)
{
    putOn(figure, bodyDress(colour, isMale));
}

void DressUp::setSkin(engine::Skeleton* figure, int skinID, const Looks& looks)
{
    if (skinID == outfit::none)
        return;
    const Equip skin = item(EquipType::Skin, skinID);
    const Equip shoes = item(EquipType::Shoes, outfit::halloweenShoes);
    putOn(figure, outfitDress(skinID, {skin.getName(), skin.getSex()}, looks, shoes.getName()));
}

std::string DressUp::getEquipIconSpriteFrameName(EquipType kind, int ID)
{
    return item(kind, ID).getPictureName();
}
