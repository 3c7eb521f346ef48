#include "Classes/Developer/DebugLayer_DailyTask.h"

#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/Goals/TaskNormalDataManager.h"

#include <limits>
#include <span>

using namespace engine;

namespace {

using Utils = TaskCommonUtils;

constexpr int noLimit = std::numeric_limits<int>::min();

// A part of the goal. Its buttons choose a value; without a range they count.
struct Part {
    const char* panel;
    const char* label;
    int TaskTypeModel::*number; // null for the table's name
    int first = 0, last = 0;
};

constexpr Part parts[] = {
    {"Panel_UseType", "Use type", &TaskTypeModel::UseType, -1, 1},
    {"Panel_ConditionType", "Condition type", &TaskTypeModel::ConditionType, -1, 1},
    {"Panel_ConditionTypeTableName", "Condition table", nullptr},
    {"Panel_ConditionTypeTableId", "Condition ID", &TaskTypeModel::ConditionTypeTableId, -1, 5},
    {"Panel_UseCount", "Use count", &TaskTypeModel::UseCount},
    {"Panel_GameMode", "Game mode", &TaskTypeModel::MyGameMode, -1, 4},
    {"Panel_GoalType", "Goal type", &TaskTypeModel::GoalType, -1, 6},
    {"Panel_ReachGoalCount", "Goal count", &TaskTypeModel::ReachGoalCount},
};
const char* const anyTable = "-1";

// What a finished match or tournament is reported with.
struct Measure {
    const char* panel;
    const char* label;
    int first, last; // as above, but a count has its least value first
};

constexpr Measure journey[] = {
    {"Panel_GameJourneyMode", "Tournament mode", 3, 4},
    {"Panel_GameJourneyRank", "Place", 1, 1},
};
constexpr Measure singleGame[] = {
    {"Panel_singleGameMode", "Match mode", 0, 4},     {"Panel_SelfScore", "Own sets", 0, 0},
    {"Panel_OpponentScore", "Opponent's sets", 0, 0}, {"Panel_SmashHit", "Smashes", 0, 0},
    {"Panel_PerfectHit", "Perfect strokes", 0, 0},    {"Panel_SkillUseCount", "Skill uses", 0, 0},
};

// In the order of the tasks that are done once.
struct Page {
    const char* button;
    const char* caption;
    bool isShare = false;
};
constexpr Page pages[] = {
    {"Button_followOnFacebook", "Facebook"},       {"Button_followOnTwitter", "Twitter"},
    {"Button_followOnYouTube", "YouTube"},         {"Button_shareToFriends", "Friends", true},
    {"Button_shareWithSocialMedia", "Feed", true}, {"Button_followOnWeibo", "Weibo"},
};

std::string buttonOf(int value)
{
    return value == -1 ? "Button" : "Button_" + std::to_string(value);
}

void addChoices(DeveloperRow& row, int first, int last, const std::function<void(int)>& chosen)
{
    for (int value = first; value <= last; ++value)
        row.addButton(buttonOf(value), std::to_string(value), [chosen, value] { chosen(value); });
}

// What a task with this goal asks for: "Win to nil 3 times in ranked matches, wearing a cap"
std::string describe(const TaskTypeModel& goal)
{
    constexpr const char* goals[] = {
        "Win",          "Reach the last 4", "Win the final",  "Win to nil",
        "Smash",        "Hit well",         "Take part",      "Reach the last 16",
        "Open a chest", "Watch a video",    "Share or follow"};
    constexpr const char* modes[] = {"in training", "in ranked matches", "against another phone",
                                     "in tournaments", "in world cups"};
    const auto nameOf = [](std::span<const char* const> names, int number, const char* any) {
        const bool known = number >= 0 && std::size_t(number) < names.size();
        return std::string(known ? names[std::size_t(number)] : number == -1 ? any : "(unknown)");
    };
    UserTaskInfoModel task;
    task.MyTaskInfoModel.MyTaskTypeModel = goal;
    const std::string item =
        goal.ConditionType == -1 ? "anything" : Utils::getTaskProgressModel(task).ConditionString;
    const bool uses = goal.UseType == TaskTypeModel::useIt;
    return (uses ? "Use " + item : nameOf(goals, goal.GoalType, "Do anything")) + " " +
           (task.getTarget() == -1 ? "" : std::to_string(task.getTarget()) + " times ") +
           nameOf(modes, goal.MyGameMode, "anywhere") +
           (goal.UseType == TaskTypeModel::wearIt ? ", wearing " + item : "");
}

void addMeasure(Node* list, const Measure& measure)
{
    DeveloperRow row(list, measure.panel, measure.label);
    const bool counts = measure.first == measure.last;
    TextField* field = row.addField(counts ? "TextField_Count" : "TextField");
    field->setString(std::to_string(measure.first));
    if (counts)
        row.addCounter(field, measure.first);
    else
        addChoices(row, measure.first, measure.last,
                   [field](int value) { field->setString(std::to_string(value)); });
}

} // namespace

bool DebugLayer_DailyTask::init()
{
    if (!open("DebugLayer_DailyTask.csb"))
        return false;
    initDetails();
    initCallInterface();
    onTap("Button_Details", [this] { showPanel(true); });
    onTap("Button_CallInterface", [this] { showPanel(false); });
    showPanel(true);
    scheduleUpdate();
    nodeNamed(getRootNode(), "Panel_tips")->setVisible(!Utils::isUnlockedDailyTaskSystem());
    return true;
}

