#include "Classes/DataStore/ItemTables.h"

#include <algorithm>

namespace {

ItemKind kind(EquipType type, const std::string& word, const std::string& eventName,
              int serverTable)
{
    using Base = ItemBaseInfo;
    using User = UserItemBaseInfo;
    using Level = ItemLevelBaseInfo;
    ItemKind made{type, eventName, serverTable, {}, {}, {}};
    made.base = {word + "Info",
                 {{"ID", &Base::ID},
                  {"Name", &Base::Name},
                  {"Desc", &Base::Desc},
                  {"Sex", &Base::Sex},
                  {"Quality", &Base::Quality},
                  {"UnlockType", &Base::UnlockType},
                  {"UnlockValue", &Base::UnlockValue},
                  {"BuyType", &Base::BuyType},
                  {"BuyValue", &Base::BuyValue},
                  {"SortID", &Base::SortID}}};
    made.user = {"User" + word + "Info",
                 {{"ID", &User::ID, Column<User>::fixed},
                  {"Level", &User::Level},
                  {"UseState", &User::UseState},
                  {"ActiveState", &User::ActiveState},
                  {"OwnState", &User::OwnState},
                  {"UnlockState", &User::UnlockState},
                  {"BuyState", &User::BuyState}}};
    if (!made.hasLevels())
        made.user.columns.erase(made.user.columns.begin() + 1);
    made.levels = {word + "LevelInfo",
                   {{word + "ID", &Level::ItemID},
                    {word + "Level", &Level::Level},
                    {"TalentType", &Level::TalentType},
                    {"TalentValue", &Level::TalentValue},
                    {"UpgradeBlock", &Level::UpgradeBlock},
                    {"UpgradeCurrency", &Level::UpgradeCurrency},
                    {"UpgradePrice", &Level::UpgradePrice}}};
    return made;
}

} // namespace

UserItemBaseInfo ItemKind::emptyUserRow() const
{
    UserItemBaseInfo row;
    row.Level = hasLevels() ? 0 : 10;
    return row;
}

const std::array<ItemKind, itemKindCount>& itemKinds()
{
    static const std::array<ItemKind, itemKindCount> kinds = {
        kind(EquipType::Skin, "Skin", "setSkin", 5),
        kind(EquipType::Head, "Head", "setHead", 0),
        kind(EquipType::Shirt, "Shirt", "setShirt", 3),
        kind(EquipType::Pants, "Pants", "setPant", 1),
        kind(EquipType::Shoes, "Shoes", "setShoe", 4),
        kind(EquipType::Socks, "Socks", "setSock", 6),
        kind(EquipType::Racket, "Racket", "setRacket", 2)};
    return kinds;
}

const ItemKind& itemKind(EquipType type)
{
    return *std::find_if(itemKinds().begin(), itemKinds().end(),
                         [&](const ItemKind& kind) { return kind.type == type; });
}
