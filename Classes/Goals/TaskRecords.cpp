/*
 * Answers what the task records can tell from their own fields: whether two tasks are of one kind,
 * which icon a reward shows, how far a task is and whether its reward waits. Nothing is stored
 * here, and progress is capped only where setCountProgress sets it.
 */
#include "Classes/Goals/TaskRecords.h"

#include <algorithm>

bool TaskTypeModel::isTaskGoalTypeTopN(int goal)
{
    return goal == topFour || goal == champion || goal == topSixteen;
}

// Only the reference's -1 is a wildcard, so swapping the two can change the answer. A reference
// with topFour fits a champion task, but not one with win.
bool TaskTypeModel::isEqualToRefrenceModel(const TaskTypeModel& reference) const
{
    const auto fits = [](int wanted, int value) { return wanted == -1 || wanted == value; };
    return fits(reference.UseType, UseType) && fits(reference.ConditionType, ConditionType) &&
           (reference.ConditionTypeTableName == "-1" ||
            reference.ConditionTypeTableName == ConditionTypeTableName) &&
           fits(reference.ConditionTypeTableId, ConditionTypeTableId) &&
           fits(reference.MyGameMode, MyGameMode) &&
           (fits(reference.GoalType, GoalType) ||
            (isTaskGoalTypeTopN(reference.GoalType) && isTaskGoalTypeTopN(GoalType)));
}

CommonModels::ImageNameWithScale TaskInfoModel::getImageModelAccordingToRewardType() const
{
    switch (RewardType) {
    case diamonds:
        return {"diamondCOIN.png", 0.7f};
    case tickets:
        return {"smallICON_ticket.png", 0.86f};
    case anniversaryBalls:
        return {"badminton-ball-icon.png", 1};
    default:
        return {"Icon-Coin.png", 0.43f};
    }
}

void UserTaskInfoModel::resetModel(bool withTimes)
{
    UserTaskInfoModel fresh;
    fresh.ID = ID;
    // False keeps both times; the ID stays either way, being the slot's place.
    if (!withTimes) {
        fresh.StartTime = StartTime;
        fresh.CompletedTime = CompletedTime;
    }
    *this = fresh;
}

void UserTaskInfoModel::setCountProgress(int progress)
{
    const int target = getTarget();
    // Without a target, which reads as -1, the cap would push progress below 0. With a target of
    // 3, 5 becomes 3.
    CountProgress = target >= 1 ? std::min(progress, target) : progress;
}

bool UserTaskInfoModel::isRewardReady() const
{
    // A target of -1 would pass the second test at once; the first keeps such a task out at
    // progress 0.
    return CountProgress >= 1 && CountProgress >= getTarget() && TaskState == inProgress &&
           CompletedTime <= noTime;
}

float TaskProgressModel::getPercent() const
{
    return TotalProgress < 1 ? 0 : 100 * float(CurrentProgress) / float(TotalProgress);
}

std::string TaskProgressModel::getProgressString() const
{
    return std::to_string(CurrentProgress) + "/" + std::to_string(TotalProgress);
}
