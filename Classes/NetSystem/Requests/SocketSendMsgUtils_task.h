#pragma once

#include "Classes/NetSystem/Requests/SocketSendMsgUtils_abstract.h"

#include <vector>

namespace NetModelSpace {

// How far the player is with a long-term task. Levels count from 1.
struct TaskInfoModel {
    int totalLevel = 0, taskLevel = 0, curNum = 0;
    bool allFinished = false;
    MODEL_FIELDS(totalLevel, taskLevel, curNum, allFinished)
};

// Adds to a task's count, or raises it to the number.
struct UpdateTaskInfoModel {
    int taskType = 0, num = 0;
    bool isAdd = false;
    MODEL_FIELDS(taskType, num, isAdd)
};

} // namespace NetModelSpace

// The player's long-term tasks on the server.
class SocketSendMsgUtils_task : public SocketSendMsgUtils_abstract {
public:
    using Done = std::function<void(bool success)>;
    using Tasks = std::vector<NetModelSpace::TaskInfoModel>;

    // By type, from 0.
    static void
    sendMsg_getAllTaskInfo(const std::string& event, bool isNewDay,
                           const std::function<void(bool success, const Tasks& tasks)>& done);
    static void
    sendMsg_updateTaskInfo(const std::string& event,
                           const std::vector<NetModelSpace::UpdateTaskInfoModel>& changes,
                           const Done& done);
    // After its reward was taken.
    static void sendMsg_setNextTargetTaskInfo(const std::string& event, int type, const Done& done);
};