void DebugLayer_DailyTask::showPanel(bool details)
{
    nodeNamed(getRootNode(), "Panel_NormalTaskDetails")->setVisible(details);
    nodeNamed(getRootNode(), "Text_TaskDesc")->setVisible(details);
    nodeNamed(getRootNode(), "Panel_NormalTaskInterface")->setVisible(!details);
}

// The goal of something that a player did

void DebugLayer_DailyTask::initDetails()
{
    Node* list = nodeNamed(getRootNode(), "Panel_NormalTaskDetails");
    for (const Part& part : parts) {
        DeveloperRow row(list, part.panel, part.label);
        TextField* field = row.addField("TextField");
        if (!part.number) {
            row.addButton("Button", anyTable, [field] { field->setString(anyTable); });
            row.addButton("Button_SkillInfo", "SkillInfo",
                          [field] { field->setString("SkillInfo"); });
        } else if (part.first == part.last) {
            row.addCounter(field, noLimit);
        } else {
            addChoices(row, part.first, part.last,
                       [field](int value) { field->setString(std::to_string(value)); });
        }
    }
    TaskTypeModel anything;
    anything.ConditionTypeTableName = anyTable;
    setGoal(anything);

    DeveloperRow row(list, "Panel_TaskTemplate", "Like today's task");
    addChoices(row, 0, 2, [this](int index) {
        TaskNormalDataManager* tasks = TaskNormalDataManager::getInstance();
        if (const auto* slot = tasks ? tasks->getSlot(index) : nullptr)
            setGoal(slot->MyTaskInfoModel.MyTaskTypeModel);
    });
    row.addButton("Button_brutalUpdate", "New tasks for the done", [] {
        if (TaskNormalDataManager* tasks = TaskNormalDataManager::getInstance())
            tasks->insideUse_refreshCompletedTaskNormal();
    });
    row.addButton("CompleteTaskButton", "Report", [this] { completeTask(); });
}

TaskTypeModel DebugLayer_DailyTask::getGoal() const
{
    TaskTypeModel goal;
    for (const Part& part : parts)
        if (part.number)
            goal.*part.number = getNumber(part.panel);
        else
            goal.ConditionTypeTableName = getField(part.panel)->getString();
    return goal;
}

void DebugLayer_DailyTask::setGoal(const TaskTypeModel& goal)
{
    for (const Part& part : parts)
        getField(part.panel)
            ->setString(part.number ? std::to_string(goal.*part.number)
                                    : goal.ConditionTypeTableName);
}

// Whatever changed it, a finger or the keyboard
void DebugLayer_DailyTask::update(float)
{
    nodeNamed<Text>(getRootNode(), "Text_TaskDesc")->setString(describe(getGoal()));
}

// The first of today's tasks that it fits moves on by the goal's own count.
void DebugLayer_DailyTask::completeTask()
{
    TaskNormalDataManager* tasks = TaskNormalDataManager::getInstance();
    const TaskTypeModel goal = getGoal();
    const int count = goal.getCountForShowingProgress();
    if (!tasks || count <= 0)
        return;
    for (int i = 0; const UserTaskInfoModel* slot = tasks->getSlot(i); ++i) {
        if (slot->TaskState != UserTaskInfoModel::inProgress ||
            !goal.isEqualToRefrenceModel(slot->MyTaskInfoModel.MyTaskTypeModel))
            continue;
        tasks->refreshProgress_NormalTaskWithUserTaskInfoModelIndex(i, count);
        return;
    }
}

// What the game itself reports

void DebugLayer_DailyTask::initCallInterface()
{
    Node* list = nodeNamed(getRootNode(), "Panel_NormalTaskInterface");
    DeveloperRow attend(list, "Panel_AttendGame", "Paid for mode");
    addChoices(attend, 0, 4, [](int mode) {
        Utils::updateNormalDailyTaskProgress_attendGame_calledAfterConsumedCurrency(GameMode(mode));
    });
    for (const Measure& measure : journey)
        addMeasure(list, measure);
    for (const Measure& measure : singleGame)
        addMeasure(list, measure);

    DeveloperRow ends(list, "Panel_Ends", "Report");
    ends.addButton("Button_finishGameJourney", "Tournament", [this] {
        Utils::updateNormalDailyTaskProgress_summaryOfOneGameJourney(
            GameMode(getNumber("Panel_GameJourneyMode")), getNumber("Panel_GameJourneyRank"));
    });
    ends.addButton("Button_summarySingleGame", "Match", [this] {
        Utils::updateNormalDailyTaskProgress_summaryOfSingleGame(
            GameMode(getNumber("Panel_singleGameMode")), getNumber("Panel_SelfScore"),
            getNumber("Panel_OpponentScore"), getNumber("Panel_SmashHit"),
            getNumber("Panel_PerfectHit"), getNumber("Panel_SkillUseCount"));
    });

    DeveloperRow follows(list, "Panel_Pages", "Followed, shared");
    for (int task = 0; const Page& page : pages) {
        follows.addButton(page.button, page.caption, [task, isShare = page.isShare] {
            Utils::completeOnceDailyTask(task);
            if (isShare)
                Utils::updateNormalDailyTaskProgress_shareCompleted();
        });
        ++task;
    }
}
