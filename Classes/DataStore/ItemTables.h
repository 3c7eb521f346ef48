#pragma once

#include "Classes/DataStore/Rows.h"
#include "package/tables/items/Kinds.h"

#include <array>
#include <map>
#include <string>

// What a figure wears, and its skill. The numbers are stored and sent.
enum class EquipType { Racket, Head, Shirt, Pants, Socks, Shoes, Skin, Skill, none };
constexpr int itemKindCount = static_cast<int>(EquipType::Skill);
static_assert(itemKindCount == skillKind, "a kind of items lacks its words");

// What the server is asked to do with a changed row.
enum class EN_EQUIP_AND_SKILL_OPERATION_TYPE {
    setActiveState,
    own,
    setUseState,
    upgrade,
    ownThenUse
};

// An item as designed.
struct ItemBaseInfo {
    int ID = 0;
    std::string Name, Desc; // Name is the key of its shown name and its pictures
    int Sex = 0, Quality = 0, UnlockType = 0, UnlockValue = 0, BuyType = 0;
    float BuyValue = 0;
    int SortID = 0;
};

// How far the player is with an item. The states are 0 or 1.
struct UserItemBaseInfo {
    int ID = 0, Level = 0;
    int UseState = 0, ActiveState = 0, OwnState = 0, UnlockState = 0, BuyState = 0;
};

// What an item gives at a level, and what the next level costs.
struct ItemLevelBaseInfo {
    int ItemID = 0, Level = 0;
    int TalentType = 0;
    float TalentValue = 0;
    int UpgradeLevel = 0, UpgradeBlock = 0, UpgradeCurrency = 0, UpgradePrice = 0;
};

using ItemLevelInfo = std::map<int, ItemLevelBaseInfo>;

// Everything about the items of one kind.
struct ItemInfo {
    std::map<int, ItemBaseInfo> base;
    std::map<int, UserItemBaseInfo> user;
    std::map<int, ItemLevelInfo> levels; // none for skins
};

// The tables behind one kind of items, and how the server knows the player's one.
struct ItemKind {
    EquipType type;
    std::string eventName; // followed by the item's ID
    int serverTable;
    Table<ItemBaseInfo> base;
    Table<UserItemBaseInfo> user;
    Table<ItemLevelBaseInfo> levels;

    // Skins are never upgraded: they count as level 10, and their table has no such column.
    bool hasLevels() const { return type != EquipType::Skin; }
    UserItemBaseInfo emptyUserRow() const;
};

// In the order in which they are loaded.
const std::array<ItemKind, itemKindCount>& itemKinds();
const ItemKind& itemKind(EquipType type);
