#include "Classes/DataStore/GameDataBaseManager.h"

#include "Classes/DataStore/StoredRows.h"
#include "Classes/NetSystem/Login/NetDataCenter.h"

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

} // namespace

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
    rows::load(playerTable(), UserInfo(), [&](const UserInfo& row) { player = row; });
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
    rows::load(levelTable(), empty, [&](const LevelBaseInfo& row) { levels[row.ID] = row; });
}

LevelBaseInfo GameDataBaseManager::getLevelBaseInfo(int level) const
{
    return rows::find(levels, level);
}

void GameDataBaseManager::setLevelBaseInfo(const LevelBaseInfo& row)
{
    rows::setRow(rows::look(levels, row.ID), levelTable(), {row.ID}, row);
}

void GameDataBaseManager::setLevelBaseInfo(int level, const std::string& column,
                                           const ColumnValue& value)
{
    rows::setColumn(rows::look(levels, level), levelTable(), {level}, column, value);
}
