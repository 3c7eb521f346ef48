#include "Classes/NetSystem/Requests/SocketSendMsgUtils_task.h"

#include <algorithm>

namespace NetModelSpace {

struct GetAllTaskInfoModel {
    bool isNewDay;
    MODEL_FIELDS(isNewDay)
};

struct AllTaskInfoModel {
    std::vector<TaskInfoModel> taskInfoModels;
    MODEL_FIELDS(taskInfoModels)
};

struct UpdateTaskInfoParameter {
    std::vector<UpdateTaskInfoModel> updateTaskInfoModels;
    MODEL_FIELDS(updateTaskInfoModels)
};

struct SetNextTaskModel {
    int taskType;
    MODEL_FIELDS(taskType)
};

} // namespace NetModelSpace

using namespace NetModelSpace;

namespace {

constexpr int taskCount = 18, mostLevels = 5;

} // namespace

void SocketSendMsgUtils_task::sendMsg_getAllTaskInfo(
    const std::string& event, bool isNewDay, const std::function<void(bool, const Tasks&)>& done)
{
    ask<AllTaskInfoModel>("901", event, GetAllTaskInfoModel{isNewDay},
                          [done](bool success, auto reply) {
                              Tasks& tasks = reply.taskInfoModels;
                              if (tasks.size() > taskCount)
                                  tasks.resize(taskCount);
                              for (TaskInfoModel& task : tasks) {
                                  task.totalLevel = std::clamp(task.totalLevel, 1, mostLevels);
                                  task.taskLevel = std::clamp(task.taskLevel, 1, task.totalLevel);
                                  task.curNum = std::max(0, task.curNum);
                              }
                              answer(done, success, tasks);
                          });
}

void SocketSendMsgUtils_task::sendMsg_updateTaskInfo(
    const std::string& event, const std::vector<UpdateTaskInfoModel>& changes, const Done& done)
{
    tell("902", event, UpdateTaskInfoParameter{changes}, done);
}

void SocketSendMsgUtils_task::sendMsg_setNextTargetTaskInfo(const std::string& event, int type,
                                                            const Done& done)
{
    tell("903", event, SetNextTaskModel{type}, done);
}
