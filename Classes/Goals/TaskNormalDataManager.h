#pragma once

// The tasks of the day.
// NOT_BUILT_YET: daily tasks; there is none.
class TaskNormalDataManager {
public:
    static TaskNormalDataManager& getInstance()
    {
        static TaskNormalDataManager instance;
        return instance;
    }
};
