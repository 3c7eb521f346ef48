#pragma once

#include "engine/data/CppSQLite3.h"

#include <initializer_list>
#include <string>
#include <type_traits>
#include <variant>
#include <vector>

// What the tables of the game's database have in common: rows are read into plain records, and a
// changed record is written back as a whole or by one column. A table is a list of its columns and
// of the record's fields behind them.

using ColumnValue = std::variant<int, float, std::string>;

template <class Row> struct Column {
    std::string name;
    std::variant<int Row::*, float Row::*, std::string Row::*> field;
    // Fixed: can't be set by name. Unread: the record keeps what it has when it is loaded.
    enum Use { free, fixed, unread } use = free;
};

template <class Row> struct Table {
    std::string name;
    std::vector<Column<Row>> columns; // the first is the key, or two of them
};

namespace rows {

// As it stands in a statement; reals with two decimals.
std::string literal(const ColumnValue& value);

// Says why a column can't be set.
void refuseColumn(const std::string& table, const std::string& column);
void refuseType(const std::string& table, const std::string& column, std::size_t type);

void readField(const engine::CppSQLite3Query& query, const std::string& column, int& value);
void readField(const engine::CppSQLite3Query& query, const std::string& column, float& value);
void readField(const engine::CppSQLite3Query& query, const std::string& column, std::string& value);

// Fills a record from the row on which the query stands; NULL keeps the record's value.
template <class Row>
void read(const engine::CppSQLite3Query& query, const Table<Row>& table, Row& row)
{
    for (const Column<Row>& column : table.columns)
        if (column.use != Column<Row>::unread)
            std::visit([&](auto field) { readField(query, column.name, row.*field); },
                       column.field);
}

// Sets the record's field of that column. False, and a line in the log, when there is no such
// column or it is of another type.
template <class Row>
bool setField(const Table<Row>& table, Row& row, const std::string& name, const ColumnValue& value)
{
    for (const Column<Row>& column : table.columns) {
        if (column.name != name || column.use == Column<Row>::fixed)
            continue;
        if (column.field.index() != value.index()) {
            refuseType(table.name, name, column.field.index());
            return false;
        }
        std::visit(
            [&](auto field) {
                using Value = std::decay_t<decltype(row.*field)>;
                row.*field = std::get<Value>(value);
            },
            column.field);
        return true;
    }
    refuseColumn(table.name, name);
    return false;
}

template <class Row> std::string literalOf(const Column<Row>& column, const Row& row)
{
    return std::visit([&](auto field) { return literal(ColumnValue(row.*field)); }, column.field);
}

template <class Row> std::string replaceStatement(const Table<Row>& table, const Row& row)
{
    std::string names, values;
    for (const Column<Row>& column : table.columns) {
        const char* comma = names.empty() ? "" : ", ";
        names += comma + column.name;
        values += comma + literalOf(column, row);
    }
    return "REPLACE INTO " + table.name + " (" + names + ") VALUES (" + values + ");";
}

// As many keys as the table has, for its first columns.
template <class Row> std::string whereKeys(const Table<Row>& table, std::initializer_list<int> keys)
{
    std::string condition;
    for (auto keyColumn = table.columns.begin(); const int key : keys)
        condition += (condition.empty() ? " WHERE " : " AND ") + keyColumn++->name + " = " +
                     std::to_string(key);
    return condition + ";";
}

template <class Row>
std::string updateStatement(const Table<Row>& table, std::initializer_list<int> keys,
                            const std::string& column, const ColumnValue& value)
{
    return "UPDATE " + table.name + " SET " + column + " = " + literal(value) +
           whereKeys(table, keys);
}

template <class Row>
std::string updateStatement(const Table<Row>& table, std::initializer_list<int> keys,
                            const Row& row)
{
    std::string values;
    for (const Column<Row>& column : table.columns)
        values += (values.empty() ? "" : ", ") + column.name + " = " + literalOf(column, row);
    return "UPDATE " + table.name + " SET " + values + whereKeys(table, keys);
}

} // namespace rows
