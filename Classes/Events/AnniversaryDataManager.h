#pragma once

#include "Classes/Goals/TaskCommonUtils.h"

#include <optional>
#include <vector>

// A prize of the anniversary's draw.
struct LuckyDrawModel {
    enum EN_LUCKY_DRAW_REWARD_TYPE { coins, tickets, diamonds, chest };
    int userRow = -1;  // of the player's table
    int usedCount = 0; // how often he has drawn it
    int RewardType = coins, RewardNum = 0, ChestID = -1;
};

// The anniversary on this phone: its tasks, the balls that they bring, and what was drawn for them.
// Steps of one kind of task follow each other; only the first that isn't done shows and counts.
class AnniversaryDataManager {
public:
    static constexpr int ballsForOneDraw = 2;

    static AnniversaryDataManager& getInstance();
    static void destroyInstance();

    // Tasks, by ID. Those that show have the nearest to their end first.
    std::vector<int> getShowingTasks() const;
    const UserTaskInfoModel* getTask(int ID) const;
    void report(const TaskCommonUtils::Report& report);
    // The balls are the player's; false when the task isn't full.
    bool takeReward(int ID);
    int getCountOfNormalTask_FullProgressYetNotGetRewards() const;
    int getTotalCountOfAnniversaryTasks() const { return int(tasks.size()); }
    int getFinishedCountOfAnniversaryTasks() const;

    int getCountOfBadmintonBallYouOwned() const;
    void addBadmintonBallCount(int change);
    bool isCanLuckyDraw() const { return getCountOfBadmintonBallYouOwned() >= ballsForOneDraw; }

    // A prize of the first group that has one left. Nothing without the balls, or without prizes.
    std::optional<LuckyDrawModel> chooseLuckyDraw() const;
    int getUsedCount(int row) const;
    // It is paid: its balls go.
    void noteLuckyDraw(int row);

private:
    AnniversaryDataManager();
    std::vector<UserTaskInfoModel> tasks; // their IDs are their places
};
