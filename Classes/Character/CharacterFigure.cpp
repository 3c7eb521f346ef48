// How a participant's figure follows what he wears and tries on.
#include "Classes/Character/CharacterData.h"

#include "Classes/Character/DressUp.h"
#include "Classes/Core/Global.h"
#include "engine/skeleton/Skeleton.h"

void CharacterData::setAnimate(engine::Skeleton* shown)
{
    figure = shown;
    tried = EquipType::none;
    dressAll();
}

void CharacterData::dressAll()
{
    engine::Skeleton* const shown = figure.get();
    if (!shown)
        return;
    for (const Equip& item : equips)
        if (item.getEquipType() != EquipType::Skin)
            DressUp::wear(shown, item, getLooks());
    DressUp::setBody(shown, skinColor, isMale);
    DressUp::setSkin(shown, worn(EquipType::Skin).getEquipID(), getLooks());
    DressUp::setSkin(shown, worldCupDress, getLooks());
}

// An outfit hides every other piece, and another outfit needs the bare body below it.
void CharacterData::showEquip(const Equip& item, bool overOutfit)
{
    engine::Skeleton* const shown = figure.get();
    const bool isOutfit = item.getEquipType() == EquipType::Skin;
    if (!shown || (overOutfit && !isOutfit))
        return;
    if (isOutfit) {
        for (const Equip& below : equips)
            if (below.getEquipType() != EquipType::Skin)
                DressUp::wear(shown, below, getLooks());
        DressUp::setBody(shown, skinColor, isMale);
    }
    DressUp::wear(shown, item, getLooks());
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
    if (engine::Skeleton* const shown = figure.get())
        DressUp::setSkin(shown, skinID, getLooks());
}

void CharacterData::clearWorldCupDress()
{
    worldCupDress = outfit::none;
    dressAll();
}
