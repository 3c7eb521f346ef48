/*
 * Keeps one chest and the points towards it, both remembered in the preferences. Tasks add points;
 * once there are enough, openCurrentChest pays the chest out through the server, and success sets
 * the points to 0 and draws the next chest. The same completion serves a chest whose receipt was
 * left open when the game ended.
 */
#include "Classes/Goals/TaskRewardChestDataManager.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/Goals/TaskNormalDataManager.h"
#include "Classes/Goals/TaskReceipt.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "engine/files/Preferences.h"

#include <algorithm>
#include <memory>

namespace {

const char *const chestKey = "ID_TaskRewardChestsModel", *const pointsKey = "DailyTaskRewardPoints",
                  *const unlockedKey = "LastCountOfUnlocked_TaskRewardChestsModel";

std::unique_ptr<TaskRewardChestDataManager> instance;

} // namespace

TaskRewardChestDataManager& TaskRewardChestDataManager::getInstance()
{
    if (!instance)
        instance.reset(new TaskRewardChestDataManager);
    return *instance;
}

void TaskRewardChestDataManager::destroyInstance()
{
    instance.reset();
}

TaskRewardChestDataManager::TaskRewardChestDataManager()
    : points(engine::preferences().getInt(pointsKey))
{
    // The preferences hold just the ID; price and contents come from the tables each time the
    // manager is built.
    const int stored = engine::preferences().getInt(chestKey, -1);
    const auto chests = TaskTables::readAllTaskRewardChestsModel_locall();
    const auto found =
        std::ranges::find_if(chests, [stored](const auto& each) { return each.ID == stored; });
    // A chest that the tables have no more makes room for another.
    chest = found != chests.end() ? *found : getNextRandomTaskRewardChestsModel();
}

bool TaskRewardChestDataManager::isTaskRewardChestFullProgressYetNotGetRewards() const
{
    // The first test keeps out the empty chest, whose price of -1 even 0 points would reach.
    return chest.RewardChestId >= 0 && points >= chest.ConsumePoints;
}

void TaskRewardChestDataManager::addRewardPoints(int amount)
{
    // Tells the main screen only when the points cross the price: with a price of 20, going from
    // 18 to 23 does, from 23 to 28 doesn't.
    const bool was = isTaskRewardChestFullProgressYetNotGetRewards();
    setCurrentPoints(points + amount);
    if (!was && isTaskRewardChestFullProgressYetNotGetRewards())
        TaskCommonUtils::notifyMainLayerToRefreshUiOfTaskDailyIcon();
}

void TaskRewardChestDataManager::openCurrentChest(const std::function<void(bool success)>& done)
{
    if (TaskReceipt::isBusy() || !isTaskRewardChestFullProgressYetNotGetRewards()) {
        answer(done, false);
        return;
    }
    WWebSocketUtils::sendTogether(
        "taskChest",
        [this] {
            TaskReceipt::send("chest");
            CommonUtils::popUpLayerChestOpeningAndDistributeAwards_network(chest.RewardChestId, {},
                                                                           {}, true);
        },
        [done](bool success) {
            // Asks for the instance anew, as the one that sent the batch may be destroyed by now.
            // The chest is completed before settling, so that an end in between leaves the receipt
            // open.
            if (success)
                getInstance().completeCurrentRewardPointsTask();
            TaskReceipt::settle(success);
            answer(done, success);
        });
}

void TaskRewardChestDataManager::completeCurrentRewardPointsTask()
{
    // Points beyond the price are dropped: 23 for a chest of 20 leave 0, not 3.
    setCurrentPoints(0);
    chest = getNextRandomTaskRewardChestsModel();
}

void TaskRewardChestDataManager::setCurrentPoints(int value)
{
    points = value;
    engine::preferences().setInt(pointsKey, value);
    engine::preferences().flush();
}

TaskRewardChestsModel TaskRewardChestDataManager::getNextRandomTaskRewardChestsModel()
{
    const TaskNormalDataManager* tasks = TaskNormalDataManager::getInstance();
    const auto unlocked = tasks ? tasks->getUnlockedTaskRewardChestsModelsVector()
                                : std::vector<TaskRewardChestsModel>();
    if (unlocked.empty())
        return {};
    engine::Preferences& preferences = engine::preferences();
    // With 3 chests unlocked now and 3 at the last draw, one other than the last chest is picked
    // at random; with 4 now, the final one in the list is taken. That one also serves the first
    // draw, and the case that no other chest is unlocked.
    const int last = preferences.getInt(chestKey, -1), count = int(unlocked.size());
    TaskRewardChestsModel next = unlocked.back();
    // A new kind of chest comes first, then any but the last one.
    if (last != -1 && count <= preferences.getInt(unlockedKey)) {
        std::vector<TaskRewardChestsModel> others = unlocked;
        std::erase_if(others, [last](const auto& each) { return each.ID == last; });
        if (!others.empty())
            next = others[std::size_t(CommonUtils::getRandomInt(0, int(others.size()) - 1))];
    }
    preferences.setInt(chestKey, next.ID);
    preferences.setInt(unlockedKey, count);
    preferences.flush();
    return next;
}
