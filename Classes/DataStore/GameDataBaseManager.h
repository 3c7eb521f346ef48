#pragma once

#include "Classes/DataStore/GameDbMgrNetVersus.h"
#include "Classes/DataStore/ItemTables.h"
#include "Classes/DataStore/OfferTables.h"
#include "Classes/DataStore/PlayerRecord.h"
#include "Classes/DataStore/SkillTables.h"
#include "Classes/DataStore/WorldCupTables.h"

#include <array>
#include <functional>
#include <string>
#include <vector>

// The player and the design tables that everybody looks up, loaded once and answered from memory
// with copies. A change is written to the database at once. An operation ending in "_network" asks
// the server first. Also the way by which other code reaches the database. What "init" loads must
// be there before it is read; loading happens on one thread, everything else on the main thread.
class GameDataBaseManager {
public:
    using Done = std::function<void(bool success)>;
    using CurrencyDone = std::function<void(bool success, bool enough)>;

    static GameDataBaseManager& getInstance();
    // Closes the database too.
    static void releaseInstance();

    // The database itself.
    bool openDataBaseWithFullPath(const std::string& path);
    void closeDataBase();
    int execScalar(const std::string& sql);
    engine::CppSQLite3Query getQuery(const std::string& sql);
    int myExecDML(const std::string& sql);
    int execDML(const std::string& sql) { return myExecDML(sql); }
    int update(const std::string& sql) { return myExecDML(sql); }

    // The player. Offline he comes from the database, else from the login's reply.
    void initUserInfo() { initUserInfo_network(); }
    void initUserInfo_network();
    void initUserInfo_local();
    UserInfo getUserInfo() const { return player; }
    // For what the server has accepted.
    UserInfo* getUserInfoPtr_forNetwork() { return &player; }
    void setUserInfo(const UserInfo& info);
    void setUserInfo_updateDataBase();
    void setUserInfo(int ID, const std::string& column, const ColumnValue& value);

    // Currencies and progress, in Currencies.cpp. The first group applies a change at once, and
    // says false when the player can't pay; reasons are for the statistics.
    int getUserLevel() const { return player.Level; }
    int getUserLevelExp() const { return player.LevelExp; }
    bool addCoin(int amount, const std::string& reason);
    bool addDaimond(int amount, const std::string& reason);
    bool addTicket(int amount, const std::string& reason);
    bool addBlock(int amount, const std::string& reason);
    bool addRank(int amount);
    void setUserLevel(int level);
    void setUserLevelExp(int value);
    void addCoin_network(int amount, const std::string& reason, CurrencyDone done);
    void addDaimond_network(int amount, const std::string& reason, CurrencyDone done);
    void addTicket_network(int amount, const std::string& reason, CurrencyDone done);
    void addBlock_network(int amount, const std::string& reason, CurrencyDone done);
    void addRank_network(int amount, CurrencyDone done);
    void setUserLevel_network(int level, Done done);
    void setUserLevelExp_network(int value, Done done);
    static void addCoinEvent(int amount, const std::string& reason);
    static void addDaimondEvent(int amount, const std::string& reason);
    static void addTicketEvent(int amount, const std::string& reason);
    static void addBlockEvent(int amount, const std::string& reason);

    // Player levels.
    void initLevelInfo();
    LevelInfo getLevelInfo() const { return levels; }
    LevelBaseInfo getLevelBaseInfo(int level) const;
    void setLevelBaseInfo(const LevelBaseInfo& row);
    void setLevelBaseInfo(int level, const std::string& column, const ColumnValue& value);

    // Reward boxes, login rewards, goods and talents, each with what the player has of them;
    // nothing in the game asks for them. In OfferTables.cpp
    void initRewardBoxInfo();
    RewardBoxInfo getRewardBoxInfo() const { return rewardBoxes; }
    RewardBoxBaseInfo getRewardBoxBaseInfo(int ID) const;
    void setRewardBoxBaseInfo(const RewardBoxBaseInfo& row);
    void setRewardBoxBaseInfo(int ID, const std::string& column, const ColumnValue& value);
    void initLoginRewardInfo();
    LoginRewardInfo getLoginRewardInfo() const { return loginRewards; }
    LoginRewardBaseInfo getLoginRewardBaseInfo(int ID) const;
    void setLoginRewardBaseInfo(const LoginRewardBaseInfo& row);
    void setLoginRewardBaseInfo(int ID, const std::string& column, const ColumnValue& value);
    UserLoginRewardBaseInfo getUserLoginRewardBaseInfo(int ID) const;
    void setUserLoginRewardBaseInfo(const UserLoginRewardBaseInfo& row);
    void setUserLoginRewardBaseInfo(int ID, const std::string& column, const ColumnValue& value);
    void initGoodsInfo();
    GoodsInfo getGoodsInfo() const { return goods; }
    GoodsBaseInfo getGoodsBaseInfo(int ID) const;
    void setGoodsBaseInfo(const GoodsBaseInfo& row);
    void setGoodsBaseInfo(int ID, const std::string& column, const ColumnValue& value);
    UserGoodsBaseInfo getUserGoodsBaseInfo(int ID) const;
    void setUserGoodsBaseInfo(const UserGoodsBaseInfo& row);
    void setUserGoodsBaseInfo(int ID, const std::string& column, const ColumnValue& value);
    void initTalentInfo();
    TalentInfo getTalentInfo() const { return talents; }
    TalentBaseInfo getTalentBaseInfo(int ID) const;
    void setTalentBaseInfo(const TalentBaseInfo& row);
    void setTalentBaseInfo(int ID, const std::string& column, const ColumnValue& value);
    UserTalentBaseInfo getUserTalentBaseInfo(int ID) const;
    void setUserTalentBaseInfo(const UserTalentBaseInfo& row);
    void setUserTalentBaseInfo(int ID, const std::string& column, const ColumnValue& value);

