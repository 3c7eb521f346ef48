// The reward boxes, login rewards, goods and talents of GameDataBaseManager.

#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/DataStore/StoredRows.h"

namespace {

// The list ties each database column to the member that holds it. A new member of the struct needs
// an entry here too, or loading and the setters know nothing of it.
const Table<RewardBoxBaseInfo>& rewardBoxTable()
{
    using Row = RewardBoxBaseInfo;
    // Built at the first call and kept from then on, so the reference that is returned stays valid
    // for as long as the program runs.
    static const Table<Row> table = {"RewardBoxInfo",
                                     {{"ID", &Row::ID, Column<Row>::fixed},
                                      {"RewardCoins", &Row::RewardCoins},
                                      {"RewardCoinsMax", &Row::RewardCoinsMax},
                                      {"RewardCoinsRate", &Row::RewardCoinsRate},
                                      {"RewardCoinsRateMax", &Row::RewardCoinsRateMax},
                                      {"RewardDiamonds", &Row::RewardDiamonds},
                                      {"RewardDiamondsMax", &Row::RewardDiamondsMax},
                                      {"RewardDiamondsRate", &Row::RewardDiamondsRate},
                                      {"RewardDiamondsRateMax", &Row::RewardDiamondsRateMax},
                                      {"RewardTickets", &Row::RewardTickets},
                                      {"RewardTicketsMax", &Row::RewardTicketsMax},
                                      {"RewardTicketsRate", &Row::RewardTicketsRate},
                                      {"RewardTicketsRateMax", &Row::RewardTicketsRateMax},
                                      {"RewardEquipType", &Row::RewardEquipType},
                                      {"RewardEquipID", &Row::RewardEquipID},
                                      {"RewardEquipQuality", &Row::RewardEquipQuality},
                                      {"RewardEquipCount", &Row::RewardEquipCount},
                                      {"RewardEquipRate", &Row::RewardEquipRate},
                                      {"RewardEquipRateMax", &Row::RewardEquipRateMax}}};
    return table;
}

// The design half of the login rewards. Name and Desc are texts and the rest are whole numbers,
// each handled according to the type of its member.
const Table<LoginRewardBaseInfo>& loginRewardTable()
{
    using Row = LoginRewardBaseInfo;
    static const Table<Row> table = {"LoginRewardInfo",
                                     {{"ID", &Row::ID, Column<Row>::fixed},
                                      {"Name", &Row::Name},
                                      {"Desc", &Row::Desc},
                                      {"RewardType", &Row::RewardType},
                                      {"RewardCount", &Row::RewardCount},
                                      {"RewardBoxID", &Row::RewardBoxID},
                                      {"RewardBoxCount", &Row::RewardBoxCount},
                                      {"SortID", &Row::SortID}}};
    return table;
}

// The player's half is a table of its own, so noting progress never writes to the designed
// rewards. Its ID is what links a row to the reward in LoginRewardInfo.
const Table<UserLoginRewardBaseInfo>& userLoginRewardTable()
{
    using Row = UserLoginRewardBaseInfo;
    static const Table<Row> table = {"UserLoginRewardInfo",
                                     {{"ID", &Row::ID, Column<Row>::fixed},
                                      {"RewardFinish", &Row::RewardFinish},
                                      {"RewardReceive", &Row::RewardReceive}}};
    return table;
}

// Price is the only member here with a fraction; the amounts that are bought are whole numbers.
const Table<GoodsBaseInfo>& goodsTable()
{
    using Row = GoodsBaseInfo;
    static const Table<Row> table = {"GoodsInfo",
                                     {{"ID", &Row::ID, Column<Row>::fixed},
                                      {"Name", &Row::Name},
                                      {"Desc", &Row::Desc},
                                      {"Price", &Row::Price},
                                      {"BuyCoins", &Row::BuyCoins},
                                      {"BuyDiamonds", &Row::BuyDiamonds},
                                      {"BuyTickets", &Row::BuyTickets},
                                      {"BuyEquipType", &Row::BuyEquipType},
                                      {"BuyEquipID", &Row::BuyEquipID},
                                      {"BuyEquipCount", &Row::BuyEquipCount},
                                      {"SortID", &Row::SortID}}};
    return table;
}

// BuyTimes is the one column besides the fixed ID, so it is all that can change in a row of this
// table.
const Table<UserGoodsBaseInfo>& userGoodsTable()
{
    using Row = UserGoodsBaseInfo;
    static const Table<Row> table = {
        "UserGoodsInfo", {{"ID", &Row::ID, Column<Row>::fixed}, {"BuyTimes", &Row::BuyTimes}}};
    return table;
}

// Value is a float, while the unlock and buy columns are whole numbers. A ColumnValue for
// setTalentBaseInfo should be of the kind its column has.
const Table<TalentBaseInfo>& talentTable()
{
    using Row = TalentBaseInfo;
    static const Table<Row> table = {"TalentInfo",
                                     {{"ID", &Row::ID, Column<Row>::fixed},
                                      {"Name", &Row::Name},
                                      {"Desc", &Row::Desc},
                                      {"Type", &Row::Type},
                                      {"Value", &Row::Value},
                                      {"UnlockType", &Row::UnlockType},
                                      {"UnlockValue", &Row::UnlockValue},
                                      {"BuyType", &Row::BuyType},
                                      {"BuyValue", &Row::BuyValue},
                                      {"SortID", &Row::SortID}}};
    return table;
}

// Holds two separate states for each talent. Neither is derived from the other here, so a caller
// who changes both has to set both.
const Table<UserTalentBaseInfo>& userTalentTable()
{
    using Row = UserTalentBaseInfo;
    static const Table<Row> table = {"UserTalentInfo",
                                     {{"ID", &Row::ID, Column<Row>::fixed},
                                      {"ActiveState", &Row::ActiveState},
                                      {"OwnState", &Row::OwnState}}};
    return table;
}

} // namespace

