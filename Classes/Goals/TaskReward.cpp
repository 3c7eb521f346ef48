/*
 * Pays out finished tasks and paid task changes so that phone and server agree. A payment goes out
 * in one batch with a receipt; the server's answer then notes the result on the phone and settles
 * the receipt. If the game ends in between, settleTasks reads the receipt at the next start and
 * does the noting that is still due. The task's ID in the receipt tells whether the slot still
 * holds the task that was paid for.
 */
#include "Classes/Goals/TaskReward.h"

#include "Classes/Core/Answer.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Events/AnniversaryUtils.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/Goals/TaskNormalDataManager.h"
#include "Classes/Goals/TaskOnceDataManager.h"
#include "Classes/Goals/TaskReceipt.h"
#include "Classes/Goals/TaskRewardChestDataManager.h"
#include "Classes/Goals/TaskVideoDataManager.h"
#include "Classes/Goals/TrophyFacadeTools.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/Platform/FacebookAnalytics.h"

#include <sstream>

namespace {

// Indexed by TaskKind, so the order has to follow that enum.
const char* const batches[] = {"normalTask_getReward", "onceTask_getReward", "videoTask_getReward"};
const char *const reason = "task_daily", *const changeReason = "daily_task_refresh";
constexpr int completedEvent = 49, taskParameter = 66;
constexpr int completedTasksTrophy = 2;

constexpr int changedEvent = 50, howParameter = 67;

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

// Without the points a chest would be lost, without the note the reward paid again.
void noteReward(TaskKind kind, int index)
{
    // Read before complete runs, because afterwards the slot may no longer hold this task.
    const int points = findTask(kind, index)->MyTaskInfoModel.MyPoint;
    complete(kind, index);
    TaskRewardChestDataManager::getInstance().addRewardPoints(points);
}

// Builds what noteUnsettled takes apart again: a word, the kind, the index and the task's ID. The
// reward for once task 17 in slot 2 gives "reward 1 2 17". The slot has to exist, so callers look
// it up first.
std::string receiptFor(const char* what, TaskKind kind, int index)
{
    return what + std::string(" ") + std::to_string(int(kind)) + " " + std::to_string(index) + " " +
           std::to_string(findTask(kind, index)->MyTaskInfoModel.ID);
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
    default: // balls are the anniversary's, whose tasks are paid on the phone
        done(false, false);
    }
}

void noteUnsettled()
{
    std::istringstream receipt(TaskReceipt::getUnsettled());
    std::string what;
    if (!(receipt >> what))
        return;
    // A receipt without numbers, such as that of a chest, leaves these at 0. For a draw the first
    // two are settleDraw's arguments, not a kind and a slot.
    int kind = 0, index = 0, ID = 0;
    receipt >> kind >> index >> ID;
    if (what == "draw" || what == "summary") {
        if (what == "draw")
            AnniversaryUtils::settleDraw(kind, index);
        else
            AnniversaryUtils::settleSummary();
        TaskReceipt::settle(true);
        return;
    }
    const UserTaskInfoModel* task = findTask(TaskKind(kind), index);
    // With another ID the slot has moved on since the payment, and noting it now would hit the
    // wrong task. The video task keeps its ID, so there isRewardReady stops a second noting.
    const bool same = task && task->MyTaskInfoModel.ID == ID;
    if (what == "reward" && same && task->isRewardReady())
        noteReward(TaskKind(kind), index);
    else if (what == "change" && same)
        changeTask(index);
    else if (TaskRewardChestDataManager& chests = TaskRewardChestDataManager::getInstance();
             what == "chest" && chests.isTaskRewardChestFullProgressYetNotGetRewards())
        chests.completeCurrentRewardPointsTask();
    // Settled also when nothing was left to note, or the receipt would stay open.
    TaskReceipt::settle(true);
}

} // namespace

UserTaskInfoModel* findTask(TaskKind kind, int index)
{
    if (kind == TaskKind::once)
        return TaskOnceDataManager::getInstance().getTask(index);
    if (kind == TaskKind::video)
        return &TaskVideoDataManager::getInstance().getVideoUserTaskInfoModel();
    // The normal tasks may have no manager, so callers have to expect null.
    TaskNormalDataManager* tasks = TaskNormalDataManager::getInstance();
    return tasks ? tasks->getSlot(index) : nullptr;
}

void takeTaskReward(TaskKind kind, int index, const std::function<void(bool success)>& done)
{
    UserTaskInfoModel* asking = findTask(kind, index);
    if (!asking || TaskReceipt::isBusy() || !asking->isRewardReady()) {
        answer(done, false);
        return;
    }
    // Keeps a copy of the task and looks the slot up again when the answer comes, since the
    // pointer may be stale by then. The reward is noted only if the ID is still the same.
    const auto paid = [kind, index, task = asking->MyTaskInfoModel](bool success, bool) {
        UserTaskInfoModel* asked = findTask(kind, index);
        if (!success || !asked || asked->MyTaskInfoModel.ID != task.ID)
            return;
        noteReward(kind, index);
        TaskCommonUtils::notifyMainLayerToRefreshUiOfTaskDailyIcon();
        FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
            completedEvent, {{taskParameter, std::to_string(task.ID)}}, 0);
    };
    // The first function refers to this call's locals and so has to run before the call returns;
    // the last one copies done because it runs with the server's answer.
    WWebSocketUtils::sendTogether(
        batches[int(kind)],
        [&] {
            TaskReceipt::send(receiptFor("reward", kind, index));
            if (kind == TaskKind::once)
                TaskOnceDataManager::getInstance().sendTaken(index);
            pay(asking->MyTaskInfoModel, paid);
            TrophyFacadeTools::deltaAddCount_network(completedTasksTrophy, 1, {});
        },
        [done](bool success) {
            TaskReceipt::settle(success);
            answer(done, success);
        });
}

void changeTask(int index)
{
    if (TaskNormalDataManager* tasks = TaskNormalDataManager::getInstance())
        tasks->refreshTaskMannually(index);
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        changedEvent, {{howParameter, "mannual"}}, 1);
}

void changeTaskForDiamonds(int index, int price, const std::function<void(bool success)>& done)
{
    if (!findTask(TaskKind::normal, index) || TaskReceipt::isBusy()) {
        answer(done, false);
        return;
    }
    WWebSocketUtils::sendTogether(
        "changeTask",
        [&] {
            TaskReceipt::send(receiptFor("change", TaskKind::normal, index));
            GameDataBaseManager::getInstance().addDaimond_network(-price, changeReason, {});
        },
        [index, done](bool success) {
            // Changed before it is settled: if the game ends between the two, the receipt is still
            // open and the ID shows whether the change was made.
            if (success)
                changeTask(index);
            TaskReceipt::settle(success);
            answer(done, success);
        });
}

void settleTasks()
{
    // Goes first, so that the comparison runs with a paid once task already noted.
    noteUnsettled();
    TaskOnceDataManager::getInstance().compareWithAccount();
}