    // The world cup, in WorldCupTables.cpp. The player's part comes from the server, once, or from
    // the database.
    void initWorldCupData();
    std::vector<WorldCupData> getWorldCupData() const { return worldCups; }
    void initWorldCupCountryData();
    std::vector<WorldCupCountryData> getWorldCupCountryData() const { return worldCupCountries; }
    void initWorldCupCountryTeam();
    void initWorldCupTeamUnlock();
    void initWorldCupCountryTeam_network(const Done& done);
    // For changes that the server has accepted.
    std::vector<WorldCupCountryTeam>* getWorldCupCountryTeam() { return &worldCupTeams; }
    void initWorldCupTeamUnlock_network(const Done& done);
    std::vector<WorldCupTeamUnlock> getWorldCupTeamUnlock() const { return worldCupUnlocks; }
    // What the server has accepted.
    void setWorldCupTeamUnlock(const WorldCupTeamUnlock& team);

    // Skills, in SkillTables.cpp
    void initSkillInfo();
    void initSkillBaseInfo();
    void initUserSkillInfo();
    void initSkillLevelInfo();
    void initSkillInfo_network(Done done);
    void initUserSkillInfo_network(Done done);
    void useUserSkillBaseInfo(const UserSkillBaseInfo& row);
    SkillInfo getSkillInfo() const { return skills; }
    SkillBaseInfo getSkillBaseInfo(int ID) const;
    UserSkillBaseInfo getUserSkillBaseInfo(int ID) const;
    SkillLevelBaseInfo getSkillLevelBaseInfo(int ID, int level) const;
    void setSkillBaseInfo(const SkillBaseInfo& row);
    void setSkillBaseInfo(int ID, const std::string& column, const ColumnValue& value);
    void setSkillLevelBaseInfo(const SkillLevelBaseInfo& row);
    void setSkillLevelBaseInfo(int ID, int level, const std::string& column,
                               const ColumnValue& value);
    void setUserSkillBaseInfo(int ID, const std::string& column, int value);
    void setUserSkillBaseInfo_network(int ID, const std::string& column, int value, Done done);

    // All items and skills that only waited for the player's level, with one write.
    void unlockByLevel();

    // The ID of what the player wears of a kind, or of the skill he uses; -1: no outfit.
    int getInUseID(EquipType kind) const { return inUse.at(static_cast<std::size_t>(kind)); }

    // Clothes and rackets, in Items.cpp
    void initAllEquipInfo_local();
    void initAllEquipInfo_network(Done done);
    void initItems(EquipType kind);
    void initItemBase(EquipType kind);
    void initUserItems(EquipType kind);
    void initItemLevels(EquipType kind);
    ItemInfo getItems(EquipType kind) const { return group(kind); }
    ItemBaseInfo getItemBase(EquipType kind, int ID) const;
    UserItemBaseInfo getUserItem(EquipType kind, int ID) const;
    ItemLevelBaseInfo getItemLevel(EquipType kind, int ID, int level) const;
    void setItemBase(EquipType kind, const ItemBaseInfo& row);
    void setItemBase(EquipType kind, int ID, const std::string& column, const ColumnValue& value);
    void setItemLevel(EquipType kind, const ItemLevelBaseInfo& row);
    void setItemLevel(EquipType kind, int ID, int level, const std::string& column,
                      const ColumnValue& value);
    // Takes in a row that the player has, without writing it.
    void useUserItem(EquipType kind, const UserItemBaseInfo& row);
    void setUserItem(EquipType kind, const UserItemBaseInfo& row);
    void setUserItem(EquipType kind, int ID, const std::string& column, int value);
    // Only sends: the caller applies the change once the server has accepted it.
    void setUserItem_network(EquipType kind, const UserItemBaseInfo& row,
                             EN_EQUIP_AND_SKILL_OPERATION_TYPE operation, Done done);
    void setUserItem_network(EquipType kind, int ID, EN_EQUIP_AND_SKILL_OPERATION_TYPE operation,
                             Done done);

private:
    GameDataBaseManager() = default;
    friend std::default_delete<GameDataBaseManager>;

    ItemInfo& group(EquipType kind) { return items.at(static_cast<std::size_t>(kind)); }
    const ItemInfo& group(EquipType kind) const { return items.at(static_cast<std::size_t>(kind)); }

    std::array<int, itemKindCount + 1> inUse{}; // by EquipType, the skill included
    UserInfo player;
    LevelInfo levels;
    RewardBoxInfo rewardBoxes;
    LoginRewardInfo loginRewards;
    GoodsInfo goods;
    TalentInfo talents;
    std::array<ItemInfo, itemKindCount> items; // by EquipType
    SkillInfo skills;
    std::vector<WorldCupData> worldCups;
    std::vector<WorldCupCountryData> worldCupCountries;
    std::vector<WorldCupCountryTeam> worldCupTeams;
    std::vector<WorldCupTeamUnlock> worldCupUnlocks;
};
