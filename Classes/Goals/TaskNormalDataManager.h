#pragma once

#include "Classes/Goals/TaskTables.h"

// The player's three tasks of the day. A slot whose reward was taken gets its next task on the next
// day; for a video or a diamond the player may change a task at once.
class TaskNormalDataManager {
public:
    // Told when a task made progress.
    static const char* const refreshEvent;

    // Null while the player's level is too low for tasks.
    static TaskNormalDataManager* getInstance();
    static void destroyInstance();

    const std::vector<UserTaskInfoModel>& getAllUserTaskInfoModelsVector() const { return slots; }
    // Null for a place that is none.
    UserTaskInfoModel* getSlot(int index);
    bool hasAnyUncompletedNormalTask() const;
    int getCountOfNormalTask_FullProgressYetNotGetRewards() const;
    // In their tables' order
    std::vector<TaskRewardChestsModel> getUnlockedTaskRewardChestsModelsVector() const;
    // -1 when there is none for the player's level.
    int getGroupIdAccordingToUserLevel() const;

    void refreshProgress_NormalTaskWithUserTaskInfoModelIndex(int index, int amount);
    // Its reward was taken.
    void completeNormalTask(int index);
    // Another task of the other difficulty. The price is the caller's.
    void refreshTaskMannually(int index);

    // Once a day, from the first use on.
    void refreshTaskNormalWhenOneNewDayBegins();
    // For somebody who still plays at midnight: whether a slot that was emptied on an earlier day
    // has waited for its next task until now. It has it then.
    bool refreshAfterMidnight();
    // At once
    void insideUse_refreshCompletedTaskNormal();

private:
    TaskNormalDataManager();
    std::vector<TaskTypeModel> getShowingTaskTypeModelsArray() const;
    // False when there is nothing to choose from; the slot stays as it was.
    bool drawInto(UserTaskInfoModel& slot, int difficulty, std::vector<TaskTypeModel>& showing,
                  bool onlyWithOwned) const;

    std::vector<UserTaskInfoModel> slots;
    std::vector<TaskGroupLevelModel> groups;
    std::vector<TaskRewardChestsModel> chests;
};
