#include "Classes/DataStore/GameDataBaseManager.h"

#include "Classes/Core/Answer.h"
#include "Classes/DataStore/StoredRows.h"
#include "Classes/NetSystem/Login/NetDataCenter.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_Equip_Common.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_UserSkillInfo.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_worldCupSystem.h"

#include <algorithm>
#include <memory>

namespace {

std::unique_ptr<GameDataBaseManager> instance;

const Table<UserInfo>& playerTable()
{
    using Column = Column<UserInfo>;
    static const Table<UserInfo> table = {"UserInfo",
                                          {{"ID", &UserInfo::ID, Column::fixed},
                                           {"Name", &UserInfo::Name},
                                           {"HairColor", &UserInfo::HairColor, Column::fixed},
                                           {"BodyColor", &UserInfo::BodyColor, Column::fixed},
                                           {"Sex", &UserInfo::Sex, Column::fixed},
                                           {"Level", &UserInfo::Level},
                                           {"LevelExp", &UserInfo::LevelExp},
                                           {"CoinsNum", &UserInfo::CoinsNum},
                                           {"DiamondsNum", &UserInfo::DiamondsNum},
                                           {"BlocksNum", &UserInfo::BlocksNum},
                                           {"TicketsNum", &UserInfo::TicketsNum},
                                           {"RanksNum", &UserInfo::RanksNum},
                                           {"MedalNum", &UserInfo::MedalNum}}};
    return table;
}

const Table<LevelBaseInfo>& levelTable()
{
    static const Table<LevelBaseInfo> table = {
        "LevelInfo",
        {{"ID", &LevelBaseInfo::ID, Column<LevelBaseInfo>::fixed},
         {"Factor", &LevelBaseInfo::Factor},
         {"UpgradeExp", &LevelBaseInfo::UpgradeExp},
         {"UpgradeCurrency", &LevelBaseInfo::UpgradeCurrency},
         {"UpgradePrice", &LevelBaseInfo::UpgradePrice},
         {"ChestId", &LevelBaseInfo::ChestId, Column<LevelBaseInfo>::fixed}}};
    return table;
}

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

const Table<WorldCupData>& worldCupTable()
{
    using Row = WorldCupData;
    static const Table<Row> table = {"WorldCupLevelData",
                                     {{"ID", &Row::ID},
                                      {"CoinNeed", &Row::CoinNeed},
                                      {"GemNeed", &Row::GemNeed},
                                      {"CoinTop1", &Row::CoinTop1},
                                      {"CoinTop2", &Row::CoinTop2},
                                      {"CoinTop3", &Row::CoinTop3},
                                      {"CoinTop4", &Row::CoinTop4},
                                      {"MedalTop1", &Row::MedalTop1},
                                      {"MedalTop2", &Row::MedalTop2},
                                      {"MedalTop3", &Row::MedalTop3}}};
    return table;
}

const Table<WorldCupCountryData>& worldCupCountryTable()
{
    using Row = WorldCupCountryData;
    static const Table<Row> table = {"WorldCupCountryData",
                                     {{"CountryID", &Row::CountryID},
                                      {"Num", &Row::Num},
                                      {"Top8", &Row::Top8},
                                      {"Top4", &Row::Top4},
                                      {"Top3", &Row::Top3},
                                      {"Top2", &Row::Top2},
                                      {"Top1", &Row::Top1},
                                      {"ChestID", &Row::ChestID},
                                      {"CoinTop2_3", &Row::CoinTop2_3},
                                      {"CoinTop4_16", &Row::CoinTop4_16},
                                      {"CountryName", &Row::CountryName}}};
    return table;
}

// Above the last row nothing is known of what a level gives.
template <class Row>
int heldLevel(const std::map<int, std::map<int, Row>>& levels, int ID, int level)
{
    constexpr int highest = 1000;
    const auto found = levels.find(ID);
    return std::clamp(level, 0,
                      found == levels.end() ? highest : std::max(0, found->second.rbegin()->first));
}

} // namespace

using rows::find;
using rows::load;
using rows::look;
using rows::setColumn;
using rows::setRow;

GameDataBaseManager& GameDataBaseManager::getInstance()
{
    if (!instance)
        instance.reset(new GameDataBaseManager);
    return *instance;
}

void GameDataBaseManager::releaseInstance()
{
    if (instance)
        instance->closeDataBase();
    instance.reset();
}

bool GameDataBaseManager::openDataBaseWithFullPath(const std::string& path)
{
    return GameDbMgrNetVersus::getInstance().openDataBaseWithFullPath(path);
}

