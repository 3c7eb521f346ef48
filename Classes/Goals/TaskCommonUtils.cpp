#include "Classes/Goals/TaskCommonUtils.h"

#include "Classes/Character/Equip.h"
#include "Classes/Character/Skill.h"
#include "Classes/Core/Answer.h"
#include "Classes/Core/DispatchMessageManager.h"
#include "Classes/Core/Notices.h"
#include "Classes/Core/SystemOpenConditionMgr.h"
#include "Classes/Events/AnniversaryDataManager.h"
#include "Classes/Events/AnniversaryUtils.h"
#include "Classes/Goals/TaskNormalDataManager.h"
#include "Classes/Goals/TaskOnceDataManager.h"
#include "Classes/Goals/TaskReceipt.h"
#include "Classes/Goals/TaskRewardChestDataManager.h"
#include "Classes/Goals/TaskVideoDataManager.h"

#include <algorithm>

namespace {

using Goal = TaskTypeModel;

constexpr int noMode = -1;
constexpr int lastPlace = 16, lastOfFour = 4;

bool enteredScreen = false;

void report(const TaskCommonUtils::Report& report)
{
    // Its tasks open before the daily ones.
    if (AnniversaryUtils::getProgressStateOfAnniversary() == AnniversaryUtils::running)
        AnniversaryDataManager::getInstance().report(report);
    TaskNormalDataManager* tasks = TaskNormalDataManager::getInstance();
    if (!tasks)
        return;
    for (int i = 0; const UserTaskInfoModel* slot = tasks->getSlot(i); ++i) {
        if (slot->TaskState != UserTaskInfoModel::inProgress)
            continue;
        const int amount =
            TaskCommonUtils::getProgress(slot->MyTaskInfoModel.MyTaskTypeModel, report);
        if (amount > 0)
            tasks->refreshProgress_NormalTaskWithUserTaskInfoModelIndex(i, amount);
    }
}

bool isSkillInUse(const TaskTypeModel& task)
{
    Skill skill;
    skill.init(task.ConditionTypeTableId);
    return task.ConditionTypeTableName == "SkillInfo" && skill.isUesState();
}

bool isWorn(const TaskTypeModel& task)
{
    Equip item;
    item.init(task.ConditionTypeTableName, task.ConditionTypeTableId);
    return item.isEquiped();
}

} // namespace

bool TaskCommonUtils::isUnlockedDailyTaskSystem()
{
    return SystemOpenConditionMgr::isOpened_DailyTaskSystem();
}

void TaskCommonUtils::resetWhenSwitchAccount()
{
    TaskReceipt::resetWhenSwitchAccount();
    TaskRewardChestDataManager::destroyInstance();
    TaskVideoDataManager::destroyInstance();
    TaskOnceDataManager::destroyInstance();
    TaskNormalDataManager::destroyInstance();
    AnniversaryDataManager::destroyInstance();
}

void TaskCommonUtils::updateNormalDailyTaskProgress_watchVideoCompleted()
{
    if (isUnlockedDailyTaskSystem())
        TaskVideoDataManager::getInstance().refreshProgressOfVideoTask();
    report({noMode, Goal::watchVideo, 1});
}

void TaskCommonUtils::updateNormalDailyTaskProgress_shareCompleted()
{
    report({noMode, Goal::share, 1});
}

void TaskCommonUtils::updateNormalDailyTaskProgress_openChest()
{
    report({noMode, Goal::openChest, 1});
}

void TaskCommonUtils::updateNormalDailyTaskProgress_attendGame_calledAfterConsumedCurrency(
    GameMode mode)
{
    report({int(mode), Goal::attend, 1});
}

void TaskCommonUtils::updateNormalDailyTaskProgress_summaryOfSingleGame(GameMode mode, int setsWon,
                                                                        int setsLost, int smashes,
                                                                        int goodStrokes,
                                                                        int skillUses)
{
    const int in = int(mode);
    report({in, Goal::any, 0, skillUses});
    if (setsWon > setsLost)
        report({in, Goal::win, 1});
    if (setsWon == 2 && setsLost == 0)
        report({in, Goal::winToNil, 1});
    report({in, Goal::smashes, smashes});
    report({in, Goal::goodStrokes, goodStrokes});
}

void TaskCommonUtils::updateNormalDailyTaskProgress_summaryOfOneGameJourney(GameMode mode, int rank)
{
    if (rank < 1 || rank > lastPlace)
        return;
    report({int(mode), Goal::topSixteen, 1});
    if (rank <= lastOfFour)
        report({int(mode), Goal::topFour, 1});
    if (rank == 1)
        report({int(mode), Goal::champion, 1});
}

void TaskCommonUtils::completeOnceDailyTask(int task)
{
    if (isUnlockedDailyTaskSystem())
        TaskOnceDataManager::getInstance().refreshProgressOfOnceTaskWithTaskId(task);
}

void TaskCommonUtils::resetOnceTask()
{
    TaskOnceDataManager::destroyInstance();
}

int TaskCommonUtils::getProgress(const TaskTypeModel& task, const Report& report)
{
    if (task.MyGameMode != -1 && task.MyGameMode != report.mode)
        return 0;
    if (task.GoalType != Goal::any && task.GoalType != report.goal)
        return 0;
    const bool isUse = task.UseType == Goal::useIt;
    if (task.UseType == -1)
        return report.count;
    if (task.ConditionType == Goal::skillCondition && !isSkillInUse(task))
        return 0;
    if (task.ConditionType == Goal::equipCondition && (isUse || !isWorn(task)))
        return 0;
    return isUse ? report.skillUses : report.count;
}

void TaskCommonUtils::addProgressValueToUserTaskInfoModel(UserTaskInfoModel& task, int amount)
{
    const int target = task.getTarget(), before = task.CountProgress;
    if (before == target)
        return;
    task.setCountProgress(before + amount);
    answer(notices.taskMoved, getTaskProgressModel(task));
    if (before < target && task.CountProgress >= target)
        notifyMainLayerToRefreshUiOfTaskDailyIcon();
}

int TaskCommonUtils::getCountOfTask_FullProgressYetNotGetRewards(
    const std::vector<UserTaskInfoModel>& tasks)
{
    return int(std::ranges::count_if(tasks, &UserTaskInfoModel::isRewardReady));
}

int TaskCommonUtils::getCountOfAllTypeOfTask_FullProgressYetNotGetRewards()
{
    const TaskNormalDataManager* tasks = TaskNormalDataManager::getInstance();
    if (!tasks)
        return 0;
    return tasks->getCountOfNormalTask_FullProgressYetNotGetRewards() +
           TaskOnceDataManager::getInstance().getCountOfOnceTask_FullProgressYetNotGetRewards() +
           TaskRewardChestDataManager::getInstance()
               .isTaskRewardChestFullProgressYetNotGetRewards() +
           TaskVideoDataManager::getInstance().getCountOfVideoTask_FullProgressYetNotGetRewards();
}

void TaskCommonUtils::notifyMainLayerToRefreshUiOfTaskDailyIcon()
{
    DispatchMessageManager::dispatchMessage_MainLayer(DispatchMessageManager::refreshDailyTaskIcon);
}

void TaskCommonUtils::setHasEnteredDailyTaskSceneThisGame(bool entered)
{
    enteredScreen = entered;
}

bool TaskCommonUtils::getHasEnteredDailyTaskSceneThisGame()
{
    return enteredScreen;
}
