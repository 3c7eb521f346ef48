/*
 * Builds the descriptions of the tables behind each kind of items, from one short row per kind.
 * makeKind turns a row into column lists that tie database columns to struct members, and
 * itemKinds keeps the results for the rest of the run. itemKind searches that list by type.
 */
#include "Classes/DataStore/ItemTables.h"

#include <algorithm>

namespace {

struct KindRow {
    EquipType type;
    const char* eventName;
    int serverTable;
};
// The order here is the loading order, not that of EquipType. The last number is separate from the
// enum's too: Racket is 2 here but 0 in EquipType, so neither can be derived from the other.
constexpr KindRow kindRows[] = {
    {EquipType::Skin, "setSkin", 5},    {EquipType::Head, "setHead", 0},
    {EquipType::Shirt, "setShirt", 3},  {EquipType::Pants, "setPant", 1},
    {EquipType::Shoes, "setShoe", 4},   {EquipType::Socks, "setSock", 6},
    {EquipType::Racket, "setRacket", 2}};

// The loop finds a kind that is missing or listed twice. The size check finds rows beyond those
// kinds: one for Skill would pass the loop but make 8 rows instead of 7.
constexpr bool hasEachKindOnce()
{
    for (int kind = 0; kind < itemKindCount; ++kind)
        if (std::ranges::count(kindRows, static_cast<EquipType>(kind), &KindRow::type) != 1)
            return false;
    return std::size(kindRows) == itemKindCount;
}
static_assert(hasEachKindOnce(), "a kind of items lacks its tables");

ItemKind makeKind(const KindRow& row)
{
    using Base = ItemBaseInfo;
    using User = UserItemBaseInfo;
    using Level = ItemLevelBaseInfo;
    // Indexed by the enum's value, so itemKindWords has to follow the order of EquipType.
    const std::string word = itemKindWords[static_cast<int>(row.type)].table;
    ItemKind made{row.type, row.eventName, row.serverTable, {}, {}, {}};
    made.base = {word + "Info",
                 {{"ID", &Base::ID, Column<Base>::fixed},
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
    // Removes "Level", which must therefore stay the second column in the list above.
    if (!made.hasLevels())
        made.user.columns.erase(made.user.columns.begin() + 1);
    // Filled for skins too, so hasLevels has to be asked, not this table.
    made.levels = {word + "LevelInfo",
                   {{word + "ID", &Level::ItemID, Column<Level>::fixed},
                    {word + "Level", &Level::Level, Column<Level>::fixed},
                    {"TalentType", &Level::TalentType},
                    {"TalentValue", &Level::TalentValue},
                    {"UpgradeLevel", &Level::UpgradeLevel, Column<Level>::unread},
                    {"UpgradeBlock", &Level::UpgradeBlock},
                    {"UpgradeCurrency", &Level::UpgradeCurrency},
                    {"UpgradePrice", &Level::UpgradePrice}}};
    return made;
}

} // namespace

UserItemBaseInfo ItemKind::emptyUserRow() const
{
    UserItemBaseInfo row;
    // Skins have no level column to read, so their fixed level of 10 has to be set here.
    row.Level = hasLevels() ? 0 : 10;
    return row;
}

const std::array<ItemKind, itemKindCount>& itemKinds()
{
    // Built on the first call and shared from then on, so the returned references stay valid while
    // the game runs.
    static const auto kinds = [] {
        std::array<ItemKind, itemKindCount> made;
        std::ranges::transform(kindRows, made.begin(), makeKind);
        return made;
    }();
    return kinds;
}

const ItemKind& itemKind(EquipType type)
{
    // The type must be one of the seven listed kinds. Skill and none have no row, and the search
    // would end past the last element.
    return *std::ranges::find(itemKinds(), type, &ItemKind::type);
}
