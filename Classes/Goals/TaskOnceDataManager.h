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

    // Which rewards were taken belongs to the account. The first goes into the message that pays.
    void sendTaken(int index) const;
    // Takes over what was taken on another phone, and tells what was taken before the server knew.
    void compareWithAccount();

private:
    TaskOnceDataManager();
    std::string getTaken() const; // a 1 for each that is
    const char* takenKey() const;

    const char* table;
    std::vector<UserTaskInfoModel> tasks;
};
