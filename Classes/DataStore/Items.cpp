// Clothes and rackets, as GameDataBaseManager keeps them.

#include "Classes/Core/Answer.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/DataStore/StoredRows.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_Equip_Common.h"

#include <algorithm>

// Runs initItems for each kind in turn, so a kind's levels are already held when its user rows
// come in. No callback is needed, unlike in the network variant.
void GameDataBaseManager::initAllEquipInfo_local()
{
    for (const ItemKind& kind : itemKinds())
        initItems(kind.type);
}

// Asks the server for the user rows once and answers at once when they are already held. The
// design rows and levels still come from local tables, and are loaded before the request goes out
// because the callback needs them.
void GameDataBaseManager::initAllEquipInfo_network(Done done)
{
    // One kind without any user row is enough to load and request all kinds again.
    bool loaded = true;
    for (const ItemInfo& kind : items)
        loaded = loaded && !kind.user.empty();
    if (loaded) {
        answer(done, true);
        return;
    }
    // User rows set inUse only when their UseState is 1. Without this reset a skin put on earlier
    // would stay in use when no received row names one. Other kinds aren't reset.
    inUse.at(static_cast<std::size_t>(EquipType::Skin)) = -1;
    for (const ItemKind& kind : itemKinds()) {
        initItemBase(kind.type);
        if (kind.hasLevels())
            initItemLevels(kind.type);
    }
    using Senders = SocketSendMsgUtils_Equip_Common;
    Senders::sendMsg_EquipCommon_getModelsArrayOfAllUserEquipTables(
        "testAllEquip",
        [done = std::move(done)](bool success, const Senders::AllUserItems& received) {
            // The received rows are taken over whatever success says, and before done is answered,
            // so the caller finds them in place.
            for (const ItemKind& kind : itemKinds())
                for (const UserItemBaseInfo& row :
                     received.at(static_cast<std::size_t>(kind.serverTable)))
                    getInstance().useUserItem(kind.type, row);
            answer(done, success);
        });
}

void GameDataBaseManager::initItems(EquipType kind)
{
    // Same reset as in the network variant: -1 stands until a user row with UseState 1 is loaded.
    if (kind == EquipType::Skin)
        inUse.at(static_cast<std::size_t>(EquipType::Skin)) = -1;
    initItemBase(kind);
    if (itemKind(kind).hasLevels())
        initItemLevels(kind);
    // Has to come last, as useUserItem looks up each row's level among the levels loaded just
    // above.
    initUserItems(kind);
}

void GameDataBaseManager::initItemBase(EquipType kind)
{
    rows::load(itemKind(kind).base, ItemBaseInfo(),
               [&](const ItemBaseInfo& row) { group(kind).base[row.ID] = row; });
}

void GameDataBaseManager::initUserItems(EquipType kind)
{
    rows::load(itemKind(kind).user, itemKind(kind).emptyUserRow(),
               [&](const UserItemBaseInfo& row) { useUserItem(kind, row); });
}

// Levels are held per item and then per level. A later row with the same pair replaces the earlier
// one.
void GameDataBaseManager::initItemLevels(EquipType kind)
{
    ItemLevelBaseInfo empty;
    empty.UpgradeLevel = 1;
    rows::load(itemKind(kind).levels, empty, [&](const ItemLevelBaseInfo& row) {
        group(kind).levels[row.ItemID][row.Level] = row;
    });
}

ItemBaseInfo GameDataBaseManager::getItemBase(EquipType kind, int ID) const
{
    return rows::find(group(kind).base, ID);
}

UserItemBaseInfo GameDataBaseManager::getUserItem(EquipType kind, int ID) const
{
    return rows::find(group(kind).user, ID, itemKind(kind).emptyUserRow());
}

ItemLevelBaseInfo GameDataBaseManager::getItemLevel(EquipType kind, int ID, int level) const
{
    return rows::find(group(kind).levels, ID, level);
}

// Takes over a loaded or received user row in memory only. Of several rows with UseState 1 the
// last one wins, and a row with another UseState doesn't clear inUse.
void GameDataBaseManager::useUserItem(EquipType kind, const UserItemBaseInfo& row)
{
    // The reference is to the row in the map, so the level set next changes the held row and not
    // the caller's.
    UserItemBaseInfo& kept = group(kind).user[row.ID] = row;
    kept.Level = rows::heldLevel(group(kind).levels, row.ID, row.Level);
    if (row.UseState == 1)
        inUse.at(static_cast<std::size_t>(kind)) = row.ID;
}

