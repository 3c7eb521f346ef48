#include "server/Accounts.h"

#include "engine/base/Utf8.h"

#include <algorithm>

namespace server {

namespace {

constexpr int mostRows = 1000;
constexpr std::size_t longestText = 64;

struct Column {
    const char* member;
    // Null for what the server doesn't keep.
    const char* column;
    // Of numbers and flags the greater one stays, be it the save's or the account's; of the others
    // the save's.
    enum { number, flag, ownNumber, ownFlag, text } kind = number;
};

// A table of the saves from before there was a server.
struct Table {
    std::string name;
    const char* key;
    std::string ownTable, ownKey;
    std::vector<Column> columns;
};

const std::vector<Table>& tables()
{
    static const std::vector<Table> all = [] {
        std::vector<Table> all = {
            {"UserInfo",
             "ID",
             "account",
             "id",
             {{"Name", "name", Column::text},
              {"HairColor", "hair", Column::text},
              {"BodyColor", "body", Column::text},
              {"Sex", "sex", Column::ownNumber},
              {"Level", "level"},
              {"LevelExp", "exp", Column::ownNumber},
              {"CoinsNum", "coins"},
              {"DiamondsNum", "diamonds"},
              {"BlocksNum", "pieces"},
              {"TicketsNum", "tickets"},
              {"RanksNum", "ranks"},
              {"MedalNum", nullptr}}},
            {"UserChestInfo",
             "holderId",
             "slot",
             "holder",
             {{"isUnlocked", "open", Column::flag},
              {"diamondNum", "price", Column::ownNumber},
              {"hasChest", nullptr}, // these three: putChests
              {"chestId", nullptr},
              {"startOpenTime", nullptr}}},
            {"task",
             "taskId",
             "task",
             "type",
             {{"totalLevel", nullptr},
              {"taskLevel", "level"},
              {"curNum", "num"},
              {"allFinished", "finished", Column::flag}}},
            {"UserCountryTeam",
             "ID",
             "country_team",
             "id",
             {{"ranking", "ranking", Column::ownNumber},
              {"integral", "integral", Column::ownNumber},
              {"AiID", "ai", Column::ownNumber},
              {"Pos", "pos", Column::ownNumber}}},
            {"UserTalentInfo",
             "ID",
             "talent",
             "id",
             {{"ActiveState", "active", Column::ownFlag}, {"OwnState", "owned", Column::flag}}},
            {"UserTeamUnlock",
             "ID",
             "team_unlock",
             "id",
             {{"TeamName", nullptr},
              {"isUnlock", "own", Column::flag},
              {"WEST", "west", Column::flag},
              {"SEA", "sea", Column::flag},
              {"EAST", "east", Column::flag},
              {"WORLD", "world", Column::flag}}}};
        for (int kind = 0; kind <= skillKind; ++kind)
            all.push_back({"User" + std::string(itemKindWords[kind].table) + "Info",
                           "ID",
                           "item",
                           "kind = " + std::to_string(kind) + " AND id",
                           {{"Level", "level"},
                            {"UseState", "used", Column::ownFlag},
                            {"ActiveState", "active", Column::ownFlag},
                            {"OwnState", "owned", Column::flag},
                            {"UnlockState", "unlocked", Column::flag},
                            {"BuyState", "bought", Column::flag},
                            {"SkillPoints", "points"}}});
        return all;
    }();
    return all;
}

// A file that nobody can change any more must not keep its player out: what can't be becomes the
// nearest that can.
Json valueOf(const Column& column, const Json& given)
{
    if (column.kind == Column::text)
        return engine::cutToBytes(given.asString(), longestText);
    // Old files hold some whole numbers as reals, and "nothing" as -1.
    // Every level begins at 1.
    const int least = column.column == std::string_view("level") ? 1 : 0;
    const bool isFlag = column.kind == Column::flag || column.kind == Column::ownFlag;
    const int most = isFlag ? 1 : mostMoney;
    return std::clamp<std::int64_t>(given.asInt64(), least, most);
}

void merge(Call& call, const Table& table, const Json& row)
{
    // His record is the one row that isn't found by its key: there the id was always 0.
    const bool isRecord = table.ownTable == "account";
    const int key = number(row[table.key], 0, INT32_MAX);
    const std::string where =
        isRecord ? " WHERE id = ?" : " WHERE account = ? AND " + table.ownKey + " = ?";
    const Json::Array place = isRecord ? Json::Array{call.account} : Json::Array{call.account, key};
    for (const auto& [member, given] : row.members()) {
        if (member == table.key)
            continue;
        const auto column =
            std::find_if(table.columns.begin(), table.columns.end(),
                         [&name = member](const Column& column) { return name == column.member; });
        if (column == table.columns.end())
            throw Refusal{badData};
        if (!column->column)
            continue;
        Json::Array values = {valueOf(*column, given)};
        values.insert(values.end(), place.begin(), place.end());
        const std::string name = column->column;
        const bool keepsMore = column->kind == Column::number || column->kind == Column::flag;
        call.database.runWith("UPDATE " + table.ownTable + " SET " + name + " = " +
                                  (keepsMore ? "max(ifnull(" + name + ", 0), ?)" : "?") + where,
                              values);
    }
}

// A chest of the account stays where it is; the save's goes into another slot then, if one is free.
void putChests(Call& call, const Json& rows)
{
    for (const Json& row : rows.elements())
        if (row["hasChest"].asInt() > 0)
            call.database.run(
                "UPDATE slot SET chest = ?2, started = ?3 WHERE account = ?1 AND holder = (SELECT "
                "holder FROM slot WHERE account = ?1 AND open = 1 AND chest IS NULL "
                "ORDER BY holder <> ?4, holder)",
                call.account, row["chestId"].asInt(),
                std::clamp<std::int64_t>(row["startOpenTime"].asInt64(), 0, call.now),
                row["holderId"].asInt());
}

Json upload(Call& call, const Json& data)
{
    if (!waitsForOldSave(call))
        throw Refusal{refused};
    for (const Json& given : data["tables"].elements()) {
        const auto table =
            std::find_if(tables().begin(), tables().end(), [&given](const Table& table) {
                return given["table"] == Json(table.name) && given["matchKey"] == Json(table.key);
            });
        if (table == tables().end() || given["data"].size() > mostRows)
            throw Refusal{badData};
        for (const Json& row : given["data"].elements())
            merge(call, *table, row);
        if (table->ownTable == "slot")
            putChests(call, given["data"]);
    }
    for (int kind = 0; kind <= skillKind; ++kind)
        keepOneInUse(call, kind);
    call.database.run("UPDATE account SET level = min(level, (SELECT max(ID) FROM "
                      "design.LevelInfo)) WHERE id = ?",
                      call.account);
    // Only a chest that the game has can be opened.
    call.database.run("UPDATE slot SET chest = NULL, started = 0 WHERE account = ? AND "
                      "coalesce(chest, -1) NOT IN (SELECT chestId FROM design.ChestInfo)",
                      call.account);
    call.database.run("UPDATE item SET unlocked = 1 WHERE account = ? AND owned = 1 AND kind <> ?",
                      call.account, skillKind);
    return status();
}

constexpr Command commands[] = {{"1101", upload}};

} // namespace

bool waitsForOldSave(Call& call)
{
    return truth(value(call, "userDataNeedToUpload", true));
}

std::span<const Command> oldSaveCommands()
{
    return commands;
}

} // namespace server
