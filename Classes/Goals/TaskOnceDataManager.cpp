#include "Classes/Goals/TaskOnceDataManager.h"

#include "Classes/Core/Global.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "engine/scene/Director.h"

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
        engine::Director::get().events().dispatch(refreshEvent, &i);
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
