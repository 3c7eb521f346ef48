/*
 * Brings the tables of the game's database, main, up to date from a second database that is
 * already attached under the name passed as source. Tables are split in two kinds by isPlayers:
 * design tables are replaced as a whole, while the player's keep their rows and gain only new
 * columns and rows. The check in fits changes nothing. No function here opens a transaction, so a
 * false can leave earlier steps done unless the caller wraps the call in one.
 */
#include "Classes/DataStore/TableUpdate.h"

#include "Classes/DataStore/GameDbMgrNetVersus.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <strings.h>
#include <vector>

using engine::sqlName;
using engine::sqlText;

namespace {

// Tables of the player's without "User" before their name, and other keys than "ID".
struct PlayerTable {
    const char *name, *key;
};
// An empty key means that rows can't be matched: such a table gets new columns, but no values for
// them and no new rows.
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
    return database().run(sql);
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

std::vector<std::string> tablesOf(const std::string& source)
{
    std::vector<std::string> names;
    // The underscore is escaped because LIKE takes a bare one for any character. The tables left
    // out are SQLite's own.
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
        // VARCHAR(20) becomes VARCHAR20, which SQLite still treats as text, since it looks for
        // words such as CHAR within the type.
        std::string type = query.getStringField(1);
        // Stands in a statement as it is.
        std::erase_if(type, [](unsigned char c) { return !std::isalnum(c) && c != ' '; });
        // SQLite gives pk as the column's place in the primary key, counted from 1, and 0 for the
        // others.
        columns.push_back({query.getStringField(0), type, query.getIntField(2) > 0});
    }
    return columns;
}

bool contains(const std::vector<std::string>& names, const std::string& name)
{
    // Ignores case, as SQLite does with the names of tables and columns.
    return std::any_of(names.begin(), names.end(), [&](const std::string& known) {
        return strcasecmp(known.c_str(), name.c_str()) == 0;
    });
}

bool has(const std::vector<TableColumn>& columns, const std::string& name)
{
    return std::any_of(columns.begin(), columns.end(), [&](const TableColumn& known) {
        return strcasecmp(known.name.c_str(), name.c_str()) == 0;
    });
}

int count(const std::string& table)
{
    // The name goes in as it is, so callers pass it quoted and with its database in front.
    return database().execScalar("SELECT count(*) FROM " + table + ";");
}

// As the source declares it: its key is what a row is replaced by.
bool replace(const std::string& source, const std::string& table)
{
    // For a key ID INTEGER and a Name TEXT, declared becomes ID INTEGER, Name TEXT, PRIMARY KEY
    // (ID), and names becomes ID, Name, each name as sqlName writes it. Defaults and other
    // constraints are not carried over.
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
    // The rows in main are lost here. The table must exist in the source: without columns the
    // CREATE TABLE fails, after the DROP has been done.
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
        if (has(known, column.name))
            continue;
        const std::string name = sqlName(column.name);
        // Rows that are already there have NULL in the new column until the UPDATE below, and keep
        // it where the source has no row with their key.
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
    // A table that is missing here holds nothing of the player's, so it can be taken over whole.
    if (!contains(tablesOf("main"), table))
        return replace(source, table);
    const PlayerTable* special = findPlayerTable(table);
    const std::string key = special ? special->key : "ID";
    // Has to come before the INSERT, which names all columns of the source.
    if (!addNewColumns(source, table, key))
        return false;

    const std::string here = "main." + sqlName(table);
    const std::string there = sqlName(source) + "." + sqlName(table);
    // A table with at least as many rows as the source's is taken to be complete.
    if (key.empty() || count(here) >= count(there))
        return true;
    std::string names;
    for (const TableColumn& column : columnsOf(source, table))
        names += (names.empty() ? "" : ", ") + sqlName(column.name);
    // With keys 1 to 5 here and 1 to 8 there, 6, 7 and 8 are added; gaps below the highest key
    // stay. An empty table counts as -1, so that key 0 is added too.
    return run("INSERT INTO " + here + " (" + names + ") SELECT " + names + " FROM " + there +
               " WHERE " + key + " > (SELECT ifnull(max(" + key + "), -1) FROM " + here + ");");
}

} // namespace

bool tableUpdate::isPlayers(const std::string& name)
{
    // The first four letters decide, in any case; the list adds the tables named otherwise.
    return strncasecmp(name.c_str(), "User", 4) == 0 || findPlayerTable(name);
}

bool tableUpdate::fits(const std::string& source)
{
    const auto known = tablesOf("main");
    const auto offered = tablesOf(source);
    for (const std::string& table : offered) {
        if (isPlayers(table) || !contains(known, table))
            continue;
        const auto columns = columnsOf(source, table);
        // Each column in use must still be offered, while additional ones in the source do no
        // harm. Tables found on one side only are not compared.
        for (const TableColumn& column : columnsOf("main", table))
            if (!has(columns, column.name))
                return false;
        // An empty table in place of a filled one would wipe the design data.
        if (count("main." + sqlName(table)) > 0 &&
            count(sqlName(source) + "." + sqlName(table)) == 0)
            return false;
    }
    return !offered.empty();
}

bool tableUpdate::replaceTable(const std::string& source, const std::string& table)
{
    return replace(source, table);
}

bool tableUpdate::replaceDesignTables(const std::string& source)
{
    const auto tables = tablesOf(source);
    for (const std::string& table : tables)
        if (!isPlayers(table) && !replace(source, table))
            return false;
    // A source without tables counts as a failure, since nothing was replaced. Design tables that
    // only main has are left alone.
    return !tables.empty();
}

bool tableUpdate::addNewPlayersRows(const std::string& source)
{
    // A source without any player's tables is a success here, as there is nothing to add.
    for (const std::string& table : tablesOf(source))
        if (isPlayers(table) && !addNewRows(source, table))
            return false;
    return true;
}
