/*
 * Swaps the records in the preferences and the database when another account logs in. Those of the
 * account that played are put away under names that end in its id, and those of the new one come
 * back to the usual names. The tables go first, in one transaction with the note of their owner;
 * the keys follow with their own note. A swap cut short between the two is finished at the next
 * login, since each note is compared by itself.
 */
#include "Classes/DataStore/PhoneRecords.h"

#include "Classes/Core/QovFileUtils.h"
#include "Classes/DataStore/GameDataVersionController.h"
#include "Classes/DataStore/GameDbMgrNetVersus.h"
#include "Classes/DataStore/TableUpdate.h"
#include "engine/base/Log.h"
#include "engine/files/Preferences.h"

#include <string>

using engine::sqlName;
using engine::sqlText;

namespace {

// A key that isn't listed here stays shared by the accounts on the phone.
const char* const keys[] = {
    // daily tasks
    "countOfRefreshTaskDaily",
    "ID_TaskRewardChestsModel",
    "DailyTaskRewardPoints",
    "LastCountOfUnlocked_TaskRewardChestsModel",
    "dailyVideoTaskState",
    "dailyVideoTaskCompletedTime",
    "dailyVideoTaskCountProgress",
    "TaskReceiptUnderWay",
    "NotedTaskReceipt",
    // the anniversary
    "countOfBadmintonBall",
    "HasReceivedAnniSummaryRewards",
    "anniversaryLotteryTimes",
    // matches
    "continueWinV3X",
    "continueLoseV3X",
    "continueWinAllMode",
    "getChestTimes",
    "loseRank",
    "accountOfLoseRank",
    "matchesBeforeLoseRank",
    // offers
    "IsBoughtChristmas2019DoubleGems0",
    "IsBoughtChristmas2019DoubleGems1",
    "IsBoughtChristmas2019DoubleGems2",
    "IsBoughtChristmas2019DoubleGems3",
    "IsBoughtChristmas2019DoubleGems4",
    "IsBoughtChristmas2019DoubleGems5",
    "UpgradeRewardsState",
};
// Each needs a column ID, by which changeTable finds a player's rows again.
const char* const tables[] = {"UserTaskInfo", "UserTaskInfo_OnceDomestic",
                              "UserTaskInfo_OnceOversea", "UserTaskInfo_Anniversary",
                              "UserLuckyDraw"};

// Whose they are. Each store has its own note, as one may be written and the other not when the
// game ends.
const char *const ownerKey = "PhoneRecordsOf", *const ownerTable = "UserOfPhoneRecords";
// Both stand where an account id would, so neither may be a real one. With unknown, the records
// present become the account's as they are; with nobody, the keys are halfway between two owners.
constexpr int unknown = 0, nobody = -1;

GameDbMgrNetVersus& database()
{
    return GameDbMgrNetVersus::getInstance();
}

bool run(const std::string& sql)
{
    return database().run(sql);
}

std::string nameOf(const std::string& record, int account)
{
    return record + "_of_" + std::to_string(account);
}

// Leaves the source as it is, so a repeated move gives the same result. An empty source removes
// the target, or the last player's value would pass to the next.
void move(const std::string& from, const std::string& to)
{
    engine::Preferences& kept = engine::preferences();
    if (const std::string value = kept.getString(from); !value.empty())
        kept.setString(to, value);
    else
        kept.remove(to);
}

// A file written in between is one that can go on.
void changeKeys(int from, int to)
{
    engine::Preferences& kept = engine::preferences();
    // With nobody, the old values were put away already, and the usual keys may hold part of
    // another's: saving them again would mix the two.
    if (from != nobody)
        for (const char* key : keys)
            move(key, nameOf(key, from));
    kept.setInt(ownerKey, nobody);
    for (const char* key : keys)
        move(nameOf(key, to), key);
    kept.setInt(ownerKey, to);
    kept.flush();
}

bool isThere(const std::string& table)
{
    return database().execScalar(
               "SELECT count(*) FROM main.sqlite_master WHERE name = " + sqlText(table) + ";") > 0;
}

std::string columnsOf(const std::string& table)
{
    return database()
        .getQuery("SELECT group_concat('\"' || name || '\"', ', ') FROM pragma_table_info(" +
                  sqlText(table) + ");")
        .getStringField(0);
}

bool changeTable(const std::string& table, int from, int to, const std::string& package)
{
    // From 5 to 7, UserLuckyDraw is copied to UserLuckyDraw_of_5, rebuilt from the package and
    // filled from UserLuckyDraw_of_7.
    const std::string away = nameOf(table, from), back = nameOf(table, to);
    if (!run("DROP TABLE IF EXISTS main." + sqlName(away) + ";") ||
        !run("CREATE TABLE main." + sqlName(away) + " AS SELECT * FROM main." + sqlName(table) +
             ";") ||
        !tableUpdate::replaceTable(package, table))
        return false;
    // An account without a copy is new here and keeps the package's rows.
    if (!isThere(back))
        return true;
    // The game may have got more rows and columns since.
    const std::string columns = columnsOf(back);
    // One list names both the targets and the selected values, so they pair up by position. Rows
    // whose ID the package lacks are not brought back.
    return run("UPDATE main." + sqlName(table) + " SET (" + columns + ") = (SELECT " + columns +
               " FROM main." + sqlName(back) + " AS own WHERE own.ID = main." + sqlName(table) +
               ".ID) WHERE ID IN (SELECT ID FROM main." + sqlName(back) + ");") &&
           run("DROP TABLE main." + sqlName(back) + ";");
}

bool noteOwner(int account)
{
    // The DELETE keeps it at one row, the one that useThoseOf reads.
    return run("CREATE TABLE IF NOT EXISTS main." + std::string(ownerTable) +
               " (ID INTEGER PRIMARY KEY);") &&
           run("DELETE FROM main." + std::string(ownerTable) + ";") &&
           run("INSERT INTO main." + std::string(ownerTable) + " VALUES (" +
               std::to_string(account) + ");");
}

bool changeTables(int from, int to)
{
    // A copy, as the package may lie where the database can't open it.
    const std::string package = "NewPlayersRecords";
    const std::string copy = QovFileUtils::getWritablePathWithFileName(package + ".db");
    const std::string original =
        QovFileUtils::getFullPathWithFileName(GameDataVersionController::getDataBaseFileName());
    const bool done = QovFileUtils::copyFile_WithFullPath(original, copy, true) &&
                      run("ATTACH " + sqlText(copy) + " AS " + package + ";") &&
                      database().inTransaction([&] {
                          for (const char* table : tables)
                              if (!changeTable(table, from, to, package))
                                  return false;
                          return noteOwner(to);
                      });
    // Stands outside the transaction, as SQLite refuses to detach within one, and before the file
    // is deleted, as the database holds it open until then.
    run("DETACH " + package + ";");
    QovFileUtils::deleteFile_WithFullPath(copy);
    return done;
}

} // namespace

bool PhoneRecords::useThoseOf(int account)
{
    const int owner = isThere(ownerTable)
                          ? database().execScalar("SELECT ID FROM " + std::string(ownerTable) + ";")
                          : unknown;
    if (owner == unknown ? !noteOwner(account)
                         : owner != account && !changeTables(owner, account)) {
        engine::log("the records of player %d can't be used", account);
        return false;
    }
    engine::Preferences& kept = engine::preferences();
    if (const int owner = kept.getInt(ownerKey, unknown); owner == unknown)
        kept.setInt(ownerKey, account);
    else if (owner != account)
        changeKeys(owner, account);
    return true;
}
