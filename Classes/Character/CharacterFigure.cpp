// How a participant's figure follows what he wears and tries on.
#include "Classes/Character/CharacterData.h"

#include "Classes/Character/DressUp.h"
#include "Classes/Core/Global.h"

void CharacterData::dressBelowOutfit()
{
    for (const Equip& item : equips)
        if (item.getEquipType() != EquipType::Skin)
            putOn(DressUp::wear(item, getLooks()));
    putOn(bodyDress(skinColor, isMale));
}

void CharacterData::dressAll()
{
    if (!putOn)
        return;
    dressBelowOutfit();
    putOn(DressUp::wear(worn(EquipType::Skin), getLooks()));
    putOn(DressUp::wearSkin(worldCupDress, getLooks()));
}

// An outfit hides every other piece, and another outfit needs the bare body below it.
void CharacterData::showEquip(const Equip& item, bool overOutfit)
{
    const bool isOutfit = item.getEquipType() == EquipType::Skin;
    if (!putOn || (overOutfit && !isOutfit))
        return;
    if (isOutfit)
        dressBelowOutfit();
    putOn(DressUp::wear(item, getLooks()));
}

void CharacterData::useEquip(const Equip& item)
{
    Equip& before = worn(item.getEquipType());
    if (item.getName() == before.getName())
        return;
    const bool overOutfit = wearsOutfit();
    before = item;
    showEquip(item, overOutfit);
    if (const auto player = Global::In().m_player)
        player->refreshTalentEffect();
}

void CharacterData::tryEquip(const Equip& item)
{
    takeOffTryEquip();
    if (item.getName() == worn(item.getEquipType()).getName())
        return;
    showEquip(item, wearsOutfit());
    tried = item.getEquipType();
}

void CharacterData::tryEquipBelowOutfit(const Equip& item)
{
    const EquipType kind = item.getEquipType();
    if (!wearsOutfit() || kind == EquipType::Skin || item.getName() == worn(kind).getName()) {
        tryEquip(item);
        return;
    }
    takeOffTryEquip();
    Equip noOutfit;
    noOutfit.init(EquipType::Skin, outfit::none);
    showEquip(noOutfit, true);
    showEquip(item, false);
    tried = kind;
}

void CharacterData::takeOffTryEquip()
{
    if (tried == EquipType::none)
        return;
    tried = EquipType::none;
    dressAll();
}

void CharacterData::wear(const PlayerDressData& dress)
{
    const std::pair<EquipType, int> items[] = {
        {EquipType::Racket, dress.racket}, {EquipType::Head, dress.head},
        {EquipType::Shirt, dress.shirt},   {EquipType::Pants, dress.pants},
        {EquipType::Socks, dress.socks},   {EquipType::Shoes, dress.shoes},
        {EquipType::Skin, dress.skin}};
    constexpr int beginners = 0;
    for (const auto& [kind, ID] : items) {
        worn(kind).init(kind, ID);
        if (worn(kind).getName().empty())
            worn(kind).init(kind, beginners);
    }
    isMale = dress.isMale;
    skinColor = dress.skinColor;
    hairColor = dress.hairColor;
    dressAll();
}

std::string CharacterData::getFileNameShop(EquipType kind, const std::string& item) const
{
    const std::string folder = "Shop Outfits/";
    switch (kind) {
    case EquipType::Racket:
        return folder + "Rackets/shop_racket_" + item + ".png";
    case EquipType::Shirt:
        return folder + item + "/shop_shirt.png";
    case EquipType::Pants:
        return folder + item + (isMale ? "/shop_short.png" : "/shop_body_female_skirt.png");
    case EquipType::Socks:
        return folder + item + "/shop_socks.png";
    case EquipType::Shoes:
        return folder + item + "/shop_shoe.png";
    default:
        return folder;
    }
}

void CharacterData::setWorldCupDress(int skinID)
{
    worldCupDress = skinID;
    if (putOn)
        putOn(DressUp::wearSkin(skinID, getLooks()));
}

void CharacterData::clearWorldCupDress()
{
    worldCupDress = outfit::none;
    dressAll();
}
