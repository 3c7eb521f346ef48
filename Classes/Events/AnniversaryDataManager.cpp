#include "Classes/Events/AnniversaryDataManager.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/DispatchMessageManager.h"
#include "Classes/Core/Global.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Goals/TaskTables.h"
#include "engine/files/Preferences.h"

#include <algorithm>
#include <memory>
#include <tuple>

namespace {

constexpr const char *ballsKey = "countOfBadmintonBall", *table = "UserTaskInfo_Anniversary";

std::unique_ptr<AnniversaryDataManager> instance;

} // namespace

AnniversaryDataManager& AnniversaryDataManager::getInstance()
{
    if (!instance)
        instance.reset(new AnniversaryDataManager);
    return *instance;
}

void AnniversaryDataManager::destroyInstance()
{
    instance.reset();
}

AnniversaryDataManager::AnniversaryDataManager()
    : tasks(TaskTables::readAllUserTaskInfoModel_locall(table))
{
}

std::vector<int> AnniversaryDataManager::getShowingTasks() const
{
    std::vector<int> showing;
    const UserTaskInfoModel* last = nullptr;
    for (const UserTaskInfoModel& task : tasks) {
        if (task.TaskState == UserTaskInfoModel::completed)
            continue;
        const TaskTypeModel& type = task.MyTaskInfoModel.MyTaskTypeModel;
        if (!last || !type.isEqualToRefrenceModel(last->MyTaskInfoModel.MyTaskTypeModel))
            showing.push_back(task.ID);
        last = &task;
    }
    const auto order = [this](int ID) {
        const UserTaskInfoModel& task = *getTask(ID);
        const int target = std::max(1, task.getTarget());
        return std::tuple(-double(task.CountProgress) / target, -task.CountProgress, target, ID);
    };
    std::ranges::sort(showing, {}, order);
    return showing;
}

const UserTaskInfoModel* AnniversaryDataManager::getTask(int ID) const
{
    return ID >= 0 && ID < int(tasks.size()) ? &tasks[std::size_t(ID)] : nullptr;
}

void AnniversaryDataManager::report(const TaskCommonUtils::Report& report)
{
    for (const int ID : getShowingTasks()) {
        UserTaskInfoModel& task = tasks[std::size_t(ID)];
        const int amount =
            TaskCommonUtils::getProgress(task.MyTaskInfoModel.MyTaskTypeModel, report);
        if (amount <= 0)
            continue;
        TaskCommonUtils::addProgressValueToUserTaskInfoModel(task, amount);
        TaskTables::updateUserTaskInfoModel_local(task, table);
    }
}

bool AnniversaryDataManager::takeReward(int ID)
{
    const UserTaskInfoModel* ready = getTask(ID);
    if (!ready || !ready->isRewardReady())
        return false;
    // The task first: a game that ends in between must not pay it twice.
    UserTaskInfoModel& task = tasks[std::size_t(ID)];
    task.TaskState = UserTaskInfoModel::completed;
    task.CompletedTime = Global::getTimeNowSecondsSince1970_COMMON();
    TaskTables::updateUserTaskInfoModel_local(task, table);
    addBadmintonBallCount(task.MyTaskInfoModel.RewardCount);
    return true;
}

int AnniversaryDataManager::getCountOfNormalTask_FullProgressYetNotGetRewards() const
{
    return TaskCommonUtils::getCountOfTask_FullProgressYetNotGetRewards(tasks);
}

int AnniversaryDataManager::getFinishedCountOfAnniversaryTasks() const
{
    return int(std::ranges::count(tasks, int(UserTaskInfoModel::completed),
                                  &UserTaskInfoModel::TaskState));
}

int AnniversaryDataManager::getCountOfBadmintonBallYouOwned() const
{
    return engine::preferences().getInt(ballsKey);
}

void AnniversaryDataManager::addBadmintonBallCount(int change)
{
    engine::preferences().setInt(ballsKey, std::max(0, getCountOfBadmintonBallYouOwned() + change));
    engine::preferences().flush();
}

std::optional<LuckyDrawModel> AnniversaryDataManager::chooseLuckyDraw() const
{
    if (!isCanLuckyDraw())
        return std::nullopt;
    std::vector<LuckyDrawModel> prizes;
    auto row = GameDataBaseManager::getInstance().getQuery(
        "SELECT own.ID AS userRow, own.usedCount, prize.* FROM UserLuckyDraw AS own "
        "JOIN LuckyDraw AS prize ON own.luckyDrawId = prize.ID WHERE own.usedCount < "
        "prize.TotalCount ORDER BY prize.GroupID, own.ID;");
    for (const int group = row.getIntField("GroupID");
         !row.eof() && row.getIntField("GroupID") == group; row.nextRow())
        prizes.push_back({row.getIntField("userRow"), row.getIntField("usedCount"),
                          row.getIntField("RewardType"), row.getIntField("RewardNum"),
                          row.getIntField("ChestID")});
    if (prizes.empty())
        return std::nullopt;
    return prizes[std::size_t(CommonUtils::getRandomInt(0, int(prizes.size()) - 1))];
}

int AnniversaryDataManager::getUsedCount(int row) const
{
    return GameDataBaseManager::getInstance().execScalar(
        "SELECT usedCount FROM UserLuckyDraw WHERE ID = " + std::to_string(row) + ";");
}

void AnniversaryDataManager::noteLuckyDraw(int row)
{
    GameDataBaseManager::getInstance().execDML(
        "UPDATE UserLuckyDraw SET usedCount = usedCount + 1 WHERE ID = " + std::to_string(row) +
        ";");
    addBadmintonBallCount(-ballsForOneDraw);
}