void GameDataBaseManager::closeDataBase()
{
    GameDbMgrNetVersus::getInstance().closeDataBase();
}

int GameDataBaseManager::execScalar(const std::string& sql)
{
    return GameDbMgrNetVersus::getInstance().execScalar(sql);
}

engine::CppSQLite3Query GameDataBaseManager::getQuery(const std::string& sql)
{
    return GameDbMgrNetVersus::getInstance().getQuery(sql);
}

int GameDataBaseManager::myExecDML(const std::string& sql)
{
    return GameDbMgrNetVersus::getInstance().myExecDML(sql);
}

void GameDataBaseManager::initUserInfo_network()
{
    player = NetDataCenter::getUserInfo();
}

void GameDataBaseManager::initUserInfo_local()
{
    load(playerTable(), UserInfo(), [&](const UserInfo& row) { player = row; });
}

void GameDataBaseManager::setUserInfo(const UserInfo& info)
{
    player = info;
    setUserInfo_updateDataBase();
}

void GameDataBaseManager::setUserInfo_updateDataBase()
{
    myExecDML(rows::replaceStatement(playerTable(), player));
}

void GameDataBaseManager::setUserInfo(int ID, const std::string& column, const ColumnValue& value)
{
    if (!rows::setField(playerTable(), player, column, value))
        return;
    myExecDML(rows::updateStatement(playerTable(), {ID}, column, value));
}

void GameDataBaseManager::initLevelInfo()
{
    LevelBaseInfo empty;
    empty.ChestId = 0;
    load(levelTable(), empty, [&](const LevelBaseInfo& row) { levels[row.ID] = row; });
}

LevelBaseInfo GameDataBaseManager::getLevelBaseInfo(int level) const
{
    return find(levels, level);
}

void GameDataBaseManager::setLevelBaseInfo(const LevelBaseInfo& row)
{
    setRow(look(levels, row.ID), levelTable(), {row.ID}, row);
}

void GameDataBaseManager::setLevelBaseInfo(int level, const std::string& column,
                                           const ColumnValue& value)
{
    setColumn(look(levels, level), levelTable(), {level}, column, value);
}

void GameDataBaseManager::initWorldCupData()
{
    worldCups.clear();
    load(worldCupTable(), WorldCupData(),
         [&](const WorldCupData& row) { worldCups.push_back(row); });
}

void GameDataBaseManager::initWorldCupCountryData()
{
    worldCupCountries.clear();
    load(worldCupCountryTable(), WorldCupCountryData(),
         [&](const WorldCupCountryData& row) { worldCupCountries.push_back(row); });
}

void GameDataBaseManager::initWorldCupCountryTeam_network(const Done& done)
{
    if (!worldCupTeams.empty()) {
        answer(done, true);
        return;
    }
    SocketSendMsgUtils_worldCupSystem::sendMsg_UserCountryTeam_getAllModelsArray(
        "wc_get_m1", [done](bool success, const std::vector<WorldCupCountryTeam>& teams) {
            getInstance().worldCupTeams = teams;
            answer(done, success);
        });
}

void GameDataBaseManager::initWorldCupCountryTeam()
{
    worldCupTeams.clear();
    for (auto row = getQuery("SELECT * FROM UserCountryTeam;"); !row.eof(); row.nextRow())
        worldCupTeams.push_back({row.getIntField("ID"), row.getIntField("ranking"),
                                 row.getIntField("integral"), row.getIntField("AiID"),
                                 row.getIntField("Pos")});
}

void GameDataBaseManager::initWorldCupTeamUnlock()
{
    worldCupUnlocks.clear();
    for (auto row = getQuery("SELECT * FROM UserTeamUnlock;"); !row.eof(); row.nextRow())
        worldCupUnlocks.push_back({row.getIntField("ID"), row.getStringField("TeamName"),
                                   row.getIntField("isUnlock") != 0, row.getIntField("WEST") != 0,
                                   row.getIntField("SEA") != 0, row.getIntField("EAST") != 0,
                                   row.getIntField("WORLD") != 0});
}

void GameDataBaseManager::initWorldCupTeamUnlock_network(const Done& done)
{
    if (!worldCupUnlocks.empty()) {
        answer(done, true);
        return;
    }
    SocketSendMsgUtils_worldCupSystem::sendMsg_UserTeamUnlock_getAllModelsArray(
        "wc_get_m2", [done](bool success, const std::vector<WorldCupTeamUnlock>& teams) {
            getInstance().worldCupUnlocks = teams;
            answer(done, success);
        });
}

