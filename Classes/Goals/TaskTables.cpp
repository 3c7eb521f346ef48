/*
 * Moves task records between the database and the structs. Lists pair columns with fields, and
 * rows::read fills a record from them; reading a player's slots also looks up the design of each
 * task by its ID. Writing goes through one UPDATE per slot, so it changes rows that exist already
 * and never adds one.
 */
#include "Classes/Goals/TaskTables.h"

#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/DataStore/Rows.h"

namespace {

// A GroupId with this value is read as 0, the same as the field's default.
constexpr int unsetGroup = -100;

// Fills the nested goal from the same TaskInfo row that gives the task itself, so readTasks goes
// over each row with both lists.
const Table<TaskTypeModel> goals = {
    "TaskInfo",
    {{"UseType", &TaskTypeModel::UseType},
     {"ConditionType", &TaskTypeModel::ConditionType},
     {"ConditionTypeTableName", &TaskTypeModel::ConditionTypeTableName},
     {"ConditionTypeTableId", &TaskTypeModel::ConditionTypeTableId},
     {"UseCount", &TaskTypeModel::UseCount},
     {"GameMode", &TaskTypeModel::MyGameMode},
     {"GoalType", &TaskTypeModel::GoalType},
     {"ReachGoalCount", &TaskTypeModel::ReachGoalCount}}};
const Table<TaskInfoModel> tasks = {"TaskInfo",
                                    {{"ID", &TaskInfoModel::ID},
                                     {"GroupId", &TaskInfoModel::GroupId},
                                     {"DescTextId", &TaskInfoModel::DescTextId},
                                     {"Difficulty", &TaskInfoModel::Difficulty},
                                     {"RewardType", &TaskInfoModel::RewardType},
                                     {"RewardCount", &TaskInfoModel::RewardCount},
                                     {"Point", &TaskInfoModel::MyPoint},
                                     {"Duration", &TaskInfoModel::Duration},
                                     {"UIType", &TaskInfoModel::UIType}}};
// No table is named, since several share these columns and the caller says which. TaskId and
// CountProgress aren't listed because they need more than a copy: a look into the designs and a
// cap.
const Table<UserTaskInfoModel> slots = {
    "",
    {{"ID", &UserTaskInfoModel::ID},
     {"StartTime", &UserTaskInfoModel::StartTime},
     {"CompletedTime", &UserTaskInfoModel::CompletedTime},
     {"TaskState", &UserTaskInfoModel::TaskState},
     {"ManulRefreshCount", &UserTaskInfoModel::ManulRefreshCount},
     {"ShowTipsCount", &UserTaskInfoModel::ShowTipsCount}}};
const Table<TaskGroupLevelModel> groups = {"TaskGroupLevel",
                                           {{"ID", &TaskGroupLevelModel::ID},
                                            {"TaskGroup", &TaskGroupLevelModel::TaskGroup},
                                            {"MinLevel", &TaskGroupLevelModel::MinLevel},
                                            {"MaxLevel", &TaskGroupLevelModel::MaxLevel}}};
const Table<TaskRewardChestsModel> chests = {
    "TaskRewardChests",
    {{"ID", &TaskRewardChestsModel::ID},
     {"UnlockLevel", &TaskRewardChestsModel::UnlockLevel},
     {"ConsumePoints", &TaskRewardChestsModel::ConsumePoints},
     {"RewardChestId", &TaskRewardChestsModel::RewardChestId}}};

GameDataBaseManager& data()
{
    return GameDataBaseManager::getInstance();
}

template <class Row> std::vector<Row> readAll(const Table<Row>& table)
{
    std::vector<Row> result;
    for (auto query = data().getQuery("SELECT * FROM " + table.name + ";"); !query.eof();
         query.nextRow())
        rows::read(query, table, result.emplace_back());
    return result;
}

// The column goes into the statement as it is, so it has to be a name fixed in the code. The
// filter sees the stored value: asking for group 0 doesn't find a row with -100, though that row
// reads as 0 when found by its ID.
std::vector<TaskInfoModel> readTasks(const std::string& column, int value)
{
    std::vector<TaskInfoModel> result;
    for (auto query = data().getQuery("SELECT * FROM TaskInfo WHERE " + column + " = " +
                                      std::to_string(value) + ";");
         !query.eof(); query.nextRow()) {
        TaskInfoModel& task = result.emplace_back();
        rows::read(query, tasks, task);
        rows::read(query, goals, task.MyTaskTypeModel);
        if (task.GroupId == unsetGroup)
            task.GroupId = 0;
    }
    return result;
}

// The commas belong to the column names after the first. Slot 2 with task 17 begins with SET
// TaskId = 17, StartTime = 100 and ends with WHERE ID = 2. A new column of the slots has to be
// added here too, or it is read but not saved.
std::string updateStatement(const UserTaskInfoModel& slot, const std::string& table)
{
    const auto set = [](const char* column, int value) {
        return std::string(column) + " = " + std::to_string(value);
    };
    return "UPDATE " + table + " SET " + set("TaskId", slot.MyTaskInfoModel.ID) +
           set(", StartTime", slot.StartTime) + set(", CompletedTime", slot.CompletedTime) +
           set(", TaskState", slot.TaskState) + set(", CountProgress", slot.CountProgress) +
           set(", ManulRefreshCount", slot.ManulRefreshCount) +
           set(", ShowTipsCount", slot.ShowTipsCount) + set(" WHERE ID", slot.ID) + ";";
}

} // namespace

