#pragma once

#include "Classes/Core/CommonModels.h"

#include <string>

// What a task asks for. Where it serves as a reference, -1 stands for anything.
struct TaskTypeModel {
    enum EN_TASK_GOAL_TYPE {
        any = -1,
        win = 0,
        topFour = 1,
        champion = 2,
        winToNil = 3,
        smashes = 4,
        goodStrokes = 5,
        attend = 6,
        topSixteen = 7,
        openChest = 8,
        watchVideo = 9,
        share = 10
    };
    enum { useIt = 0, wearIt = 1 };          // UseType
    enum { skillCondition, equipCondition }; // ConditionType

    int UseType = -1, ConditionType = -1;
    std::string ConditionTypeTableName = "xxx_empty_table_name";
    int ConditionTypeTableId = 0;
    int UseCount = -1;
    int MyGameMode = -1;
    int GoalType = any;
    int ReachGoalCount = -1;

    int getCountForShowingProgress() const { return UseCount != -1 ? UseCount : ReachGoalCount; }
    // Whether the two are one kind of task. All placings in a tournament are one kind.
    bool isEqualToRefrenceModel(const TaskTypeModel& reference) const;
    static bool isTaskGoalTypeTopN(int goal);
};

// A task as designed.
struct TaskInfoModel {
    enum EN_TASK_REWARD_TYPE { coins, diamonds, tickets, anniversaryBalls };

    int ID = 0; // -1 in a player's slot that holds none
    int GroupId = 0, DescTextId = 0;
    TaskTypeModel MyTaskTypeModel;
    int Difficulty = 0; // 0 or 1
    int RewardType = coins, RewardCount = 0;
    int MyPoint = 0; // for the points chest
    int Duration = -1;
    int UIType = 0; // 1: its progress shows in green

    CommonModels::ImageNameWithScale getImageModelAccordingToRewardType() const;
};

// A slot for a task of the player's, and how far he is with it. Times are seconds since 1970; up to
// 100 they mean "not yet".
struct UserTaskInfoModel {
    enum EN_TASK_STATE { inProgress, completed };
    static constexpr int noTime = 100;

    int ID = 0; // also its place in the list
    TaskInfoModel MyTaskInfoModel;
    int CountProgress = 0;
    int StartTime = noTime, CompletedTime = noTime;
    int TaskState = completed; // also without a task
    int ManulRefreshCount = 0;
    int ShowTipsCount = 0;

    UserTaskInfoModel() { MyTaskInfoModel.ID = -1; }
    void resetModel(bool withTimes);
    // Never beyond the target
    void setCountProgress(int progress);
    int getTarget() const { return MyTaskInfoModel.MyTaskTypeModel.getCountForShowingProgress(); }
    // Full, and its reward still waits.
    bool isRewardReady() const;
};

// Which tasks players of these levels get.
struct TaskGroupLevelModel {
    int ID = 0, TaskGroup = 0, MinLevel = 0, MaxLevel = 0;
};

// A chest that opens for points from tasks.
struct TaskRewardChestsModel {
    int ID = -1, UnlockLevel = -1, ConsumePoints = -1, RewardChestId = -1;
};

// What a row or a tip shows of a task.
struct TaskProgressModel {
    int TaskProgressUIType = 0;
    std::string ImageName;  // "" for none
    std::string DescString; // with %i for the target and %s for the condition
    std::string ConditionString;
    int CurrentProgress = 0, TotalProgress = 0;

    float getPercent() const;
    bool isFull() const { return CurrentProgress >= TotalProgress; }
    std::string getProgressString() const;
};
