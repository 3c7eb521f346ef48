/*
 * Turns single values into SQL text, fills single fields from a query and logs why a column was
 * refused. The templates in Rows.h walk over a table's columns and call these for each field, with
 * the overload chosen by the field's type.
 */
#include "Classes/DataStore/Rows.h"

#include "Classes/Core/GameUtils.h"
#include "engine/base/Log.h"

#include <set>

namespace rows {

std::string literal(const ColumnValue& value)
{
    if (const int* number = std::get_if<int>(&value))
        return std::to_string(*number);
    if (const std::string* words = std::get_if<std::string>(&value))
        return engine::sqlText(*words);
    return GameUtils::float2string(std::get<float>(value));
}

void refuseColumn(const std::string& table, const std::string& column)
{
    // Only the wording differs for these; both texts take the column first, then the table.
    static const std::set<std::string> others = {
        "UserInfo",   "LevelInfo",     "RewardBoxInfo", "LoginRewardInfo", "UserLoginRewardInfo",
        "TalentInfo", "UserTalentInfo"};
    engine::log(others.contains(table)
                    ? "Error: This is not exist '%s' in the table (%s)"
                    : "Error: It is not exist the field \"%s\" in the table. (%s)",
                column.c_str(), table.c_str());
}

void refuseType(const std::string& table, const std::string& column, std::size_t type)
{
    // In the order of the types in Column::field, whose index is passed as the type.
    static const char* const names[] = {"int", "float", "string"};
    engine::log("Error: The type of the field \"%s\" is \"%s\" in the table. (%s)", column.c_str(),
                names[type], table.c_str());
}

void readField(const engine::CppSQLite3Query& query, const std::string& column, int& value)
{
    // The present value goes along as the one to fall back on, which is how NULL leaves it
    // unchanged.
    value = query.getIntField(column, value);
}

void readField(const engine::CppSQLite3Query& query, const std::string& column, float& value)
{
    value = static_cast<float>(query.getFloatField(column, value));
}

void readField(const engine::CppSQLite3Query& query, const std::string& column, std::string& value)
{
    value = query.getStringField(column, value);
}

} // namespace rows
