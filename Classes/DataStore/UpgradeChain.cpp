#include "Classes/DataStore/UpgradeChain.h"

#include "Classes/Core/QovFileUtils.h"
#include "Classes/Core/VersionCodes.h"
#include "Classes/DataStore/GameDataVersionController.h"
#include "Classes/DataStore/GameDbMgrNetVersus.h"
#include "Classes/DataStore/ItemTables.h"
#include "Classes/DataStore/TableUpdate.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

#include <cstdint>

using engine::sqlText;

namespace {

const std::string packageName = "SourceDB_Migrate_from300To301";
// Older saves hold items for sale that could not be bought yet.
constexpr int lastVersionWithLockedSales = 317;
constexpr int firstVersionWithWorldCup = 300, lastVersionOfFirstWorldCup = 302;
constexpr int hatOfAllPlayers = 11;

GameDbMgrNetVersus& database()
{
    return GameDbMgrNetVersus::getInstance();
}

bool run(const std::string& sql)
{
    return database().run(sql);
}

bool unlockItemsForSale()
{
    bool done = run("UPDATE UserHeadInfo SET UnlockState = 1 WHERE ID = " +
                    std::to_string(hatOfAllPlayers) + ";");
    for (const ItemKind& kind : itemKinds())
        done = done && run("UPDATE " + kind.user.name + " SET UnlockState = 1 WHERE ID IN " +
                           "(SELECT ID FROM " + kind.base.name + " WHERE UnlockType = 1);");
    return done;
}

// The first world cup had other teams, and its outfits stood for other countries.
bool renewWorldCup()
{
    const std::string columns = "(ID, UseState, ActiveState, OwnState, UnlockState, BuyState)";
    const std::string outfits = "ID BETWEEN 3 AND 16";
    return tableUpdate::replaceTable(packageName, "UserCountryTeam") &&
           tableUpdate::replaceTable(packageName, "UserTeamUnlock") &&
           // What the player owns stays his.
           run("DELETE FROM main.UserSkinInfo WHERE " + outfits +
               " AND ifnull(OwnState, 0) = 0;") &&
           run("INSERT INTO main.UserSkinInfo " + columns + " SELECT " +
               columns.substr(1, columns.size() - 2) + " FROM " + packageName +
               ".UserSkinInfo WHERE " + outfits +
               " AND ID NOT IN (SELECT ID FROM main.UserSkinInfo);");
}

// What they ask for, and give, stands beside how far the player is. The server counts by today's
// levels: one that the save doesn't know would never end.
bool renewLongTermTasks()
{
    const std::string design = "totalLevel, priseNum1, priseNum2, priseNum3, priseNum4, priseNum5, "
                               "taskTarget1, taskTarget2, taskTarget3, taskTarget4, taskTarget5";
    const std::string source = packageName + ".task";
    return run("UPDATE main.task SET (" + design + ") = (SELECT " + design + " FROM " + source +
               " AS new WHERE new.taskId = main.task.taskId) WHERE taskId IN (SELECT taskId FROM " +
               source + ");");
}

std::string packagePath()
{
    return QovFileUtils::getFullPathWithFileName(GameDataVersionController::getDataBaseFileName());
}

// The package's tables leave a number of their content here.
int contentNumber(const std::string& source)
{
    return database().execScalar("PRAGMA " + source + ".application_id;");
}

} // namespace

bool AssemblerOfUpgradeChain::startUpgrade(int version)
{
    // A copy, as the package may lie where the database can't open it.
    const std::string copy = QovFileUtils::getWritablePathWithFileName(packageName + ".db");
    if (!QovFileUtils::copyFile_WithFullPath(packagePath(), copy, true))
        return false;
    const bool done =
        run("ATTACH " + sqlText(copy) + " AS " + packageName + ";") &&
        database().inTransaction([version] {
            if (!tableUpdate::replaceDesignTables(packageName) ||
                !tableUpdate::addNewPlayersRows(packageName) || !renewLongTermTasks())
                return false;
            if (version >= firstVersionWithWorldCup && version <= lastVersionOfFirstWorldCup &&
                !renewWorldCup())
                return false;
            if (version <= lastVersionWithLockedSales && !unlockItemsForSale())
                return false;
            return run("PRAGMA main.application_id = " +
                       std::to_string(contentNumber(packageName)) + ";") &&
                   run("PRAGMA main.user_version = " + std::to_string(dataVersion) + ";");
        });
    run("DETACH " + packageName + ";");
    QovFileUtils::deleteFile_WithFullPath(copy);
    engine::log("the save of version %d is %s", version, done ? "up to date" : "left as it is");
    return done;
}

bool AssemblerOfUpgradeChain::isPackageNewer()
{
    // In a database file's header, high byte first.
    constexpr std::size_t place = 68;
    const std::string header = engine::files().readBytes(packagePath()).value_or("");
    if (header.size() < place + 4)
        return false;
    std::uint32_t number = 0;
    for (std::size_t i = 0; i < 4; ++i)
        number = number << 8 | static_cast<unsigned char>(header[place + i]);
    return static_cast<int>(number) != contentNumber("main");
}
