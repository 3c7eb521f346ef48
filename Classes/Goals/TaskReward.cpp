#include "Classes/Goals/TaskReward.h"

#include "Classes/Core/Answer.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/Goals/TaskNormalDataManager.h"
#include "Classes/Goals/TaskOnceDataManager.h"
#include "Classes/Goals/TaskRewardChestDataManager.h"
#include "Classes/Goals/TaskVideoDataManager.h"
#include "Classes/Goals/TrophyFacadeTools.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/Platform/FacebookAnalytics.h"

namespace {

const char* const batches[] = {"normalTask_getReward", "onceTask_getReward", "videoTask_getReward"};
const char* const reason = "task_daily";
constexpr int completedEvent = 49, taskParameter = 66;
constexpr int completedTasksTrophy = 2;

void complete(TaskKind kind, int index)
{
    switch (kind) {
    case TaskKind::normal:
        if (TaskNormalDataManager* tasks = TaskNormalDataManager::getInstance())
            tasks->completeNormalTask(index);
        break;
    case TaskKind::once:
        TaskOnceDataManager::getInstance().completeOnceTask(index);
        break;
    case TaskKind::video:
        TaskVideoDataManager::getInstance().completeVideoTask();
    }
}

void pay(const TaskInfoModel& task, const std::function<void(bool, bool)>& done)
{
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    switch (task.RewardType) {
    case TaskInfoModel::coins:
        data.addCoin_network(task.RewardCount, reason, done);
        break;
    case TaskInfoModel::diamonds:
        data.addDaimond_network(task.RewardCount, reason, done);
        break;
    case TaskInfoModel::tickets:
        data.addTicket_network(task.RewardCount, reason, done);
        break;
    default: // NOT_BUILT_YET: the anniversary's balls.
        done(false, false);
    }
}

} // namespace

UserTaskInfoModel* findTask(TaskKind kind, int index)
{
    if (kind == TaskKind::once)
        return TaskOnceDataManager::getInstance().getTask(index);
    if (kind == TaskKind::video)
        return &TaskVideoDataManager::getInstance().getVideoUserTaskInfoModel();
    TaskNormalDataManager* tasks = TaskNormalDataManager::getInstance();
    return tasks ? tasks->getSlot(index) : nullptr;
}

void takeTaskReward(TaskKind kind, int index, const std::function<void(bool success)>& done)
{
    UserTaskInfoModel* asking = findTask(kind, index);
    if (!asking || asking->isRewardAsked || !asking->isRewardReady()) {
        answer(done, false);
        return;
    }
    asking->isRewardAsked = true;
    const auto paid = [kind, index, task = asking->MyTaskInfoModel](bool success, bool) {
        UserTaskInfoModel* asked = findTask(kind, index);
        if (asked)
            asked->isRewardAsked = false;
        if (!success || !asked || asked->MyTaskInfoModel.ID != task.ID)
            return;
        complete(kind, index);
        TaskRewardChestDataManager::getInstance().addRewardPoints(task.MyPoint);
        TaskCommonUtils::notifyMainLayerToRefreshUiOfTaskDailyIcon();
        FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
            completedEvent, {{taskParameter, std::to_string(task.ID)}}, 0);
    };
    WWebSocketUtils::sendTogether(
        batches[int(kind)],
        [&] {
            pay(asking->MyTaskInfoModel, paid);
            TrophyFacadeTools::deltaAddCount_network(completedTasksTrophy, 1, {});
        },
        done);
}
