// What is shown of a task.

#include "Classes/Character/Equip.h"
#include "Classes/Character/Skill.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Goals/TaskCommonUtils.h"

TaskProgressModel TaskCommonUtils::getTaskProgressModel(const UserTaskInfoModel& task)
{
    const TaskInfoModel& info = task.MyTaskInfoModel;
    const TaskTypeModel& goal = info.MyTaskTypeModel;
    TaskProgressModel progress;
    if (goal.ConditionType == TaskTypeModel::skillCondition) {
        Skill skill;
        skill.init(goal.ConditionTypeTableId);
        progress.ImageName = skill.getPictureName();
        progress.ConditionString = skill.getMutiLanguageName();
    } else if (goal.ConditionType == TaskTypeModel::equipCondition) {
        Equip item;
        item.init(goal.ConditionTypeTableName, goal.ConditionTypeTableId);
        progress.ImageName = item.getPictureName();
        progress.ConditionString = item.getMutiLanguageName();
    }
    progress.TaskProgressUIType = info.UIType;
    progress.DescString = getStringWithId(info.DescTextId);
    progress.CurrentProgress = task.CountProgress;
    progress.TotalProgress = task.getTarget();
    return progress;
}
