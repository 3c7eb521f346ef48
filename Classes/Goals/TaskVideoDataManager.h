#pragma once

// The task of watching videos.
// NOT_BUILT_YET: that task; nothing is counted.
class TaskVideoDataManager {
public:
    static void clearAllVideoTaskData_WhenNewDayBegins() {}
};
