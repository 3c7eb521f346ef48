// The skills, as GameDataBaseManager keeps them.

#include "Classes/Core/Answer.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/DataStore/StoredRows.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_UserSkillInfo.h"

namespace {

// Fixed columns are refused by setField but still written when a whole row is stored. The order
// counts for the key alone, which must come first.
const Table<SkillBaseInfo>& skillTable()
{
    static const Table<SkillBaseInfo> table = {
        "SkillInfo",
        {{"ID", &SkillBaseInfo::ID, Column<SkillBaseInfo>::fixed},
         {"Name", &SkillBaseInfo::Name},
         {"Desc", &SkillBaseInfo::Desc},
         {"Quality", &SkillBaseInfo::Quality, Column<SkillBaseInfo>::fixed},
         {"UnlockType", &SkillBaseInfo::UnlockType},
         {"UnlockValue", &SkillBaseInfo::UnlockValue},
         {"BuyType", &SkillBaseInfo::BuyType},
         {"BuyValue", &SkillBaseInfo::BuyValue},
         {"SortID", &SkillBaseInfo::SortID}}};
    return table;
}

// Every field is an int, so the int that setUserSkillBaseInfo takes fits the type of each column.
const Table<UserSkillBaseInfo>& userSkillTable()
{
    using Column = Column<UserSkillBaseInfo>;
    static const Table<UserSkillBaseInfo> table = {
        "UserSkillInfo",
        {{"ID", &UserSkillBaseInfo::ID, Column::fixed},
         {"Level", &UserSkillBaseInfo::Level},
         {"UseState", &UserSkillBaseInfo::UseState},
         {"ActiveState", &UserSkillBaseInfo::ActiveState},
         {"OwnState", &UserSkillBaseInfo::OwnState},
         {"UnlockState", &UserSkillBaseInfo::UnlockState},
         {"BuyState", &UserSkillBaseInfo::BuyState},
         {"SkillPoints", &UserSkillBaseInfo::SkillPoints}}};
    return table;
}

// Two keys, in the order in which callers pass them: {3, 2} becomes WHERE SkillID = 3 AND
// SkillLevel = 2.
const Table<SkillLevelBaseInfo>& skillLevelTable()
{
    using Column = Column<SkillLevelBaseInfo>;
    static const Table<SkillLevelBaseInfo> table = {
        "SkillLevelInfo",
        {{"SkillID", &SkillLevelBaseInfo::SkillID, Column::fixed},
         {"SkillLevel", &SkillLevelBaseInfo::SkillLevel, Column::fixed},
         {"SkillType", &SkillLevelBaseInfo::SkillType},
         {"SkillValue", &SkillLevelBaseInfo::SkillValue},
         {"UpgradeLevel", &SkillLevelBaseInfo::UpgradeLevel, Column::unread},
         {"UpgradePoint", &SkillLevelBaseInfo::UpgradePoint},
         {"UpgradeCurrency", &SkillLevelBaseInfo::UpgradeCurrency},
         {"UpgradePrice", &SkillLevelBaseInfo::UpgradePrice}}};
    return table;
}

} // namespace

void GameDataBaseManager::initSkillInfo()
{
    initSkillBaseInfo();
    initSkillLevelInfo();
    // Comes after the levels, since useUserSkillBaseInfo limits a player's level by them.
    initUserSkillInfo();
}

void GameDataBaseManager::initSkillBaseInfo()
{
    rows::load(skillTable(), SkillBaseInfo(),
               [&](const SkillBaseInfo& row) { skills.base[row.ID] = row; });
}

void GameDataBaseManager::initUserSkillInfo()
{
    rows::load(userSkillTable(), UserSkillBaseInfo(),
               [&](const UserSkillBaseInfo& row) { useUserSkillBaseInfo(row); });
}

void GameDataBaseManager::initSkillLevelInfo()
{
    SkillLevelBaseInfo empty;
    // The column is unread, so each loaded row keeps this 1 whatever the table holds.
    empty.UpgradeLevel = 1;
    rows::load(skillLevelTable(), empty, [&](const SkillLevelBaseInfo& row) {
        skills.levels[row.SkillID][row.SkillLevel] = row;
    });
}

