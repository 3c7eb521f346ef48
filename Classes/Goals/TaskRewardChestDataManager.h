#pragma once

#include "Classes/Goals/TaskRecords.h"

#include <functional>

// Collects the points that tasks give. When they are enough for the current chest it can be opened,
// and the next one begins at 0.
class TaskRewardChestDataManager {
public:
    static TaskRewardChestDataManager& getInstance();
    static void destroyInstance();

    // All fields -1 while no chest is open to the player.
    const TaskRewardChestsModel& getCurrentChest() const { return chest; }
    int getCurrentRewardPoints() const { return points; }
    bool isTaskRewardChestFullProgressYetNotGetRewards() const;

    void addRewardPoints(int amount);
    // Gives the player the chest and shows it. `done` gets false when the server refuses, or when
    // the points aren't enough; then nothing changes.
    void openCurrentChest(const std::function<void(bool success)>& done);
    void completeCurrentRewardPointsTask();

private:
    TaskRewardChestDataManager();
    void setCurrentPoints(int value);
    TaskRewardChestsModel getNextRandomTaskRewardChestsModel();

    TaskRewardChestsModel chest;
    int points = 0;
};