// Puts each row into the map under its ID. The map isn't cleared first: a second call replaces
// rows with the same ID and leaves held rows that the table no longer has.
void GameDataBaseManager::initRewardBoxInfo()
{
    rows::load(rewardBoxTable(), RewardBoxBaseInfo(),
               [&](const RewardBoxBaseInfo& row) { rewardBoxes[row.ID] = row; });
}

// Hands out a copy. Changing it affects neither the held box nor the table until it is given to
// setRewardBoxBaseInfo.
RewardBoxBaseInfo GameDataBaseManager::getRewardBoxBaseInfo(int ID) const
{
    return rows::find(rewardBoxes, ID);
}

// Replaces a whole row. The key comes from the row itself, so a caller who wants to change one
// value should start from a copy got with getRewardBoxBaseInfo, or the other columns are
// overwritten too.
void GameDataBaseManager::setRewardBoxBaseInfo(const RewardBoxBaseInfo& row)
{
    rows::setRow(rows::look(rewardBoxes, row.ID), rewardBoxTable(), {row.ID}, row);
}

// Changes one column, named as in rewardBoxTable, for example "RewardCoins". The other columns
// keep their values.
void GameDataBaseManager::setRewardBoxBaseInfo(int ID, const std::string& column,
                                               const ColumnValue& value)
{
    rows::setColumn(rows::look(rewardBoxes, ID), rewardBoxTable(), {ID}, column, value);
}

// Fills both halves, the designed rewards and the player's progress. They go into separate maps
// and neither load looks at the other, so a reward may have no user row.
void GameDataBaseManager::initLoginRewardInfo()
{
    rows::load(loginRewardTable(), LoginRewardBaseInfo(),
               [&](const LoginRewardBaseInfo& row) { loginRewards.base[row.ID] = row; });
    rows::load(userLoginRewardTable(), UserLoginRewardBaseInfo(),
               [&](const UserLoginRewardBaseInfo& row) { loginRewards.user[row.ID] = row; });
}

// Gives the design only; how far the player is comes from getUserLoginRewardBaseInfo with the same
// ID.
LoginRewardBaseInfo GameDataBaseManager::getLoginRewardBaseInfo(int ID) const
{
    return rows::find(loginRewards.base, ID);
}

// Writes the design half. The user row with the same ID stays as it is.
void GameDataBaseManager::setLoginRewardBaseInfo(const LoginRewardBaseInfo& row)
{
    rows::setRow(rows::look(loginRewards.base, row.ID), loginRewardTable(), {row.ID}, row);
}

void GameDataBaseManager::setLoginRewardBaseInfo(int ID, const std::string& column,
                                                 const ColumnValue& value)
{
    rows::setColumn(rows::look(loginRewards.base, ID), loginRewardTable(), {ID}, column, value);
}

// Reads from memory, so initLoginRewardInfo has to have run before the player's progress can be
// found.
UserLoginRewardBaseInfo GameDataBaseManager::getUserLoginRewardBaseInfo(int ID) const
{
    return rows::find(loginRewards.user, ID);
}

