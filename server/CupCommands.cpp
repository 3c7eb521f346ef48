#include "server/Accounts.h"

#include <algorithm>

namespace server {

namespace {

constexpr int mostPoints = 1'000'000'000;

// The world cup

constexpr int lastTeam = 15;

Json teams(Call& call, const Json&)
{
    Json rows = Json::array();
    for (const Json& row : call.database.rows(
             "SELECT id AS ID, ranking, integral, ai AS AiID, pos AS Pos FROM country_team "
             "WHERE account = ? ORDER BY id",
             call.account))
        rows.add(row);
    return Json::object().append("userCountryTeamModels", std::move(rows));
}

// Changes come in a list, or one alone, whose "id" is written small.
Json::Array changesOf(const Json& data)
{
    if (!data.has("id"))
        return data["dataVec"].elements();
    Json change = data;
    return {change.append("ID", data["id"])};
}

// While a bracket is made anew, two teams may stand in one place.
Json setTeams(Call& call, const Json& data)
{
    static const std::map<std::string, std::string> columns = {
        {"AiID", "ai"}, {"Pos", "pos"}, {"ranking", "ranking"}, {"integral", "integral"}};
    for (const Json& cell : changesOf(data)) {
        const auto column = columns.find(cell["name"].asString());
        if (column == columns.end())
            throw Refusal{badData};
        call.database.run(
            "UPDATE country_team SET " + column->second + " = ? WHERE account = ? AND id = ?",
            number(cell["value"], -1, mostPoints), call.account, number(cell["ID"], 0, lastTeam));
    }
    return status();
}

Json clearPoints(Call& call, const Json&)
{
    call.database.run("UPDATE country_team SET ranking = 0, integral = 0 WHERE account = ?",
                      call.account);
    return status();
}

// Here a team's "ID" is its place in the bracket.
Json setPoints(Call& call, const Json& data)
{
    for (const Json& cell : changesOf(data))
        call.database.run("UPDATE country_team SET integral = ? WHERE account = ? AND pos = ?",
                          number(cell["value"], 0, mostPoints), call.account,
                          number(cell["ID"], 0, lastTeam));
    return status();
}

Json unlockedTeams(Call& call, const Json&)
{
    Json rows = Json::array();
    for (const Json& row : call.database.rows(
             "SELECT u.id AS ID, TeamName, u.west AS WEST, u.sea AS SEA, u.east AS EAST, "
             "u.world AS WORLD, u.own AS isUnlock FROM team_unlock u "
             "JOIN design.UserTeamUnlock d ON d.ID = u.id WHERE account = ? ORDER BY u.id",
             call.account))
        rows.add(row);
    return Json::object().append("userTeamUnlockModels", std::move(rows));
}

Json unlockTeam(Call& call, const Json& data)
{
    static const std::map<std::string, std::string> columns = {{"WEST", "west"},
                                                               {"SEA", "sea"},
                                                               {"EAST", "east"},
                                                               {"WORLD", "world"},
                                                               {"isUnlock", "own"}};
    const auto column = columns.find(data["area"].asString());
    if (column == columns.end() ||
        call.database.run("UPDATE team_unlock SET " + column->second +
                              " = 1 WHERE account = ? AND id = ?",
                          call.account, number(data["id"], 0, INT32_MAX)) == 0)
        throw Refusal{badData};
    return status();
}

// The tournament. The client counts on every row, so that missing ones are blank.

constexpr int entrants = 32, rounds = 7, brackets = 62;
constexpr int stages[] = {16, 8, 4, 2};

Json allEntrants(Call& call, const Json&)
{
    Json rows = Json::array();
    for (int team = 0; team < entrants; ++team) {
        const Json row = call.database.row("SELECT * FROM entrant WHERE account = ? AND team = ?",
                                           call.account, team);
        Json scores = Json::array();
        const auto stored = Json::parse(row["scores"].asString("[]"));
        for (int round = 0; round < rounds; ++round)
            scores.add(stored ? (*stored)[round].asInt() : 0);
        rows.add(Json::object()
                     .append("teamId", team)
                     .append("nameId", row["name"].asInt())
                     .append("rank", row["rank"].asInt())
                     .append("male", row["male"].asInt())
                     .append("enemyId", row["enemy"].asInt())
                     .append("scoreRounds", std::move(scores)));
    }
    return Json::object().append("tournamentInfoModels", std::move(rows));
}

Json setEntrants(Call& call, const Json& data)
{
    for (const Json& row : data["tournamentInfoModels"].elements()) {
        Json scores = Json::array();
        for (int round = 0; round < rounds; ++round)
            scores.add(number(row["scoreRounds"][round], -mostPoints, mostPoints));
        call.database.run("REPLACE INTO entrant VALUES(?, ?, ?, ?, ?, ?, ?)", call.account,
                          number(row["teamId"], 0, entrants - 1),
                          number(row["nameId"], -1, mostPoints),
                          number(row["rank"], -mostPoints, mostPoints), truth(row["male"]),
                          number(row["enemyId"], 0, brackets - 1), scores.write());
    }
    return status();
}

Json allKnockouts(Call& call, const Json&)
{
    Json rows = Json::array();
    for (const int stage : stages)
        for (int place = 0; place < stage; ++place)
            rows.add(Json::object()
                         .append("team", stage)
                         .append("ID", place)
                         .append("teamid", call.database
                                               .row("SELECT team FROM knockout WHERE account = ? "
                                                    "AND stage = ? AND place = ?",
                                                    call.account, stage, place)["team"]
                                               .asInt()));
    return Json::object().append("tournamentTeamInfoModels", std::move(rows));
}

Json setKnockouts(Call& call, const Json& data)
{
    for (const Json& row : data["tournamentTeamInfoModels"].elements()) {
        const int stage = number(row["team"], 2, 16);
        if (std::find(std::begin(stages), std::end(stages), stage) == std::end(stages))
            throw Refusal{badData};
        call.database.run("REPLACE INTO knockout VALUES(?, ?, ?, ?)", call.account, stage,
                          number(row["ID"], 0, stage - 1), number(row["teamid"], 0, entrants - 1));
    }
    return status();
}

constexpr Command commands[] = {
    {"601", teams},         {"602", setTeams},      {"603", clearPoints},  {"604", setPoints},
    {"701", unlockedTeams}, {"702", unlockTeam},    {"1001", allEntrants}, {"1002", allKnockouts},
    {"1003", setEntrants},  {"1004", setKnockouts},
};

} // namespace

std::span<const Command> cupCommands()
{
    return commands;
}

} // namespace server
