#include "server/Accounts.h"

#include <algorithm>

namespace server {

namespace {

enum Change { seen = 0, owned = 1, used = 2, upgraded = 3, ownedAndUsed = 4 };
constexpr int highestLevel = 1000, mostPoints = 1'000'000'000;

std::string tableOf(int kind)
{
    return "User" + std::string(itemKindWords[kind].table) + "Info";
}

int kindOf(const std::string& table)
{
    for (int kind = 0; kind <= skillKind; ++kind)
        if (table == tableOf(kind))
            return kind;
    throw Refusal{badData};
}

// Only items that the game has now.
Json::Array itemsOf(Call& call, int kind)
{
    return call.database.rows("SELECT * FROM item WHERE account = ? AND kind = ? AND id IN "
                              "(SELECT ID FROM design." +
                                  std::string(itemKindWords[kind].table) + "Info) ORDER BY id",
                              call.account, kind);
}

void set(Call& call, int kind, int id, const std::string& column, const Json& value)
{
    call.database.run("UPDATE item SET " + column +
                          " = ? WHERE account = ? AND kind = ? AND id = ?",
                      value, call.account, kind, id);
}

int idOf(Call& call, int kind, const Json& value)
{
    const int id = number(value, 0, INT32_MAX);
    if (call.database
            .row("SELECT 1 FROM item WHERE account = ? AND kind = ? AND id = ?", call.account, kind,
                 id)
            .isNull())
        throw Refusal{badData};
    return id;
}

void use(Call& call, int kind, int id, bool uses)
{
    if (uses)
        call.database.run("UPDATE item SET used = (id = ?) WHERE account = ? AND kind = ?", id,
                          call.account, kind);
    else
        set(call, kind, id, "used", 0);
    keepOneInUse(call, kind);
}

// A row may be older than what the server has, so that only what it is sent for counts.
void changeItem(Call& call, int kind, const Json& row)
{
    const int id = idOf(call, kind, row["ID"]);
    const int change = number(row["opt_type"], seen, ownedAndUsed);
    if (change == used) {
        use(call, kind, id, truth(row["UseState"]));
        return;
    }
    if (change == upgraded) {
        call.database.run("UPDATE item SET level = max(level, ?) WHERE account = ? AND kind = ? "
                          "AND id = ?",
                          number(row["Level"], 1, highestLevel), call.account, kind, id);
        return;
    }
    if (row.has("OwnState") && truth(row["OwnState"]))
        own(call, kind, id);
    static constexpr const char* marks[][2] = {
        {"ActiveState", "active"}, {"UnlockState", "unlocked"}, {"BuyState", "bought"}};
    for (const auto& [member, column] : marks)
        if (row.has(member) && truth(row[member]))
            set(call, kind, id, column, 1);
    if (kind == skillKind && row.has("SkillPoints"))
        set(call, kind, id, "points", number(row["SkillPoints"], 0, mostPoints));
    if (change == ownedAndUsed)
        use(call, kind, id, true);
}

Json all(Call& call, const Json&)
{
    Json reply = Json::object();
    for (int kind = 0; kind <= skinKind; ++kind) {
        Json rows = Json::array();
        int size = 0;
        for (const Json& item : itemsOf(call, kind)) {
            Json row = Json::array();
            for (const char* column :
                 {"id", "level", "used", "active", "owned", "unlocked", "bought"})
                if (kind != skinKind || column != std::string_view("level"))
                    row.add(item[column]);
            rows.add(std::move(row));
            size = item["id"].asInt() + 1;
        }
        // Ids have gaps, and the client makes room for the highest.
        reply.append("user" + std::string(itemKindWords[kind].table) + "InfoModels",
                     Json::object().append("sz", size).append("ms", std::move(rows)));
    }
    return reply;
}

Json allOfOneKind(Call& call, const Json& data)
{
    const int kind = kindOf(data["req_name"].asString());
    Json rows = Json::array();
    for (const Json& item : itemsOf(call, kind)) {
        Json row = Json::object();
        row.append("opt_type", 0)
            .append("ID", item["id"])
            .append("Level", item["level"])
            .append("UseState", item["used"])
            .append("ActiveState", item["active"])
            .append("OwnState", item["owned"])
            .append("UnlockState", item["unlocked"])
            .append("BuyState", item["bought"]);
        if (kind == skillKind)
            row.append("SkillPoints", item["points"]);
        rows.add(std::move(row));
    }
    return Json::object().append("userInfoModels", std::move(rows));
}

Json change(Call& call, const Json& data)
{
    if (data.members().empty())
        throw Refusal{badData};
    for (const auto& [table, row] : data.members())
        changeItem(call, kindOf(table), row);
    return status();
}

Json changeSeveral(Call& call, const Json& data)
{
    for (const auto& [table, rows] : data.members())
        for (const Json& row : rows.elements())
            changeItem(call, kindOf(table), row);
    return status();
}

Json markSeen(Call& call, const Json& data)
{
    for (const auto& [table, ids] : data.members()) {
        const int kind = kindOf(table);
        for (const Json& id : ids.elements())
            set(call, kind, idOf(call, kind, id), "active", 1);
    }
    return status();
}

constexpr Command commands[] = {
    {"711", allOfOneKind}, {"712", change}, {"713", markSeen}, {"714", changeSeveral}, {"720", all},
};

} // namespace

void own(Call& call, int kind, int id)
{
    const int changed =
        call.database.run("UPDATE item SET owned = 1, unlocked = 1, active = 1, bought = 1 "
                          "WHERE account = ? AND kind = ? AND id = ? AND owned = 0",
                          call.account, kind, id);
    if (changed == 0 || kind == skillKind)
        return;
    static constexpr int taskOfKind[] = {13, 12, 10, 10, 11, 11, 12};
    constexpr int boughtItems = 9;
    countTask(call, taskOfKind[kind], 1);
    const Json design =
        call.database.row("SELECT UnlockType FROM design." +
                              std::string(itemKindWords[kind].table) + "Info WHERE ID = ?",
                          id);
    if (design["UnlockType"].asInt() == 1)
        countTask(call, boughtItems, 1);
}

void keepOneInUse(Call& call, int kind)
{
    call.database.run("UPDATE item SET used = (id = coalesce("
                      "(SELECT max(id) FROM item WHERE account = ?1 AND kind = ?2 AND used = 1), "
                      "0)) WHERE account = ?1 AND kind = ?2",
                      call.account, kind);
}

std::span<const Command> itemCommands()
{
    return commands;
}

} // namespace server
