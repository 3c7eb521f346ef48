#include "Classes/Goals/TaskNormalDataManager.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Character/Equip.h"
#include "Classes/Character/Skill.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/Goals/TaskReward.h"
#include "engine/base/Events.h"
#include "engine/files/Preferences.h"

#include <algorithm>
#include <memory>

namespace {

const char *const refreshedToday = "countOfRefreshTaskDaily", *const drawCounter = "taskRandomInt";
constexpr int refreshesWithAnything = 3; // later ones ask only for what the player owns

std::unique_ptr<TaskNormalDataManager> instance;

// Goes on where the last draw stopped, also after a restart.
int getTaskRandomInt()
{
    engine::Preferences& preferences = engine::preferences();
    const int next = static_cast<int>(static_cast<unsigned>(preferences.getInt(drawCounter)) + 1);
    preferences.setInt(drawCounter, next);
    return next;
}

bool ownsCondition(const TaskTypeModel& goal)
{
    if (goal.ConditionType == TaskTypeModel::skillCondition) {
        Skill skill;
        skill.init(goal.ConditionTypeTableId);
        return skill.isOwnState();
    }
    if (goal.ConditionType == TaskTypeModel::equipCondition) {
        Equip item;
        item.init(goal.ConditionTypeTableName, goal.ConditionTypeTableId);
        return item.isOwned();
    }
    return true;
}

// The first ranks play one set: nobody wins there by 2:0.
bool playsSeveralSets(int rank)
{
    const auto& ranks = JsonConfig::rankDatas;
    return rank >= 1 && rank <= int(ranks.size()) && ranks[std::size_t(rank - 1)].totalSets > 1;
}

bool isSuitable(const TaskTypeModel& goal, const std::vector<TaskTypeModel>& showing,
                bool onlyWithOwned)
{
    const auto& player = Global::In().m_player;
    return std::ranges::none_of(
               showing, [&](const auto& shown) { return goal.isEqualToRefrenceModel(shown); }) &&
           (!onlyWithOwned || ownsCondition(goal)) &&
           (goal.GoalType != TaskTypeModel::winToNil ||
            (player && playsSeveralSets(player->getRankLvl())));
}

} // namespace

const char* const TaskNormalDataManager::refreshEvent = "EVENT_MenuDailyTaskRefreshNormalTaskUI";

TaskNormalDataManager* TaskNormalDataManager::getInstance()
{
    if (!TaskCommonUtils::isUnlockedDailyTaskSystem())
        return nullptr;
    if (!instance) {
        instance.reset(new TaskNormalDataManager);
        settleTasks();
        instance->refreshTaskNormalWhenOneNewDayBegins();
    }
    return instance.get();
}

void TaskNormalDataManager::destroyInstance()
{
    instance.reset();
}

TaskNormalDataManager::TaskNormalDataManager()
    : slots(TaskTables::readAllUserTaskInfoModel_locall(TaskTables::daily)),
      groups(TaskTables::readAllTaskGroupLevelModel_locall()),
      chests(TaskTables::readAllTaskRewardChestsModel_locall())
{
}

UserTaskInfoModel* TaskNormalDataManager::getSlot(int index)
{
    return index >= 0 && index < int(slots.size()) ? &slots[std::size_t(index)] : nullptr;
}

bool TaskNormalDataManager::hasAnyUncompletedNormalTask() const
{
    return std::ranges::any_of(
        slots, [](const auto& slot) { return slot.TaskState == UserTaskInfoModel::inProgress; });
}

int TaskNormalDataManager::getCountOfNormalTask_FullProgressYetNotGetRewards() const
{
    return TaskCommonUtils::getCountOfTask_FullProgressYetNotGetRewards(slots);
}

std::vector<TaskRewardChestsModel>
TaskNormalDataManager::getUnlockedTaskRewardChestsModelsVector() const
{
    std::vector<TaskRewardChestsModel> unlocked;
    const int level = GameDataBaseManager::getInstance().getUserLevel();
    std::ranges::copy_if(chests, std::back_inserter(unlocked),
                         [level](const auto& chest) { return chest.UnlockLevel <= level; });
    return unlocked;
}

int TaskNormalDataManager::getGroupIdAccordingToUserLevel() const
{
    const int level = GameDataBaseManager::getInstance().getUserLevel();
    for (const TaskGroupLevelModel& group : groups)
        if (group.MinLevel <= level && level <= group.MaxLevel)
            return group.TaskGroup;
    return -1;
}

void TaskNormalDataManager::refreshProgress_NormalTaskWithUserTaskInfoModelIndex(int index,
                                                                                 int amount)
{
    UserTaskInfoModel* slot = getSlot(index);
    if (!slot)
        return;
    TaskCommonUtils::addProgressValueToUserTaskInfoModel(*slot, amount);
    TaskTables::updateUserTaskInfoModel_local(*slot, TaskTables::daily);
    engine::CustomEvents::get().dispatch(refreshEvent);
}

