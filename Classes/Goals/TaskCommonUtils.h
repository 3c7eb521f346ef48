#pragma once

#include "Classes/Core/GameMode.h"

// Reports what the player did to the tasks.
// NOT_BUILT_YET: daily tasks; there is none to make progress.
class TaskCommonUtils {
public:
    static bool isUnlockedDailyTaskSystem() { return false; }

    static void completeOnceDailyTask(int /*task*/) {}
    static void resetOnceTask() {}
    static void updateNormalDailyTaskProgress_watchVideoCompleted() {}
    static void updateNormalDailyTaskProgress_shareCompleted() {}
    static void updateNormalDailyTaskProgress_openChest() {}
    static void updateNormalDailyTaskProgress_attendGame_calledAfterConsumedCurrency(GameMode) {}
    // Sets won and lost, then the player's smashes, perfect strokes and uses of his skill.
    static void updateNormalDailyTaskProgress_summaryOfSingleGame(GameMode, int, int, int, int, int)
    {
    }
    // The placing in a tournament.
    static void updateNormalDailyTaskProgress_summaryOfOneGameJourney(GameMode, int) {}
};
