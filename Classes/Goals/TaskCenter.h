#pragma once

#include "Classes/NetSystem/Requests/SocketSendMsgUtils_task.h"

#include <array>
#include <functional>
#include <map>

// The tasks that go on for weeks, from level to level. The server keeps the counts; what a level
// asks for, and gives, stands in the tables.
class TaskCenter {
public:
    using Done = std::function<void(bool success)>;
    static constexpr int typeCount = 18;

    // `done` hears whether the server has told how far the player is.
    explicit TaskCenter(const Done& done);

    // Asks how far the player is; a new day sets some back.
    void initTask_network(const Done& done);

    // Adds to the task's count, or raises it to the number. The server learns it another way.
    void updateTask(int type, int number, bool add);
    // Tells the server, and counts here once it knows.
    static void updateTask_network(const std::vector<NetModelSpace::UpdateTaskInfoModel>& changes);
    // The same during a match. All of it is sent at its end.
    void pushTaskUpdateAddQuene(int type, int number);
    void updateAllTaskInMap();

    // Pays the prize of a full level and goes on to the next one, both or neither. False when the
    // server refuses, and when there is nothing to collect or it was asked for already.
    void collectPrise_network(int type, const Done& done);

    int getCurLevel(int type) const { return at(type).state.taskLevel; }
    int getCurNum(int type) const { return at(type).state.curNum; }
    int getCurTarget(int type) const { return at(type).targets[levelIndex(type)]; }
    int getCurPrise(int type) const { return at(type).prizes[levelIndex(type)]; }
    bool isAllFinished(int type) const { return at(type).state.allFinished; }
    // 0 to 100
    int getPercent(int type) const;
    bool isCollectable(int type) const { return !isAllFinished(type) && getPercent(type) == 100; }

    // Small prizes are in tickets, larger ones in coins.
    bool isPriseTickets(int type) const { return getCurPrise(type) < 21; }

private:
    static constexpr int mostLevels = 5;
    struct TaskInfo {
        NetModelSpace::TaskInfoModel state;
        std::array<int, mostLevels> prizes{}, targets{};
        bool isPriseAsked = false; // until the server has answered
    };
    const TaskInfo& at(int type) const { return tasks.at(std::size_t(type)); }
    std::size_t levelIndex(int type) const;
    void setNextTarget_network(int type);
    void readDesign();
    void apply(const NetModelSpace::UpdateTaskInfoModel& change);

    std::array<TaskInfo, typeCount> tasks;
    std::map<int, int> queued; // by type
};
