#pragma once

#include "Classes/Core/GameMode.h"
#include "Classes/Goals/TaskRecords.h"

#include <functional>
#include <vector>

namespace engine {
class Node;
}

// Where the rest of the game reports what the player did, and what all kinds of tasks share.
class TaskCommonUtils {
public:
    static bool isUnlockedDailyTaskSystem();
    // All that is known of the account's tasks ends with it.
    static void resetWhenSwitchAccount();

    // Reports
    static void updateNormalDailyTaskProgress_watchVideoCompleted();
    static void updateNormalDailyTaskProgress_shareCompleted();
    static void updateNormalDailyTaskProgress_openChest();
    static void updateNormalDailyTaskProgress_attendGame_calledAfterConsumedCurrency(GameMode mode);
    static void updateNormalDailyTaskProgress_summaryOfSingleGame(GameMode mode, int setsWon,
                                                                  int setsLost, int smashes,
                                                                  int goodStrokes, int skillUses);
    // The placing in a tournament.
    static void updateNormalDailyTaskProgress_summaryOfOneGameJourney(GameMode mode, int rank);

    // The player followed the page of this task.
    static void completeOnceDailyTask(int task);
    // Another region's tasks may be due.
    static void resetOnceTask();

    // Progress. What is full already doesn't move.
    struct Report {
        int mode;
        int goal;
        int count;
        int skillUses = 0;
    };
    // By how much it moves a task; 0: not at all.
    static int getProgress(const TaskTypeModel& task, const Report& report);
    static void addProgressValueToUserTaskInfoModel(UserTaskInfoModel& task, int amount);

    // Rewards that wait
    static int
    getCountOfTask_FullProgressYetNotGetRewards(const std::vector<UserTaskInfoModel>& tasks);
    static int getCountOfAllTypeOfTask_FullProgressYetNotGetRewards();
    static void notifyMainLayerToRefreshUiOfTaskDailyIcon();
    // Since the game started
    static void setHasEnteredDailyTaskSceneThisGame(bool entered);
    static bool getHasEnteredDailyTaskSceneThisGame();

    // What is shown of a task: in TaskDescription.cpp.
    static TaskProgressModel getTaskProgressModel(const UserTaskInfoModel& task);
    // In Scenes/Goals/TaskDescriptionNodes.cpp. A row or tip has the nodes Panel_DescIcon, DescIcon
    // and DescText.
    static void adjustDescriptionUI(engine::Node* root, const TaskProgressModel& progress);
};
