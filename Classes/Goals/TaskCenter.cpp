#include "Classes/Goals/TaskCenter.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/Global.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/Platform/FacebookAnalytics.h"

#include <algorithm>

using NetModelSpace::UpdateTaskInfoModel;

namespace {

const char* const reason = "achivement";
constexpr int collectedEvent = 37, typeParameter = 47, levelParameter = 48;

// The centre may have ended with the account when the server answers.
template <class Act> void withCentre(const Act& act)
{
    if (TaskCenter* centre = Global::In().m_taskCenter.get())
        act(*centre);
}

void reportCollected(int type, int level)
{
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        collectedEvent,
        aboutPlayer(
            {{typeParameter, std::to_string(type)}, {levelParameter, std::to_string(level)}}),
        0);
}

} // namespace

TaskCenter::TaskCenter(const Done& done)
{
    readDesign();
    initTask_network(done);
}

void TaskCenter::readDesign()
{
    for (auto query = GameDataBaseManager::getInstance().getQuery("select * from task;");
         !query.eof(); query.nextRow()) {
        const int type = query.getIntField("taskId", -1);
        if (type < 0 || type >= typeCount)
            continue;
        TaskInfo& task = tasks[std::size_t(type)];
        for (std::size_t i = 0; i < mostLevels; ++i) {
            const std::string level = std::to_string(i + 1);
            task.prizes[i] = query.getIntField("priseNum" + level);
            task.targets[i] = query.getIntField("taskTarget" + level);
        }
    }
}

void TaskCenter::initTask_network(const Done& done)
{
    const bool isNewDay = std::exchange(Global::In().m_isNewDay, false);
    SocketSendMsgUtils_task::sendMsg_getAllTaskInfo(
        "getAll", isNewDay, [isNewDay, done](bool success, const auto& received) {
            if (success)
                withCentre([&received](TaskCenter& centre) {
                    for (std::size_t i = 0; i < std::min(received.size(), centre.tasks.size()); ++i)
                        centre.tasks[i].state = received[i];
                });
            else if (isNewDay)
                Global::In().m_isNewDay = true; // still to be told
            answer(done, success);
        });
}

std::size_t TaskCenter::levelIndex(int type) const
{
    return std::size_t(std::clamp(getCurLevel(type), 1, mostLevels) - 1);
}

int TaskCenter::getPercent(int type) const
{
    const std::int64_t target = getCurTarget(type);
    return target < 1 ? 0 : int(std::min<std::int64_t>(100, 100LL * getCurNum(type) / target));
}

void TaskCenter::apply(const UpdateTaskInfoModel& change)
{
    if (change.taskType < 0 || change.taskType >= typeCount)
        return;
    int& count = tasks[std::size_t(change.taskType)].state.curNum;
    count = change.isAdd ? count + change.num : std::max(count, change.num);
}

void TaskCenter::updateTask(int type, int number, bool add)
{
    if (type < 0 || type >= typeCount)
        return;
    apply({type, number, add});
    GameDataBaseManager::getInstance().update(
        "Update task set curNum = " + std::to_string(getCurNum(type)) +
        " where taskId = " + std::to_string(type) + ";");
}

void TaskCenter::pushTaskUpdateAddQuene(int type, int number)
{
    if (!Global::In().isOffLineMode())
        queued[type] += number;
}

void TaskCenter::updateAllTaskInMap()
{
    std::vector<UpdateTaskInfoModel> changes;
    for (const auto& [type, number] : std::exchange(queued, {}))
        changes.push_back({type, number, true});
    if (!changes.empty() && !Global::In().isOffLineMode())
        updateTask_network(changes);
}

void TaskCenter::updateTask_network(const std::vector<UpdateTaskInfoModel>& changes)
{
    static int messages = 0;
    SocketSendMsgUtils_task::sendMsg_updateTaskInfo(
        "updateTask" + std::to_string(messages++), changes, [changes](bool success) {
            if (success)
                withCentre([&changes](TaskCenter& centre) {
                    for (const UpdateTaskInfoModel& change : changes)
                        centre.apply(change);
                });
        });
}

void TaskCenter::collectPrise_network(int type, const Done& done)
{
    TaskInfo& task = tasks.at(std::size_t(type));
    if (task.isPriseAsked || !isCollectable(type)) {
        answer(done, false);
        return;
    }
    task.isPriseAsked = true;
    const int level = getCurLevel(type);
    WWebSocketUtils::sendTogether(
        "TaskNodebtnCallBack",
        [&] {
            GameDataBaseManager& data = GameDataBaseManager::getInstance();
            if (isPriseTickets(type))
                data.addTicket_network(getCurPrise(type), reason, {});
            else
                data.addCoin_network(getCurPrise(type), reason, {});
            setNextTarget_network(type);
        },
        [type, level, done](bool success) {
            withCentre([type](TaskCenter& centre) {
                centre.tasks.at(std::size_t(type)).isPriseAsked = false;
            });
            if (success)
                reportCollected(type, level);
            answer(done, success);
        });
}

void TaskCenter::setNextTarget_network(int type)
{
    SocketSendMsgUtils_task::sendMsg_setNextTargetTaskInfo(
        "setNextTarget", type, [type](bool success) {
            if (success)
                withCentre([type](TaskCenter& centre) {
                    auto& state = centre.tasks.at(std::size_t(type)).state;
                    if (state.taskLevel >= state.totalLevel)
                        state.allFinished = true;
                    else
                        ++state.taskLevel;
                });
        });
}
