#pragma once

#include "Classes/Goals/TaskTables.h"

// Tasks that are done once: to follow the game on one page or another. Players in China and
// elsewhere have their own.
class TaskOnceDataManager {
public:
    // Told when a task made progress; carries the row's place as an int.
    static const char* const refreshEvent;

    static TaskOnceDataManager& getInstance();
    static void destroyInstance();

    const std::vector<UserTaskInfoModel>& getAllUserTaskInfoModelsVector() const { return tasks; }
    // Null for a place that is none.
    UserTaskInfoModel* getTask(int index);
    // Until its reward is taken
    static bool isUserTaskOnceModelShowing(const UserTaskInfoModel& task);
    int getCountOfOnceTask_FullProgressYetNotGetRewards() const;

    void refreshProgressOfOnceTaskWithTaskId(int taskId);
    void completeOnceTask(int index);

private:
    TaskOnceDataManager();
    const char* table;
    std::vector<UserTaskInfoModel> tasks;
};