void GameDataBaseManager::setWorldCupTeamUnlock(const WorldCupTeamUnlock& team)
{
    for (WorldCupTeamUnlock& row : worldCupUnlocks)
        if (row.ID == team.ID)
            row = team;
}

void GameDataBaseManager::initSkillInfo()
{
    initSkillBaseInfo();
    initSkillLevelInfo();
    initUserSkillInfo();
}

void GameDataBaseManager::initSkillBaseInfo()
{
    load(skillTable(), SkillBaseInfo(),
         [&](const SkillBaseInfo& row) { skills.base[row.ID] = row; });
}

void GameDataBaseManager::initUserSkillInfo()
{
    load(userSkillTable(), UserSkillBaseInfo(),
         [&](const UserSkillBaseInfo& row) { useUserSkillBaseInfo(row); });
}

void GameDataBaseManager::initSkillLevelInfo()
{
    SkillLevelBaseInfo empty;
    empty.UpgradeLevel = 1;
    load(skillLevelTable(), empty,
         [&](const SkillLevelBaseInfo& row) { skills.levels[row.SkillID][row.SkillLevel] = row; });
}

void GameDataBaseManager::initSkillInfo_network(Done done)
{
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
            for (const UserSkillBaseInfo& row : received)
                getInstance().useUserSkillBaseInfo(row);
            answer(done, success);
        });
}

void GameDataBaseManager::useUserSkillBaseInfo(const UserSkillBaseInfo& row)
{
    UserSkillBaseInfo& kept = skills.user[row.ID] = row;
    kept.Level = heldLevel(skills.levels, row.ID, row.Level);
    if (row.UseState == 1)
        inUse.at(static_cast<std::size_t>(EquipType::Skill)) = row.ID;
}

SkillBaseInfo GameDataBaseManager::getSkillBaseInfo(int ID) const
{
    return find(skills.base, ID);
}

UserSkillBaseInfo GameDataBaseManager::getUserSkillBaseInfo(int ID) const
{
    return find(skills.user, ID);
}

SkillLevelBaseInfo GameDataBaseManager::getSkillLevelBaseInfo(int ID, int level) const
{
    return find(skills.levels, ID, level);
}

void GameDataBaseManager::setSkillBaseInfo(const SkillBaseInfo& row)
{
    setRow(look(skills.base, row.ID), skillTable(), {row.ID}, row);
}

void GameDataBaseManager::setSkillBaseInfo(int ID, const std::string& column,
                                           const ColumnValue& value)
{
    setColumn(look(skills.base, ID), skillTable(), {ID}, column, value);
}

void GameDataBaseManager::setSkillLevelBaseInfo(const SkillLevelBaseInfo& row)
{
    setRow(look(skills.levels, row.SkillID, row.SkillLevel), skillLevelTable(),
           {row.SkillID, row.SkillLevel}, row);
}

void GameDataBaseManager::setSkillLevelBaseInfo(int ID, int level, const std::string& column,
                                                const ColumnValue& value)
{
    setColumn(look(skills.levels, ID, level), skillLevelTable(), {ID, level}, column, value);
}

void GameDataBaseManager::setUserSkillBaseInfo(int ID, const std::string& column, int value)
{
    setColumn(look(skills.user, ID), userSkillTable(), {ID}, column, value);
}

void GameDataBaseManager::setUserSkillBaseInfo_network(int ID, const std::string& column, int value,
                                                       Done done)
{
    SocketSendMsgUtils_UserSkillInfo::sendMsg_UserSkillInfo_setToServer(
        "setSkill_" + column + "_" + std::to_string(ID), ID, column, value, std::move(done));
}

void GameDataBaseManager::initAllEquipInfo_local()
{
    for (const ItemKind& kind : itemKinds())
        initItems(kind.type);
}

void GameDataBaseManager::initAllEquipInfo_network(Done done)
{
    bool loaded = true;
    for (const ItemInfo& kind : items)
        loaded = loaded && !kind.user.empty();
    if (loaded) {
        answer(done, true);
        return;
    }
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
            for (const ItemKind& kind : itemKinds())
                for (const UserItemBaseInfo& row :
                     received.at(static_cast<std::size_t>(kind.serverTable)))
                    getInstance().useUserItem(kind.type, row);
            answer(done, success);
        });
}