// Sets RewardFinish and RewardReceive together. To change just one of them, the overload with a
// column name spares reading the row first.
void GameDataBaseManager::setUserLoginRewardBaseInfo(const UserLoginRewardBaseInfo& row)
{
    rows::setRow(rows::look(loginRewards.user, row.ID), userLoginRewardTable(), {row.ID}, row);
}

// The column is "RewardFinish" or "RewardReceive"; ID is fixed in userLoginRewardTable and serves
// as the key.
void GameDataBaseManager::setUserLoginRewardBaseInfo(int ID, const std::string& column,
                                                     const ColumnValue& value)
{
    rows::setColumn(rows::look(loginRewards.user, ID), userLoginRewardTable(), {ID}, column, value);
}

// Loads the goods and the player's purchases in the same way as the login rewards, again without
// clearing either map.
void GameDataBaseManager::initGoodsInfo()
{
    rows::load(goodsTable(), GoodsBaseInfo(),
               [&](const GoodsBaseInfo& row) { goods.base[row.ID] = row; });
    rows::load(userGoodsTable(), UserGoodsBaseInfo(),
               [&](const UserGoodsBaseInfo& row) { goods.user[row.ID] = row; });
}

GoodsBaseInfo GameDataBaseManager::getGoodsBaseInfo(int ID) const
{
    return rows::find(goods.base, ID);
}

// Doesn't touch BuyTimes, which belongs to the user row.
void GameDataBaseManager::setGoodsBaseInfo(const GoodsBaseInfo& row)
{
    rows::setRow(rows::look(goods.base, row.ID), goodsTable(), {row.ID}, row);
}

void GameDataBaseManager::setGoodsBaseInfo(int ID, const std::string& column,
                                           const ColumnValue& value)
{
    rows::setColumn(rows::look(goods.base, ID), goodsTable(), {ID}, column, value);
}

// Gives how often the goods were bought, as a copy; counting a purchase takes a call of
// setUserGoodsBaseInfo.
UserGoodsBaseInfo GameDataBaseManager::getUserGoodsBaseInfo(int ID) const
{
    return rows::find(goods.user, ID);
}

void GameDataBaseManager::setUserGoodsBaseInfo(const UserGoodsBaseInfo& row)
{
    rows::setRow(rows::look(goods.user, row.ID), userGoodsTable(), {row.ID}, row);
}

// Stores the value as given and adds nothing to the old one: to count from 2 to 3 the caller
// passes 3.
void GameDataBaseManager::setUserGoodsBaseInfo(int ID, const std::string& column,
                                               const ColumnValue& value)
{
    rows::setColumn(rows::look(goods.user, ID), userGoodsTable(), {ID}, column, value);
}

// Loads the talents and the player's states. UnlockType and UnlockValue are merely held:
// unlockByLevel goes through items and skills, not through talents.
void GameDataBaseManager::initTalentInfo()
{
    rows::load(talentTable(), TalentBaseInfo(),
               [&](const TalentBaseInfo& row) { talents.base[row.ID] = row; });
    rows::load(userTalentTable(), UserTalentBaseInfo(),
               [&](const UserTalentBaseInfo& row) { talents.user[row.ID] = row; });
}

TalentBaseInfo GameDataBaseManager::getTalentBaseInfo(int ID) const
{
    return rows::find(talents.base, ID);
}

// Replaces the design row under its own ID, and leaves the player's ActiveState and OwnState
// alone.
void GameDataBaseManager::setTalentBaseInfo(const TalentBaseInfo& row)
{
    rows::setRow(rows::look(talents.base, row.ID), talentTable(), {row.ID}, row);
}

void GameDataBaseManager::setTalentBaseInfo(int ID, const std::string& column,
                                            const ColumnValue& value)
{
    rows::setColumn(rows::look(talents.base, ID), talentTable(), {ID}, column, value);
}

UserTalentBaseInfo GameDataBaseManager::getUserTalentBaseInfo(int ID) const
{
    return rows::find(talents.user, ID);
}

// Writes both states at once, so the row passed in has to carry the one that isn't meant to change
// as well.
void GameDataBaseManager::setUserTalentBaseInfo(const UserTalentBaseInfo& row)
{
    rows::setRow(rows::look(talents.user, row.ID), userTalentTable(), {row.ID}, row);
}

// Changes "ActiveState" or "OwnState" by itself. No condition of the talent's design is checked
// here, so that is up to the caller.
void GameDataBaseManager::setUserTalentBaseInfo(int ID, const std::string& column,
                                                const ColumnValue& value)
{
    rows::setColumn(rows::look(talents.user, ID), userTalentTable(), {ID}, column, value);
}
