#pragma once

#include "Classes/Goals/TaskRecords.h"

// The week's task of watching three videos. It shows, and counts, while there is a video to watch.
class TaskVideoDataManager {
public:
    // Told when it made progress.
    static const char* const refreshEvent;

    static TaskVideoDataManager& getInstance();
    static void destroyInstance();

    UserTaskInfoModel& getVideoUserTaskInfoModel() { return task; }
    static bool isOpened_TaskVideo();
    bool isVideoTask_InProgress() const;
    int getCountOfVideoTask_FullProgressYetNotGetRewards() const;

    void refreshProgressOfVideoTask();
    void completeVideoTask();
    // On a Monday it begins anew.
    static void clearAllVideoTaskData_WhenNewDayBegins();

private:
    TaskVideoDataManager();
    void saveVideoUserTaskInfoModel() const;
    UserTaskInfoModel task;
};