void GameDataBaseManager::initItems(EquipType kind)
{
    if (kind == EquipType::Skin)
        inUse.at(static_cast<std::size_t>(EquipType::Skin)) = -1;
    initItemBase(kind);
    if (itemKind(kind).hasLevels())
        initItemLevels(kind);
    initUserItems(kind);
}

void GameDataBaseManager::initItemBase(EquipType kind)
{
    load(itemKind(kind).base, ItemBaseInfo(),
         [&](const ItemBaseInfo& row) { group(kind).base[row.ID] = row; });
}

void GameDataBaseManager::initUserItems(EquipType kind)
{
    load(itemKind(kind).user, itemKind(kind).emptyUserRow(),
         [&](const UserItemBaseInfo& row) { useUserItem(kind, row); });
}

void GameDataBaseManager::initItemLevels(EquipType kind)
{
    ItemLevelBaseInfo empty;
    empty.UpgradeLevel = 1;
    load(itemKind(kind).levels, empty,
         [&](const ItemLevelBaseInfo& row) { group(kind).levels[row.ItemID][row.Level] = row; });
}

ItemBaseInfo GameDataBaseManager::getItemBase(EquipType kind, int ID) const
{
    return find(group(kind).base, ID);
}

UserItemBaseInfo GameDataBaseManager::getUserItem(EquipType kind, int ID) const
{
    return find(group(kind).user, ID, itemKind(kind).emptyUserRow());
}

ItemLevelBaseInfo GameDataBaseManager::getItemLevel(EquipType kind, int ID, int level) const
{
    return find(group(kind).levels, ID, level);
}

void GameDataBaseManager::useUserItem(EquipType kind, const UserItemBaseInfo& row)
{
    UserItemBaseInfo& kept = group(kind).user[row.ID] = row;
    kept.Level = heldLevel(group(kind).levels, row.ID, row.Level);
    if (row.UseState == 1)
        inUse.at(static_cast<std::size_t>(kind)) = row.ID;
}

void GameDataBaseManager::setItemBase(EquipType kind, const ItemBaseInfo& row)
{
    setRow(look(group(kind).base, row.ID), itemKind(kind).base, {row.ID}, row);
}

void GameDataBaseManager::setItemBase(EquipType kind, int ID, const std::string& column,
                                      const ColumnValue& value)
{
    setColumn(look(group(kind).base, ID), itemKind(kind).base, {ID}, column, value);
}

void GameDataBaseManager::setItemLevel(EquipType kind, const ItemLevelBaseInfo& row)
{
    setRow(look(group(kind).levels, row.ItemID, row.Level), itemKind(kind).levels,
           {row.ItemID, row.Level}, row);
}

void GameDataBaseManager::setItemLevel(EquipType kind, int ID, int level, const std::string& column,
                                       const ColumnValue& value)
{
    setColumn(look(group(kind).levels, ID, level), itemKind(kind).levels, {ID, level}, column,
              value);
}

void GameDataBaseManager::setUserItem(EquipType kind, const UserItemBaseInfo& row)
{
    setRow(look(group(kind).user, row.ID), itemKind(kind).user, {row.ID}, row);
}

void GameDataBaseManager::setUserItem(EquipType kind, int ID, const std::string& column, int value)
{
    setColumn(look(group(kind).user, ID), itemKind(kind).user, {ID}, column, value);
}

void GameDataBaseManager::unlockByLevel()
{
    const auto isReached = [this](const auto& design) {
        return design.UnlockType == 0 && design.UnlockValue <= player.Level;
    };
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

void GameDataBaseManager::setUserItem_network(EquipType kind, const UserItemBaseInfo& row,
                                              EN_EQUIP_AND_SKILL_OPERATION_TYPE operation,
                                              Done done)
{
    const ItemKind& tables = itemKind(kind);
    auto model = SocketSendMsgUtils_Equip_ModelAdapter::getNetModelSpaceUserSkillInfo(row);
    model.opt_type = static_cast<int>(operation);
    using Senders = SocketSendMsgUtils_Equip_Common;
    Senders::sendMsg_EquipCommon_setToServer(
        tables.eventName + std::to_string(row.ID),
        static_cast<Senders::EN_EQUIP_TABLE_NAME>(tables.serverTable), model, std::move(done));
}

void GameDataBaseManager::setUserItem_network(EquipType kind, int ID,
                                              EN_EQUIP_AND_SKILL_OPERATION_TYPE operation,
                                              Done done)
{
    const auto found = group(kind).user.find(ID);
    if (found != group(kind).user.end())
        setUserItem_network(kind, found->second, operation, std::move(done));
    else
        answer(done, false);
}
