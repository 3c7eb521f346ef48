#pragma once

#include "Classes/Goals/TaskRecords.h"

#include <string>
#include <vector>

// The tables of tasks. Every table of a player's slots has the same columns; a slot's ID is its
// place in the list.
namespace TaskTables {

extern const char *const daily, *const onceDomestic, *const onceOversea;

std::vector<UserTaskInfoModel> readAllUserTaskInfoModel_locall(const std::string& table);
void updateUserTaskInfoModel_local(const UserTaskInfoModel& slot, const std::string& table);
// All or none
void updateUserTaskInfoModelsArray_local(const std::vector<UserTaskInfoModel>& slots,
                                         const std::string& table);

// ID 0 when there is none.
TaskInfoModel readTaskInfoModelWithId_locall(int ID);
std::vector<TaskInfoModel> getTaskInfoModelsArrayWithGroupId(int group);
std::vector<TaskGroupLevelModel> readAllTaskGroupLevelModel_locall();
std::vector<TaskRewardChestsModel> readAllTaskRewardChestsModel_locall();

} // namespace TaskTables