const char* const TaskTables::daily = "UserTaskInfo";
const char* const TaskTables::onceDomestic = "UserTaskInfo_OnceDomestic";
const char* const TaskTables::onceOversea = "UserTaskInfo_OnceOversea";

std::vector<UserTaskInfoModel> TaskTables::readAllUserTaskInfoModel_locall(const std::string& table)
{
    std::vector<UserTaskInfoModel> result;
    for (auto query = data().getQuery("SELECT * FROM " + table + ";"); !query.eof();
         query.nextRow()) {
        UserTaskInfoModel& slot = result.emplace_back();
        rows::read(query, slots, slot);
        if (const int task = query.getIntField("TaskId", -1); task >= 0) {
            slot.MyTaskInfoModel = readTaskInfoModelWithId_locall(task);
            // The design has it no more, and nothing could fulfil it.
            if (slot.getTarget() < 1) {
                // Empties the slot in the list only; the row keeps its old TaskId until the slot
                // is next written.
                slot.resetModel(true);
                continue;
            }
        }
        // Comes after the design, which has the target: a stored 7 becomes 5 when the target is
        // now 5.
        slot.setCountProgress(query.getIntField("CountProgress"));
    }
    return result;
}

void TaskTables::updateUserTaskInfoModel_local(const UserTaskInfoModel& slot,
                                               const std::string& table)
{
    data().update(updateStatement(slot, table));
}

void TaskTables::updateUserTaskInfoModelsArray_local(const std::vector<UserTaskInfoModel>& slots,
                                                     const std::string& table)
{
    // Without the transaction each UPDATE would be committed by itself, and an end halfway would
    // leave some slots new and some old.
    data().execDML("begin transaction;");
    for (const UserTaskInfoModel& slot : slots)
        data().execDML(updateStatement(slot, table));
    data().execDML("commit transaction;");
}

TaskInfoModel TaskTables::readTaskInfoModelWithId_locall(int ID)
{
    const std::vector<TaskInfoModel> found = readTasks("ID", ID);
    // The empty result has a target of -1, by which readAllUserTaskInfoModel_locall knows that the
    // design is gone.
    return found.empty() ? TaskInfoModel() : found.front();
}

std::vector<TaskInfoModel> TaskTables::getTaskInfoModelsArrayWithGroupId(int group)
{
    return readTasks("GroupId", group);
}

std::vector<TaskGroupLevelModel> TaskTables::readAllTaskGroupLevelModel_locall()
{
    return readAll(groups);
}

std::vector<TaskRewardChestsModel> TaskTables::readAllTaskRewardChestsModel_locall()
{
    // UnlockLevel isn't applied here, so the list also has chests that the player hasn't reached.
    return readAll(chests);
}
