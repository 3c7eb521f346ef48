#include "engine/base/Log.h"
#include "server/Accounts.h"

namespace server {

namespace {

// Without an opponent no match would start, so that a missing one is the first.
Json rowOf(Call& call, const std::string& columns, const std::string& table, const Json& id)
{
    const std::string select = "SELECT " + columns + " FROM design." + table;
    Json row = call.database.row(select + " WHERE ID = ?", number(id, INT32_MIN, INT32_MAX));
    if (!row.isNull())
        return row;
    engine::log("server: no %s %d", table.c_str(), id.asInt());
    return call.database.row(select + " ORDER BY ID");
}

Json opponent(Call& call, const Json& data)
{
    // The wire has a name and a kind of its own for some columns.
    const std::string behaviour =
        "ID, reactMin, reactMax, smashReactmin, smashReactmax, perfectSmash, smashRate, "
        "SmartHitRate AS SmashHitRate, hitAreaHigh, hitAreaMiddle, shortHitRate, perfectHit, "
        "badHit, CAST(hitMoveMin AS INTEGER) AS hitMoveMin, "
        "CAST(hitMoveMax AS INTEGER) AS hitMoveMax, middleBallReactMin, middleBallReactMax";
    return Json::object()
        .append("aiBehaviour", rowOf(call, behaviour, "AIBehaviour_new", data["AIBehaviourID"]))
        .append("aiProperty", rowOf(call, "*", "AIProperty", data["AIPropertyID"]))
        .append("aiPropertyDress", rowOf(call, "*, 1 AS skilllv, nickNameCn AS nickName", "AIDress",
                                         data["AIPropertyDressID"]));
}

// The client stores the version for ever: it never hears of a newer one than its own.
Json designDatabase(Call&, const Json& data)
{
    return Json::object()
        .append("bufferStr", "")
        .append("latestDBVersion", number(data["localDBVersion"], 0, INT32_MAX))
        .append("uncompressSize", 0)
        .append("sql3CmdArray", Json::array());
}

constexpr Command commands[] = {
    {"1201", designDatabase},
    {"1202", opponent},
};

} // namespace

std::span<const Command> designCommands()
{
    return commands;
}

} // namespace server
