#include "server/Accounts.h"

#include <algorithm>

namespace server {

namespace {

constexpr int mostCounted = 1'000'000'000;
constexpr int lastTask = 17, lastTrophy = 26, lastStage = 3;
constexpr int dailyTask = 1;

Json allTasks(Call& call, const Json& data)
{
    if (truth(data["isNewDay"]))
        call.database.run("UPDATE task SET level = 1, num = 0, finished = 0 "
                          "WHERE account = ? AND type = ?",
                          call.account, dailyTask);
    Json tasks = Json::array();
    for (const Json& task : call.database.rows(
             "SELECT totalLevel, level AS taskLevel, num AS curNum, finished AS allFinished "
             "FROM task JOIN design.task ON taskId = type WHERE account = ? AND type <= ? "
             "ORDER BY type",
             call.account, lastTask))
        tasks.add(task);
    return Json::object().append("taskInfoModels", std::move(tasks));
}

Json updateTasks(Call& call, const Json& data)
{
    for (const Json& change : data["updateTaskInfoModels"].elements()) {
        const int type = number(change["taskType"], 0, lastTask);
        const int count = number(change["num"], -mostCounted, mostCounted);
        if (count < 1)
            continue;
        if (truth(change["isAdd"]))
            countTask(call, type, count);
        else
            call.database.run("UPDATE task SET num = max(num, ?) WHERE account = ? AND type = ?",
                              count, call.account, type);
    }
    return status();
}

Json nextLevel(Call& call, const Json& data)
{
    const int type = number(data["taskType"], 0, lastTask);
    const int changed = call.database.run(
        "UPDATE task SET finished = (level >= total), level = min(level + 1, total) "
        "FROM (SELECT taskId, totalLevel AS total FROM design.task) "
        "WHERE taskId = type AND account = ? AND type = ? AND finished = 0",
        call.account, type);
    if (changed == 0)
        throw Refusal{refused};
    return status();
}

Json allTrophies(Call& call, const Json&)
{
    Json trophies = Json::array();
    for (const Json& trophy :
         call.database.rows("SELECT id AS ID, num AS mCount, stage AS mStage FROM trophy "
                            "WHERE account = ? ORDER BY id",
                            call.account))
        trophies.add(trophy);
    return Json::object().append("userTrophyNets", std::move(trophies));
}

Json addToTrophy(Call& call, const Json& data)
{
    call.database.run("UPDATE trophy SET num = min(max(num + ?, 0), ?), "
                      "stage = min(max(stage + ?, 0), ?) WHERE account = ? AND id = ?",
                      number(data["deltaCount"], -mostCounted, mostCounted), mostCounted,
                      number(data["deltaStage"], -lastStage, lastStage), lastStage, call.account,
                      number(data["ID"], 1, lastTrophy));
    return status();
}

// Only a label, whatever it looks like.
std::string activityOf(const Json& data)
{
    const std::string name = text(data["tableName"], 64);
    const bool plain = !name.empty() && std::all_of(name.begin(), name.end(), [](unsigned char c) {
        return std::isalnum(c) || c == '_';
    });
    if (!plain)
        throw Refusal{badData};
    return name;
}

// The client looks for the level with ID i at place i.
Json activityLevels(Call& call, const Json& data)
{
    Json levels = Json::array();
    const auto level = [](int id, const Json& finish, const Json& progress) {
        return Json::object()
            .append("ID", id)
            .append("FinishState", finish)
            .append("ProgressReward", progress);
    };
    for (const Json& row : call.database.rows(
             "SELECT * FROM activity_level WHERE account = ? AND activity = ? ORDER BY id",
             call.account, activityOf(data))) {
        while (int(levels.size()) < row["id"].asInt())
            levels.add(level(int(levels.size()), 0, 0));
        levels.add(level(row["id"].asInt(), row["finish"], row["progress"]));
    }
    return Json::object().append("userLevelInfos", std::move(levels));
}

Json updateActivityLevels(Call& call, const Json& data)
{
    constexpr int lastLevel = 999, mostActivities = 20;
    const std::string activity = activityOf(data);
    for (const Json& level : data["userLevelInfos"].elements())
        call.database.run(
            "INSERT INTO activity_level VALUES(?, ?, ?, ?, ?) ON CONFLICT DO UPDATE SET "
            "finish = max(finish, excluded.finish), progress = max(progress, excluded.progress)",
            call.account, activity, number(level["ID"], 0, lastLevel),
            number(level["FinishState"], 0, 2), number(level["ProgressReward"], 0, mostCounted));
    const Json row = call.database.row(
        "SELECT count(DISTINCT activity) AS n FROM activity_level WHERE account = ?", call.account);
    if (row["n"].asInt() > mostActivities)
        throw Refusal{badData};
    return status();
}

constexpr Command commands[] = {
    {"901", allTasks},
    {"902", updateTasks, true},
    {"903", nextLevel, true},
    {"1501", allTrophies},
    {"1502", addToTrophy, true},
    {"1601", activityLevels},
    {"1602", updateActivityLevels},
};

} // namespace

void countTask(Call& call, int type, int count)
{
    call.database.run("UPDATE task SET num = min(num + ?, ?) WHERE account = ? AND type = ?", count,
                      mostCounted, call.account, type);
}

std::span<const Command> progressCommands()
{
    return commands;
}

} // namespace server
