/*
 * Counts watched videos towards one fixed task and remembers its state in the preferences.
 * refreshProgressOfVideoTask adds 1 while the task is in progress; once full it waits for its
 * reward, then completeVideoTask closes it until a Monday clears the stored values. While no video
 * is on offer, the task neither counts nor shows as ready.
 */
#include "Classes/Goals/TaskVideoDataManager.h"

#include "Classes/Core/Global.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/Platform/ADSdk.h"
#include "engine/base/Clock.h"
#include "engine/base/Events.h"
#include "engine/files/Preferences.h"

#include <memory>

namespace {

const char *const stateKey = "dailyVideoTaskState",
                  *const completedTimeKey = "dailyVideoTaskCompletedTime",
                  *const progressKey = "dailyVideoTaskCountProgress";
constexpr int monday = 1;

std::unique_ptr<TaskVideoDataManager> instance;

TaskInfoModel design()
{
    TaskInfoModel task;
    task.ID = 99999;
    task.DescTextId = 62;
    task.RewardType = TaskInfoModel::diamonds;
    task.RewardCount = 5;
    task.MyPoint = 5;
    // UseCount stays -1, so this is the target that progress is capped to.
    task.MyTaskTypeModel.ReachGoalCount = 3;
    return task;
}

} // namespace

const char* const TaskVideoDataManager::refreshEvent = "EVENT_MenuDailyTaskRefreshVideoTaskUI";

TaskVideoDataManager& TaskVideoDataManager::getInstance()
{
    if (!instance)
        instance.reset(new TaskVideoDataManager);
    return *instance;
}

void TaskVideoDataManager::destroyInstance()
{
    instance.reset();
}

TaskVideoDataManager::TaskVideoDataManager()
{
    const engine::Preferences& preferences = engine::preferences();
    // The design comes first, for without its target setCountProgress would cap nothing.
    task.MyTaskInfoModel = design();
    task.TaskState = preferences.getInt(stateKey);
    task.CompletedTime = preferences.getInt(completedTimeKey);
    task.setCountProgress(preferences.getInt(progressKey));
}

bool TaskVideoDataManager::isOpened_TaskVideo()
{
    return ADSdk::getInstance().hasVideo("task_refresh");
}

bool TaskVideoDataManager::isVideoTask_InProgress() const
{
    return task.CompletedTime <= UserTaskInfoModel::noTime && isOpened_TaskVideo();
}

int TaskVideoDataManager::getCountOfVideoTask_FullProgressYetNotGetRewards() const
{
    // The bool turns into a count of 1 or 0.
    return task.isRewardReady() && isOpened_TaskVideo();
}

void TaskVideoDataManager::refreshProgressOfVideoTask()
{
    if (task.TaskState != UserTaskInfoModel::inProgress || !isOpened_TaskVideo())
        return;
    TaskCommonUtils::addProgressValueToUserTaskInfoModel(task, 1);
    saveVideoUserTaskInfoModel();
    engine::CustomEvents::get().dispatch(refreshEvent);
}

void TaskVideoDataManager::completeVideoTask()
{
    task.CountProgress = 0;
    task.TaskState = UserTaskInfoModel::completed;
    task.CompletedTime = Global::getTimeNowSecondsSince1970_COMMON();
    saveVideoUserTaskInfoModel();
}

void TaskVideoDataManager::saveVideoUserTaskInfoModel() const
{
    engine::Preferences& preferences = engine::preferences();
    preferences.setInt(stateKey, task.TaskState);
    preferences.setInt(completedTimeKey, task.CompletedTime);
    preferences.setInt(progressKey, task.CountProgress);
}

void TaskVideoDataManager::clearAllVideoTaskData_WhenNewDayBegins()
{
    // Goes by the local weekday. It clears at each call on a Monday, so a second call that day
    // would throw away new progress.
    if (engine::localCalendar(Global::getTimeNowSecondsSince1970_COMMON()).tm_wday != monday)
        return;
    // Zeros make a fresh task: state 0 is inProgress, and a time of 0 counts as not completed.
    for (const char* key : {stateKey, completedTimeKey, progressKey})
        engine::preferences().setInt(key, 0);
    // References got from getInstance or getVideoUserTaskInfoModel mustn't be used after this.
    destroyInstance(); // it is read anew
}
