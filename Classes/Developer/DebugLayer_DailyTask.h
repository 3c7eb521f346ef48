#pragma once

#include "Classes/Developer/DeveloperRow.h"
#include "Classes/Goals/TaskRecords.h"

// Reports to the daily tasks whatever a player could have done.
class DebugLayer_DailyTask : public DeveloperWindow {
public:
    static DebugLayer_DailyTask* create() { return engine::make<DebugLayer_DailyTask>(); }
    bool init() override;
    void update(float seconds) override;

private:
    void initDetails();
    void initCallInterface();
    void showPanel(bool details);
    TaskTypeModel getGoal() const;
    void setGoal(const TaskTypeModel& goal);
    void completeTask();
};