void GameDataBaseManager::initSkillInfo_network(Done done)
{
    // Player rows in memory mean that the loading is done: the answer is given at once, and the
    // server isn't asked again.
    if (!skills.user.empty()) {
        answer(done, true);
        return;
    }
    initSkillBaseInfo();
    initSkillLevelInfo();
    initUserSkillInfo_network(std::move(done));
}

void GameDataBaseManager::initUserSkillInfo_network(Done done)
{
    SocketSendMsgUtils_UserSkillInfo::sendMsg_UserSkillInfo_getAllModelsArray(
        "init",
        [done = std::move(done)](bool success, const std::vector<UserSkillBaseInfo>& received) {
            // What was received is used whatever success says, and kept in memory only; the caller
            // learns of a failure through done.
            for (const UserSkillBaseInfo& row : received)
                getInstance().useUserSkillBaseInfo(row);
            answer(done, success);
        });
}

void GameDataBaseManager::useUserSkillBaseInfo(const UserSkillBaseInfo& row)
{
    UserSkillBaseInfo& kept = skills.user[row.ID] = row;
    // With levels up to 5, a 7 is kept as 5 and a -2 as 0. A skill without any level rows is held
    // at 1000 at most.
    kept.Level = rows::heldLevel(skills.levels, row.ID, row.Level);
    // A row that isn't in use leaves the entry alone, so the order of the rows matters only if
    // several are in use: the last one wins.
    if (row.UseState == 1)
        inUse.at(static_cast<std::size_t>(EquipType::Skill)) = row.ID;
}

SkillBaseInfo GameDataBaseManager::getSkillBaseInfo(int ID) const
{
    // A copy, so changes to it don't reach the store. An unknown ID gives a default record, whose
    // ID is 0.
    return rows::find(skills.base, ID);
}

UserSkillBaseInfo GameDataBaseManager::getUserSkillBaseInfo(int ID) const
{
    return rows::find(skills.user, ID);
}

SkillLevelBaseInfo GameDataBaseManager::getSkillLevelBaseInfo(int ID, int level) const
{
    // Either key may be unknown: the result is then a default record, here with UpgradeLevel 0 and
    // not the 1 of loaded rows.
    return rows::find(skills.levels, ID, level);
}

void GameDataBaseManager::setSkillBaseInfo(const SkillBaseInfo& row)
{
    // A skill that isn't in memory is ignored, not added. For a known one the row is updated, and
    // written by REPLACE if the update changed nothing in the database.
    rows::setRow(rows::look(skills.base, row.ID), skillTable(), {row.ID}, row);
}

void GameDataBaseManager::setSkillBaseInfo(int ID, const std::string& column,
                                           const ColumnValue& value)
{
    // The value must have the field's own type: BuyValue takes a float, and an int for it is
    // logged and refused, with memory and database left as they were.
    rows::setColumn(rows::look(skills.base, ID), skillTable(), {ID}, column, value);
}

void GameDataBaseManager::setSkillLevelBaseInfo(const SkillLevelBaseInfo& row)
{
    // The row to change is found by the keys inside the record, so this can't move a row to
    // another level.
    rows::setRow(rows::look(skills.levels, row.SkillID, row.SkillLevel), skillLevelTable(),
                 {row.SkillID, row.SkillLevel}, row);
}

void GameDataBaseManager::setSkillLevelBaseInfo(int ID, int level, const std::string& column,
                                                const ColumnValue& value)
{
    rows::setColumn(rows::look(skills.levels, ID, level), skillLevelTable(), {ID, level}, column,
                    value);
}

void GameDataBaseManager::setUserSkillBaseInfo(int ID, const std::string& column, int value)
{
    // Changes the record and the database, but neither inUse nor the server's data.
    rows::setColumn(rows::look(skills.user, ID), userSkillTable(), {ID}, column, value);
}

void GameDataBaseManager::setUserSkillBaseInfo_network(int ID, const std::string& column, int value,
                                                       Done done)
{
    // Only sends: the record in memory isn't touched here. The first argument tells requests apart
    // by column and skill, as in setSkill_Level_3.
    SocketSendMsgUtils_UserSkillInfo::sendMsg_UserSkillInfo_setToServer(
        "setSkill_" + column + "_" + std::to_string(ID), ID, column, value, std::move(done));
}