void GameDataBaseManager::setItemBase(EquipType kind, const ItemBaseInfo& row)
{
    rows::setRow(rows::look(group(kind).base, row.ID), itemKind(kind).base, {row.ID}, row);
}

void GameDataBaseManager::setItemBase(EquipType kind, int ID, const std::string& column,
                                      const ColumnValue& value)
{
    rows::setColumn(rows::look(group(kind).base, ID), itemKind(kind).base, {ID}, column, value);
}

void GameDataBaseManager::setItemLevel(EquipType kind, const ItemLevelBaseInfo& row)
{
    // A level row has two keys, the item's ID and the level, and both are taken from the row
    // itself.
    rows::setRow(rows::look(group(kind).levels, row.ItemID, row.Level), itemKind(kind).levels,
                 {row.ItemID, row.Level}, row);
}

void GameDataBaseManager::setItemLevel(EquipType kind, int ID, int level, const std::string& column,
                                       const ColumnValue& value)
{
    rows::setColumn(rows::look(group(kind).levels, ID, level), itemKind(kind).levels, {ID, level},
                    column, value);
}

// Leaves inUse alone and doesn't pass the level through heldLevel; useUserItem does both.
void GameDataBaseManager::setUserItem(EquipType kind, const UserItemBaseInfo& row)
{
    rows::setRow(rows::look(group(kind).user, row.ID), itemKind(kind).user, {row.ID}, row);
}

void GameDataBaseManager::setUserItem(EquipType kind, int ID, const std::string& column, int value)
{
    rows::setColumn(rows::look(group(kind).user, ID), itemKind(kind).user, {ID}, column, value);
}

// Opens what the player's level has reached, and never locks anything again. At level 5 a design
// with UnlockType 0 and UnlockValue 5 opens, while one with 6 stays shut.
void GameDataBaseManager::unlockByLevel()
{
    const auto isReached = [this](const auto& design) {
        return design.UnlockType == 0 && design.UnlockValue <= player.Level;
    };
    // One transaction spans all items and skills, instead of one for each row. Rows that are
    // already open are passed over, so a repeated call writes nothing for them.
    GameDbMgrNetVersus::getInstance().inTransaction([&] {
        for (const ItemKind& kind : itemKinds())
            for (const auto& [ID, item] : group(kind.type).base)
                if (isReached(item) && getUserItem(kind.type, ID).UnlockState != 1)
                    setUserItem(kind.type, ID, "UnlockState", 1);
        for (const auto& [ID, skill] : skills.base)
            if (isReached(skill) && getUserSkillBaseInfo(ID).UnlockState != 1)
                setUserSkillBaseInfo(ID, "UnlockState", 1);
        return true;
    });
}

// Only sends the row: the held rows and the local table aren't changed here.
void GameDataBaseManager::setUserItem_network(EquipType kind, const UserItemBaseInfo& row,
                                              EN_EQUIP_AND_SKILL_OPERATION_TYPE operation,
                                              Done done)
{
    const ItemKind& tables = itemKind(kind);
    auto model = SocketSendMsgUtils_Equip_ModelAdapter::getNetModelSpaceUserSkillInfo(row);
    model.opt_type = static_cast<int>(operation);
    using Senders = SocketSendMsgUtils_Equip_Common;
    // The ID is part of the event's name, so requests for two items of one kind have different
    // names.
    Senders::sendMsg_EquipCommon_setToServer(
        tables.eventName + std::to_string(row.ID),
        static_cast<Senders::EN_EQUIP_TABLE_NAME>(tables.serverTable), model, std::move(done));
}

// Sends the row as it is held now, so local changes have to be made before this call.
void GameDataBaseManager::setUserItem_network(EquipType kind, int ID,
                                              EN_EQUIP_AND_SKILL_OPERATION_TYPE operation,
                                              Done done)
{
    // With find an unknown ID adds no empty row to the map; it is answered with false, and nothing
    // is sent.
    const auto found = group(kind).user.find(ID);
    if (found != group(kind).user.end())
        setUserItem_network(kind, found->second, operation, std::move(done));
    else
        answer(done, false);
}
