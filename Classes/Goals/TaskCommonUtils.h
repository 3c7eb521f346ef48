#pragma once

// Reports what the player did to the tasks.
// NOT_BUILT_YET: daily tasks; there is none to make progress.
class TaskCommonUtils {
public:
    static void updateNormalDailyTaskProgress_watchVideoCompleted() {}
};
