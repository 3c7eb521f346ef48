#include "Classes/DataStore/UpgradeChain.h"

#include "Classes/Core/QovFileUtils.h"
#include "Classes/Core/VersionCodes.h"
#include "Classes/DataStore/GameDataVersionController.h"
#include "Classes/DataStore/GameDbMgrNetVersus.h"
#include "Classes/DataStore/ItemTables.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

#include <algorithm>
#include <array>
#include <strings.h>
#include <vector>

using engine::sqlName;
using engine::sqlText;

namespace {

const std::string packageName = "SourceDB_Migrate_from300To301";
// Older saves hold items for sale that could not be bought yet.
constexpr int lastVersionWithLockedSales = 317;
constexpr int hatOfAllPlayers = 11;

// Tables of the player's without "User" before their name, and other keys than "ID".
struct PlayerTable {
    const char *name, *key;
};
constexpr std::array<PlayerTable, 4> playerTables = {{{"UserChestInfo", "holderId"},
                                                      {"task", "taskId"},
                                                      {"TournamentInfo", "teamId"},
                                                      {"TournamentTeam", ""}}};

GameDbMgrNetVersus& database()
{
    return GameDbMgrNetVersus::getInstance();
}

bool run(const std::string& sql)
{
    database().myExecDML(sql);
    return !database().lastCallFailed();
}

// The database takes "userinfo" for the same table as "UserInfo".
const PlayerTable* findPlayerTable(const std::string& name)
{
    const auto found =
        std::find_if(playerTables.begin(), playerTables.end(), [&](const PlayerTable& table) {
            return strcasecmp(table.name, name.c_str()) == 0;
        });
    return found == playerTables.end() ? nullptr : &*found;
}

bool isPlayers(const std::string& name)
{
    return strncasecmp(name.c_str(), "User", 4) == 0 || findPlayerTable(name);
}

std::vector<std::string> tablesOf(const std::string& source)
{
    std::vector<std::string> names;
    auto query = database().getQuery("SELECT name FROM " + sqlName(source) +
                                     ".sqlite_master WHERE type = 'table' AND name NOT LIKE "
                                     "'sqlite\\_%' ESCAPE '\\' ORDER BY name;");
    for (; !query.eof(); query.nextRow())
        names.push_back(query.getStringField(0));
    return names;
}

struct TableColumn {
    std::string name, type;
    bool isKey;
};

std::vector<TableColumn> columnsOf(const std::string& source, const std::string& table)
{
    std::vector<TableColumn> columns;
    auto query = database().getQuery("SELECT name, type, pk FROM pragma_table_info(" +
                                     sqlText(table) + ", " + sqlText(source) + ");");
    for (; !query.eof(); query.nextRow()) {
        std::string type = query.getStringField(1);
        // Stands in a statement as it is.
        std::erase_if(type, [](unsigned char c) { return !std::isalnum(c) && c != ' '; });
        columns.push_back({query.getStringField(0), type, query.getIntField(2) > 0});
    }
    return columns;
}

// As the source declares it: its key is what a row is replaced by.
bool replaceTable(const std::string& source, const std::string& table)
{
    std::string declared, names, keys;
    for (const TableColumn& column : columnsOf(source, table)) {
        const std::string name = (names.empty() ? "" : ", ") + sqlName(column.name);
        names += name;
        declared += name + " " + column.type;
        if (column.isKey)
            keys += (keys.empty() ? "" : ", ") + sqlName(column.name);
    }
    if (!keys.empty())
        declared += ", PRIMARY KEY (" + keys + ")";
    const std::string here = "main." + sqlName(table);
    return run("DROP TABLE IF EXISTS " + here + ";") &&
           run("CREATE TABLE " + here + " (" + declared + ");") &&
           run("INSERT INTO " + here + " (" + names + ") SELECT " + names + " FROM " +
               sqlName(source) + "." + sqlName(table) + ";");
}

// Columns that are new get the values of a new player.
bool addNewColumns(const std::string& source, const std::string& table, const std::string& key)
{
    const auto known = columnsOf("main", table);
    const std::string here = "main." + sqlName(table);
    for (const TableColumn& column : columnsOf(source, table)) {
        if (std::any_of(known.begin(), known.end(), [&](const TableColumn& old) {
                return strcasecmp(old.name.c_str(), column.name.c_str()) == 0;
            }))
            continue;
        const std::string name = sqlName(column.name);
        if (!run("ALTER TABLE " + here + " ADD COLUMN " + name + " " + column.type + ";"))
            return false;
        if (!key.empty() && !run("UPDATE " + here + " SET " + name + " = (SELECT new." + name +
                                 " FROM " + sqlName(source) + "." + sqlName(table) +
                                 " AS new WHERE new." + key + " = " + here + "." + key + ");"))
            return false;
    }
    return true;
}

bool addNewRows(const std::string& source, const std::string& table)
{
    const auto known = tablesOf("main");
    if (std::find(known.begin(), known.end(), table) == known.end())
        return replaceTable(source, table);
    const PlayerTable* special = findPlayerTable(table);
    const std::string key = special ? special->key : "ID";
    if (!addNewColumns(source, table, key))
        return false;

    const std::string here = "main." + sqlName(table);
    const std::string there = sqlName(source) + "." + sqlName(table);
    const auto count = [](const std::string& rows) {
        return database().execScalar("SELECT count(*) FROM " + rows + ";");
    };
    if (key.empty() || count(here) >= count(there))
        return true;
    std::string names;
    for (const TableColumn& column : columnsOf(source, table))
        names += (names.empty() ? "" : ", ") + sqlName(column.name);
    return run("INSERT INTO " + here + " (" + names + ") SELECT " + names + " FROM " + there +
               " WHERE " + key + " > (SELECT ifnull(max(" + key + "), -1) FROM " + here + ");");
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

bool AssemblerOfUpgradeChain::canUpgrade(int version)
{
    // NOT_BUILT_YET: the steps from these versions; such saves are refused and stay as they are.
    constexpr std::array<int, 6> withStepsOfTheirOwn = {212, 300, 301, 302, 310, 311};
    return version > withStepsOfTheirOwn.front() && version < dataVersion &&
           std::find(withStepsOfTheirOwn.begin(), withStepsOfTheirOwn.end(), version) ==
               withStepsOfTheirOwn.end();
}

bool AssemblerOfUpgradeChain::startUpgrade(int version)
{
    // A copy, as the package may lie where the database can't open it.
    const std::string copy = QovFileUtils::getWritablePathWithFileName(packageName + ".db");
    if (!QovFileUtils::copyFile_WithFullPath(packagePath(), copy, true))
        return false;
    const bool done =
        run("ATTACH " + sqlText(copy) + " AS " + packageName + ";") &&
        database().inTransaction([version] {
            if (!updateDesignTables(packageName))
                return false;
            for (const std::string& table : tablesOf(packageName))
                if (isPlayers(table) && !addNewRows(packageName, table))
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

bool AssemblerOfUpgradeChain::updateDesignTables(const std::string& source)
{
    const auto tables = tablesOf(source);
    for (const std::string& table : tables)
        if (!isPlayers(table) && !replaceTable(source, table))
            return false;
    return !tables.empty();
}
