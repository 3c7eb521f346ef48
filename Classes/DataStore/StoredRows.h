#pragma once

#include "Classes/DataStore/GameDbMgrNetVersus.h"
#include "Classes/DataStore/Rows.h"

#include <algorithm>
#include <initializer_list>
#include <map>
#include <string>

// How GameDataBaseManager keeps a table: loaded once, looked up by its key, and written when a row
// changes.
namespace rows {

template <class Row> Row find(const std::map<int, Row>& rows, int ID, Row otherwise = {})
{
    const auto found = rows.find(ID);
    return found == rows.end() ? otherwise : found->second;
}

template <class Row> Row find(const std::map<int, std::map<int, Row>>& rows, int ID, int level)
{
    const auto found = rows.find(ID);
    return found == rows.end() ? Row() : find(found->second, level);
}

template <class Row> Row* look(std::map<int, Row>& rows, int ID)
{
    const auto found = rows.find(ID);
    return found == rows.end() ? nullptr : &found->second;
}

template <class Row> Row* look(std::map<int, std::map<int, Row>>& rows, int ID, int level)
{
    std::map<int, Row>* levels = look(rows, ID);
    return levels ? look(*levels, level) : nullptr;
}

// Both change a row that is there, here and in the database, and nothing otherwise.
template <class Row>
void setColumn(Row* row, const Table<Row>& table, std::initializer_list<int> keys,
               const std::string& column, const ColumnValue& value)
{
    if (row && rows::setField(table, *row, column, value))
        GameDbMgrNetVersus::getInstance().myExecDML(
            rows::updateStatement(table, keys, column, value));
}

// Columns that the record doesn't have keep their values.
template <class Row>
void setRow(Row* kept, const Table<Row>& table, std::initializer_list<int> keys, const Row& row)
{
    if (!kept)
        return;
    *kept = row;
    GameDbMgrNetVersus& database = GameDbMgrNetVersus::getInstance();
    if (database.myExecDML(rows::updateStatement(table, keys, row)) == 0)
        database.myExecDML(rows::replaceStatement(table, row));
}

template <class Row, class Store>
void load(const Table<Row>& table, const Row& empty, const Store& store)
{
    auto query = GameDbMgrNetVersus::getInstance().getQuery("SELECT * FROM " + table.name + ";");
    for (; !query.eof(); query.nextRow()) {
        Row row = empty;
        rows::read(query, table, row);
        store(row);
    }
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

} // namespace rows