void TaskNormalDataManager::completeNormalTask(int index)
{
    UserTaskInfoModel* slot = getSlot(index);
    if (!slot)
        return;
    slot->resetModel(false);
    slot->CompletedTime = Global::getTimeNowSecondsSince1970_COMMON();
    TaskTables::updateUserTaskInfoModel_local(*slot, TaskTables::daily);
}

void TaskNormalDataManager::refreshTaskMannually(int index)
{
    UserTaskInfoModel* slot = getSlot(index);
    if (!slot)
        return;
    const int refreshes = slot->ManulRefreshCount;
    std::vector<TaskTypeModel> showing = getShowingTaskTypeModelsArray();
    if (!drawInto(*slot, slot->MyTaskInfoModel.Difficulty == 0 ? 1 : 0, showing,
                  refreshes >= refreshesWithAnything))
        return;
    slot->ManulRefreshCount = refreshes + 1;
    TaskTables::updateUserTaskInfoModel_local(*slot, TaskTables::daily);
}

void TaskNormalDataManager::refreshTaskNormalWhenOneNewDayBegins()
{
    engine::Preferences& preferences = engine::preferences();
    if (preferences.getInt(refreshedToday) != 0)
        return;
    preferences.setInt(refreshedToday, 1);
    insideUse_refreshCompletedTaskNormal();
}

bool TaskNormalDataManager::refreshAfterMidnight()
{
    const std::int64_t today = midnightBefore(Global::getTimeNowSecondsSince1970_COMMON());
    const auto waits = [today](const UserTaskInfoModel& slot) {
        return slot.TaskState == UserTaskInfoModel::completed && slot.CompletedTime < today;
    };
    if (std::ranges::none_of(slots, waits))
        return false;
    insideUse_refreshCompletedTaskNormal();
    // Some may have found no task.
    return std::ranges::none_of(slots, waits);
}

void TaskNormalDataManager::insideUse_refreshCompletedTaskNormal()
{
    GameDataBaseManager::getInstance().execDML("UPDATE UserTaskInfo SET ManulRefreshCount = 0;");
    std::vector<TaskTypeModel> showing = getShowingTaskTypeModelsArray();
    bool hard = false;
    for (UserTaskInfoModel& slot : slots) {
        slot.ManulRefreshCount = 0;
        hard = hard || (slot.MyTaskInfoModel.ID >= 0 && slot.MyTaskInfoModel.Difficulty == 1);
    }
    std::vector<UserTaskInfoModel> drawn;
    for (UserTaskInfoModel& slot : slots) {
        if (slot.TaskState != UserTaskInfoModel::completed)
            continue;
        // One hard task at a time
        const int difficulty = std::exchange(hard, true) ? 0 : 1;
        if (!drawInto(slot, difficulty, showing, false))
            continue;
        slot.StartTime = Global::getTimeNowSecondsSince1970_COMMON();
        drawn.push_back(slot);
    }
    if (!drawn.empty())
        TaskTables::updateUserTaskInfoModelsArray_local(drawn, TaskTables::daily);
}

std::vector<TaskTypeModel> TaskNormalDataManager::getShowingTaskTypeModelsArray() const
{
    std::vector<TaskTypeModel> showing;
    for (const UserTaskInfoModel& slot : slots)
        if (slot.MyTaskInfoModel.ID >= 0)
            showing.push_back(slot.MyTaskInfoModel.MyTaskTypeModel);
    return showing;
}

bool TaskNormalDataManager::drawInto(UserTaskInfoModel& slot, int difficulty,
                                     std::vector<TaskTypeModel>& showing, bool onlyWithOwned) const
{
    const int group = getGroupIdAccordingToUserLevel();
    std::vector<TaskInfoModel> tasks;
    if (group != -1)
        tasks = TaskTables::getTaskInfoModelsArrayWithGroupId(group);
    std::erase_if(tasks, [difficulty](const auto& task) { return task.Difficulty != difficulty; });
    if (tasks.empty())
        return false;
    // Once round the list. If none suits, the first one has to do.
    const auto next = [&] { return std::size_t(unsigned(getTaskRandomInt())) % tasks.size(); };
    const std::size_t first = next();
    std::size_t chosen = first;
    while (!isSuitable(tasks[chosen].MyTaskTypeModel, showing, onlyWithOwned))
        if ((chosen = next()) == first)
            break;
    showing.push_back(tasks[chosen].MyTaskTypeModel);
    slot.resetModel(true);
    slot.TaskState = UserTaskInfoModel::inProgress;
    slot.MyTaskInfoModel = tasks[chosen];
    return true;
}
