#include "Classes/Goals/TaskOnceDataManager.h"

#include "Classes/Core/Global.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "engine/base/Events.h"

#include <algorithm>
#include <memory>

namespace {
std::unique_ptr<TaskOnceDataManager> instance;
}

const char* const TaskOnceDataManager::refreshEvent = "EVENT_MenuDailyTaskRefreshOnceTaskUI";

TaskOnceDataManager& TaskOnceDataManager::getInstance()
{
    if (!instance)
        instance.reset(new TaskOnceDataManager);
    return *instance;
}

void TaskOnceDataManager::destroyInstance()
{
    instance.reset();
}

TaskOnceDataManager::TaskOnceDataManager()
    : table(HttpDataManager::isCountryCodeChina() ? TaskTables::onceDomestic
                                                  : TaskTables::onceOversea),
      tasks(TaskTables::readAllUserTaskInfoModel_locall(table))
{
}

UserTaskInfoModel* TaskOnceDataManager::getTask(int index)
{
    return index >= 0 && index < int(tasks.size()) ? &tasks[std::size_t(index)] : nullptr;
}

bool TaskOnceDataManager::isUserTaskOnceModelShowing(const UserTaskInfoModel& task)
{
    return task.MyTaskInfoModel.ID >= 0 && task.CompletedTime <= UserTaskInfoModel::noTime;
}

int TaskOnceDataManager::getCountOfOnceTask_FullProgressYetNotGetRewards() const
{
    return TaskCommonUtils::getCountOfTask_FullProgressYetNotGetRewards(tasks);
}

void TaskOnceDataManager::refreshProgressOfOnceTaskWithTaskId(int taskId)
{
    for (int i = 0; i < int(tasks.size()); ++i) {
        UserTaskInfoModel& task = tasks[std::size_t(i)];
        if (task.MyTaskInfoModel.ID != taskId || task.TaskState != UserTaskInfoModel::inProgress)
            continue;
        TaskCommonUtils::addProgressValueToUserTaskInfoModel(task, 1);
        TaskTables::updateUserTaskInfoModel_local(task, table);
        engine::CustomEvents::get().dispatch(refreshEvent, &i);
        return;
    }
}

void TaskOnceDataManager::completeOnceTask(int index)
{
    UserTaskInfoModel* task = getTask(index);
    if (!task)
        return;
    task->resetModel(false);
    task->CompletedTime = Global::getTimeNowSecondsSince1970_COMMON();
    TaskTables::updateUserTaskInfoModel_local(*task, table);
}

const char* TaskOnceDataManager::takenKey() const
{
    return table == TaskTables::onceDomestic ? "TakenOnceTasksDomestic" : "TakenOnceTasksOversea";
}

std::string TaskOnceDataManager::getTaken() const
{
    std::string taken;
    for (const UserTaskInfoModel& task : tasks)
        taken += task.CompletedTime > UserTaskInfoModel::noTime ? '1' : '0';
    return taken;
}

void TaskOnceDataManager::sendTaken(int index) const
{
    std::string taken = getTaken();
    taken.at(std::size_t(index)) = '1';
    UserDefaultNetDataCenter::setDataForKey(takenKey(), engine::Value(taken), {});
}

void TaskOnceDataManager::compareWithAccount()
{
    const std::string known = UserDefaultNetDataCenter::getDataForKey(takenKey()).asString();
    for (int i = 0; i < int(std::min(tasks.size(), known.size())); ++i)
        if (known[std::size_t(i)] == '1' &&
            tasks[std::size_t(i)].CompletedTime <= UserTaskInfoModel::noTime)
            completeOnceTask(i);
    const std::string taken = getTaken();
    if (taken != known && taken.find('1') != std::string::npos)
        UserDefaultNetDataCenter::setDataForKey(takenKey(), engine::Value(taken), {});
}
