#include "Classes/Career/TournamentCareer.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Goals/TaskCenter.h"
#include "Classes/Goals/TaskNormalDataManager.h"
#include "Classes/Goals/TaskOnceDataManager.h"
#include "Classes/Goals/TaskReward.h"
#include "Classes/Goals/TaskRewardChestDataManager.h"
#include "Classes/Goals/TaskVideoDataManager.h"
#include "Classes/Scenes/Goals/MenuDailyTaskLayer.h"
#include "Classes/Scenes/Goals/TipsPlace.h"
#include "Classes/Scenes/NewDay.h"
#include "Classes/Start/HostCallbacks.h"
#include "engine/files/Preferences.h"
#include "engine/ui/Widgets.h"
#include "tests/Classes/Online.h"

#include <algorithm>

namespace {

using Goal = TaskTypeModel;

struct Tasks : Online {
    void SetUp() override
    {
        Online::SetUp();
        phone->answer("hasVideoWithPage", true);
        data().initUserInfo_network();
        reach(5);
        Global::In().initPlayerData();
    }
    void reach(int level)
    {
        data().getUserInfoPtr_forNetwork()->Level = level;
        TaskCommonUtils::resetWhenSwitchAccount();
    }
    static void setServerTime(double seconds)
    {
        NetTimerCenter::getInstance().startOrResumeTimerWithTimeFromNet(seconds);
    }
    static TaskNormalDataManager& tasks() { return *TaskNormalDataManager::getInstance(); }
    // The slot as if it had drawn this task.
    static UserTaskInfoModel& draw(const TaskInfoModel& task)
    {
        UserTaskInfoModel& slot = *tasks().getSlot(0);
        slot.resetModel(true);
        slot.TaskState = UserTaskInfoModel::inProgress;
        slot.MyTaskInfoModel = task;
        return slot;
    }
    static bool take(TaskKind kind, int index)
    {
        bool taken = false;
        takeTaskReward(kind, index, [&](bool success) { taken = success; });
        pass(0.1f);
        return taken;
    }
    static void touch(engine::Node* row, const char* button)
    {
        const engine::Vec2 place = middleOf(engine::findByName(row, button));
        for (const auto phase : {engine::TouchPhase::began, engine::TouchPhase::ended}) {
            engine::Director::get().input().touch(0, phase, place);
            pass(0.1f);
        }
    }
    // What the player has of each reward, which has to be the same on both ends.
    std::array<int, 3> purse()
    {
        const UserInfo here = data().getUserInfo();
        const engine::Json there = onServer("204");
        EXPECT_EQ(here.CoinsNum, there["CoinsNum"].asInt());
        EXPECT_EQ(here.DiamondsNum, there["DiamondsNum"].asInt());
        EXPECT_EQ(here.TicketsNum, there["TicketsNum"].asInt());
        return {here.CoinsNum, here.DiamondsNum, here.TicketsNum};
    }
};

// What the player does for a task, once.
void act(const Goal& task)
{
    const GameMode mode = task.MyGameMode == -1 ? GameMode::ranked : GameMode(task.MyGameMode);
    const auto finish = [mode](int won, int lost, int smashes, int good, int skills) {
        TaskCommonUtils::updateNormalDailyTaskProgress_summaryOfSingleGame(mode, won, lost, smashes,
                                                                           good, skills);
    };
    switch (task.GoalType) {
    case Goal::any:
        return finish(0, 2, 0, 0, 1);
    case Goal::win:
        return finish(2, 1, 0, 0, 0);
    case Goal::winToNil:
        return finish(2, 0, 0, 0, 0);
    case Goal::smashes:
        return finish(0, 2, 1, 0, 0);
    case Goal::goodStrokes:
        return finish(0, 2, 0, 1, 0);
    case Goal::attend:
        return TaskCommonUtils::
            updateNormalDailyTaskProgress_attendGame_calledAfterConsumedCurrency(mode);
    case Goal::topFour:
        return TaskCommonUtils::updateNormalDailyTaskProgress_summaryOfOneGameJourney(mode, 4);
    case Goal::champion:
        return TaskCommonUtils::updateNormalDailyTaskProgress_summaryOfOneGameJourney(mode, 1);
    case Goal::topSixteen:
        return TaskCommonUtils::updateNormalDailyTaskProgress_summaryOfOneGameJourney(mode, 16);
    case Goal::openChest:
        return TaskCommonUtils::updateNormalDailyTaskProgress_openChest();
    case Goal::watchVideo:
        return TaskCommonUtils::updateNormalDailyTaskProgress_watchVideoCompleted();
    case Goal::share:
        return TaskCommonUtils::updateNormalDailyTaskProgress_shareCompleted();
    default:
        ADD_FAILURE() << "nothing reports goal " << task.GoalType;
    }
}

TEST_F(Tasks, EachDailyTaskCanBeDoneAndPaysOnce)
{
    int seen = 0;
    for (int group = 1; group <= 3; ++group)
        for (const TaskInfoModel& task : TaskTables::getTaskInfoModelsArrayWithGroupId(group)) {
            SCOPED_TRACE(task.ID);
            const UserTaskInfoModel& slot = draw(task);
            for (int i = 0; i < slot.getTarget(); ++i) {
                EXPECT_EQ(slot.CountProgress, i);
                EXPECT_FALSE(take(TaskKind::normal, 0));
                act(task.MyTaskTypeModel);
            }
            std::array<int, 3> expected = purse();
            expected[std::size_t(task.RewardType)] += task.RewardCount;
            const int points = TaskRewardChestDataManager::getInstance().getCurrentRewardPoints();
            takeTaskReward(TaskKind::normal, 0, {});
            EXPECT_FALSE(take(TaskKind::normal, 0)) << "a second tap";
            EXPECT_EQ(purse(), expected);
            EXPECT_EQ(slot.TaskState, UserTaskInfoModel::completed);
            EXPECT_EQ(TaskRewardChestDataManager::getInstance().getCurrentRewardPoints(),
                      points + task.MyPoint);
            EXPECT_FALSE(take(TaskKind::normal, 0));
            ++seen;
        }
    EXPECT_GT(seen, 20);
}

TEST_F(Tasks, EachTaskToDoOnceAndTheVideosPayOnce)
{
    for (const char* country : {"cn", "us"}) {
        HttpDataManager::setHttpCallbackData({server->address(), country, player});
        TaskCommonUtils::resetOnceTask();
        auto& once = TaskOnceDataManager::getInstance();
        int done = 0;
        for (int i = 0; i < int(once.getAllUserTaskInfoModelsVector().size()); ++i) {
            const UserTaskInfoModel& row = *once.getTask(i);
            if (!TaskOnceDataManager::isUserTaskOnceModelShowing(row))
                continue;
            TaskCommonUtils::completeOnceDailyTask(row.MyTaskInfoModel.ID);
            std::array<int, 3> expected = purse();
            expected[1] += row.MyTaskInfoModel.RewardCount;
            EXPECT_TRUE(take(TaskKind::once, i));
            EXPECT_FALSE(take(TaskKind::once, i));
            EXPECT_EQ(purse(), expected);
            EXPECT_FALSE(TaskOnceDataManager::isUserTaskOnceModelShowing(row));
            ++done;
        }
        EXPECT_GT(done, 0) << country;
    }
    for (int i = 0; i < 4; ++i) {
        EXPECT_EQ(take(TaskKind::video, 0), i == 3);
        TaskCommonUtils::updateNormalDailyTaskProgress_watchVideoCompleted();
    }
    // The reward is his, though no further video is ready.
    EXPECT_FALSE(TaskVideoDataManager::getInstance().isVideoTask_InProgress());
}

TEST_F(Tasks, ATaskToDoOnceIsTakenOnEveryPhoneOfItsPlayer)
{
    const auto find = [] {
        for (int i = 0;; ++i)
            if (TaskOnceDataManager::isUserTaskOnceModelShowing(
                    *TaskOnceDataManager::getInstance().getTask(i)))
                return i;
    };
    tasks();
    const int index = find();
    const int ID = TaskOnceDataManager::getInstance().getTask(index)->MyTaskInfoModel.ID;
    const auto installAnew = [&] {
        data().execDML("UPDATE UserTaskInfo_OnceDomestic SET TaskId = " + std::to_string(ID) +
                       ", CountProgress = 1, TaskState = 0, CompletedTime = 0 WHERE ID = " +
                       std::to_string(index) + ";");
        UserDefaultNetDataCenter::preGetAllNetUserDefault({});
        pass(0.1f);
        TaskCommonUtils::resetWhenSwitchAccount();
        tasks();
    };
    TaskCommonUtils::completeOnceDailyTask(ID);
    EXPECT_TRUE(take(TaskKind::once, index));
    installAnew();
    EXPECT_FALSE(take(TaskKind::once, index));
    EXPECT_FALSE(TaskOnceDataManager::isUserTaskOnceModelShowing(
        *TaskOnceDataManager::getInstance().getTask(index)));
}

TEST_F(Tasks, WhatWasPaidWhenTheGameEndedIsNotedWhereItWasEarned)
{
    const auto earn = [] {
        UserTaskInfoModel& slot = *tasks().getSlot(0);
        tasks().refreshProgress_NormalTaskWithUserTaskInfoModelIndex(0, slot.getTarget());
    };
    // The server's word of the payment, and a game that didn't hear it
    const auto isReadyAfter = [](const std::string& receipt) {
        UserDefaultNetDataCenter::setDataForKey("TaskReceipt", engine::Value(receipt), {});
        pass(0.1f);
        TaskCommonUtils::resetWhenSwitchAccount();
        return tasks().getSlot(0)->isRewardReady();
    };
    earn();
    const std::string what =
        " reward 0 0 " + std::to_string(tasks().getSlot(0)->MyTaskInfoModel.ID);
    engine::preferences().setString("TaskReceiptUnderWay", "1234");
    EXPECT_TRUE(isReadyAfter("99" + what)) << "paid on another phone";
    EXPECT_FALSE(isReadyAfter("1234" + what));
}

TEST_F(Tasks, EachLongTermTaskPaysEachLevelOnce)
{
    Global::In().preHandelTask_network({});
    pass(0.1f);
    TaskCenter& centre = *Global::In().m_taskCenter;
    const auto collect = [&](int type) {
        bool collected = false;
        centre.collectPrise_network(type, [&](bool success) { collected = success; });
        pass(0.1f);
        return collected;
    };
    for (int type = 0; type < TaskCenter::typeCount; ++type) {
        SCOPED_TRACE(type);
        for (int level = 1; level <= 5; ++level) {
            EXPECT_EQ(centre.getCurLevel(type), level);
            EXPECT_FALSE(collect(type));
            centre.pushTaskUpdateAddQuene(type, centre.getCurTarget(type) - centre.getCurNum(type));
            centre.updateAllTaskInMap();
            pass(0.1f);
            std::array<int, 3> expected = purse();
            expected[centre.isPriseTickets(type) ? 2 : 0] += centre.getCurPrise(type);
            EXPECT_TRUE(collect(type));
            EXPECT_EQ(purse(), expected);
        }
        EXPECT_TRUE(centre.isAllFinished(type));
        EXPECT_FALSE(collect(type));
    }
    // The next login knows it.
    Global::In().preHandelTask_network({});
    pass(0.1f);
    for (int type = 0; type < TaskCenter::typeCount; ++type)
        EXPECT_TRUE(Global::In().m_taskCenter->isAllFinished(type)) << type;
}

TEST_F(Tasks, TheDailyOneBeginsAnewThoughTheFirstStartOfTheDayFails)
{
    constexpr int daily = 1;
    onServer("902", R"({"updateTaskInfoModels":[{"taskType":1,"num":4,"isAdd":1}]})");
    Global::In().m_isNewDay = true;
    server->addFault("901:1 code 100");
    for (int start = 0; start < 2; ++start) {
        Global::In().preHandelTask_network({});
        pass(0.1f);
    }
    EXPECT_EQ(onServer("901", R"({"isNewDay":0})")["taskInfoModels"][daily]["curNum"].asInt(), 0);
}

TEST_F(Tasks, ThePointsOpenAChestAndBeginAnew)
{
    auto& chests = TaskRewardChestDataManager::getInstance();
    const int cost = chests.getCurrentChest().ConsumePoints;
    bool opened = true;
    chests.addRewardPoints(cost - 1);
    chests.openCurrentChest([&](bool success) { opened = success; });
    EXPECT_FALSE(opened);
    chests.addRewardPoints(1);
    const std::array<int, 3> before = purse();
    chests.openCurrentChest([&](bool success) { opened = success; });
    chests.openCurrentChest({});
    pass(0.1f);
    EXPECT_TRUE(opened);
    EXPECT_EQ(chests.getCurrentRewardPoints(), 0);
    EXPECT_NE(purse(), before);

    // A new kind comes next, then never the same one twice.
    reach(20);
    auto& later = TaskRewardChestDataManager::getInstance();
    later.completeCurrentRewardPointsTask();
    EXPECT_EQ(later.getCurrentChest().ID, 2);
    for (int i = 0; i < 10; ++i) {
        const int last = later.getCurrentChest().ID;
        later.completeCurrentRewardPointsTask();
        EXPECT_NE(later.getCurrentChest().ID, last);
    }
    data().execDML("delete from TaskRewardChests where ID = " +
                   std::to_string(later.getCurrentChest().ID));
    TaskCommonUtils::resetWhenSwitchAccount();
    EXPECT_GE(TaskRewardChestDataManager::getInstance().getCurrentChest().RewardChestId, 0);
}

TEST_F(Tasks, ANewDayBringsNewTasksAndKeepsWhatWasEarned)
{
    const auto difficult = [] {
        return std::ranges::count_if(tasks().getAllUserTaskInfoModelsVector(), [](const auto& s) {
            return s.MyTaskInfoModel.Difficulty == 1;
        });
    };
    EXPECT_EQ(difficult(), 1);
    for (const UserTaskInfoModel& slot : tasks().getAllUserTaskInfoModelsVector()) {
        EXPECT_EQ(slot.TaskState, UserTaskInfoModel::inProgress);
        EXPECT_NE(slot.MyTaskInfoModel.MyTaskTypeModel.GoalType, Goal::winToNil) << "a beginner";
    }
    // One was taken, one waits to be collected.
    tasks().completeNormalTask(0);
    UserTaskInfoModel& earned = *tasks().getSlot(1);
    tasks().refreshProgress_NormalTaskWithUserTaskInfoModelIndex(1, earned.getTarget());
    EXPECT_FALSE(tasks().refreshAfterMidnight());

    const double midnight =
        double(midnightBefore(Global::getTimeNowSecondsSince1970_COMMON())) + 86400;
    setServerTime(midnight - 2);
    EXPECT_FALSE(tasks().refreshAfterMidnight());
    setServerTime(midnight + 2);
    EXPECT_TRUE(tasks().refreshAfterMidnight());
    EXPECT_EQ(tasks().getSlot(0)->TaskState, UserTaskInfoModel::inProgress);
    EXPECT_FALSE(tasks().refreshAfterMidnight());
    TaskCommonUtils::resetWhenSwitchAccount(); // as stored
    EXPECT_EQ(TaskCommonUtils::getCountOfAllTypeOfTask_FullProgressYetNotGetRewards(), 1);
    EXPECT_TRUE(take(TaskKind::normal, 1));

    // Without a design there is no task, and no endless search for one.
    data().execDML("delete from TaskInfo;");
    setServerTime(midnight + 86402);
    EXPECT_FALSE(tasks().refreshAfterMidnight());
}

// Saves outlive designs.
TEST_F(Tasks, ATaskThatIsNoMoreMakesRoomForAnother)
{
    tasks();
    data().execDML(
        "update UserTaskInfo set TaskId = 77; update UserTaskInfo_OnceOversea set TaskId "
        "= 77 where ID = 6;");
    TaskCommonUtils::resetWhenSwitchAccount();
    EXPECT_TRUE(tasks().refreshAfterMidnight());
    for (const UserTaskInfoModel& slot : tasks().getAllUserTaskInfoModelsVector())
        EXPECT_GE(slot.getTarget(), 1);
    HttpDataManager::setHttpCallbackData({server->address(), "us", player});
    TaskCommonUtils::resetOnceTask();
    EXPECT_FALSE(TaskOnceDataManager::isUserTaskOnceModelShowing(
        *TaskOnceDataManager::getInstance().getTask(6)));
}

TEST_F(Tasks, NobodyHasToWinTwoSetsWhereOneIsPlayed)
{
    // One hard task is left besides it.
    data().execDML("delete from TaskInfo where GroupId = 1 and Difficulty = 1 and ID < 107;");
    double midnight = double(midnightBefore(Global::getTimeNowSecondsSince1970_COMMON())) + 86402;
    const auto isAskedFor = [&](int rankPoints) {
        Global::In().m_player->rankPoints = rankPoints;
        bool asked = false;
        for (int day = 0; day < 4; ++day, midnight += 86400) {
            for (int slot = 0; slot < 3; ++slot)
                tasks().completeNormalTask(slot);
            setServerTime(midnight);
            EXPECT_TRUE(tasks().refreshAfterMidnight());
            asked |= std::ranges::any_of(
                tasks().getAllUserTaskInfoModelsVector(), [](const UserTaskInfoModel& slot) {
                    return slot.MyTaskInfoModel.MyTaskTypeModel.GoalType == Goal::winToNil;
                });
        }
        return asked;
    };
    EXPECT_FALSE(isAskedFor(0));
    EXPECT_FALSE(isAskedFor(60));
    EXPECT_TRUE(isAskedFor(300));
}

TEST_F(Tasks, AWonTournamentCounts)
{
    for (const TaskInfoModel& task : TaskTables::getTaskInfoModelsArrayWithGroupId(2)) {
        if (task.MyTaskTypeModel.MyGameMode != int(GameMode::tournament))
            continue;
        const UserTaskInfoModel& slot = draw(task);
        TournamentCareer::enter(0, {});
        pass(0.1f);
        TournamentCareer::Standing standing = TournamentCareer::getStanding();
        TournamentCareer::save(standing);
        pass(0.1f);
        standing.played = TournamentBracket::roundCount;
        standing.isIn = true;
        TournamentCareer::finish(standing, {});
        pass(0.1f);
        EXPECT_EQ(slot.CountProgress, 1) << task.ID;
        return;
    }
    ADD_FAILURE() << "no task asks for tournaments";
}

TEST_F(Tasks, AChangedTaskIsOfTheOtherDifficulty)
{
    for (int i = 0; i < 6; ++i) {
        const TaskInfoModel before = tasks().getSlot(2)->MyTaskInfoModel;
        tasks().refreshTaskMannually(2);
        const UserTaskInfoModel& now = *tasks().getSlot(2);
        EXPECT_NE(now.MyTaskInfoModel.Difficulty, before.Difficulty);
        EXPECT_EQ(now.ManulRefreshCount, i + 1);
        EXPECT_EQ(now.CountProgress, 0);
    }
}

TEST_F(Tasks, AVideoThatFulfilsATaskDoesNotChangeIt)
{
    UserTaskInfoModel& slot = draw(TaskTables::readTaskInfoModelWithId_locall(205));
    slot.setCountProgress(slot.getTarget() - 1);
    scene->addChild(MenuDailyTaskLayer::createAndInitFromCsb());
    pass(0.1f);
    touch(find("TaskNormalPanel"), "RefreshButton");
    pass(1);
    tap("ContainerButton");
    ASSERT_EQ(phone->calls("playVideoWithPage").size(), 1u);
    hostCallbacks::WatchedVedio();
    pass(0.1f);
    EXPECT_TRUE(slot.isRewardReady());
}

TEST_F(Tasks, AConditionHasToBeInUse)
{
    const int skill = data().getInUseID(EquipType::Skill),
              racket = data().getInUseID(EquipType::Racket);
    const struct {
        const char* name;
        int use, condition;
        const char* table;
        int id, expected;
    } cases[] = {
        {"a skill used", Goal::useIt, Goal::skillCondition, "SkillInfo", skill, 3},
        {"another skill", Goal::useIt, Goal::skillCondition, "SkillInfo", skill + 1, 0},
        {"a racket worn", Goal::wearIt, Goal::equipCondition, "RacketInfo", racket, 1},
        {"another racket", Goal::wearIt, Goal::equipCondition, "RacketInfo", racket + 1, 0}};
    for (const auto& each : cases) {
        Goal task;
        task.UseType = each.use;
        task.ConditionType = each.condition;
        task.ConditionTypeTableName = each.table;
        task.ConditionTypeTableId = each.id;
        EXPECT_EQ(TaskCommonUtils::getProgress(task, {1, Goal::win, 1, 3}), each.expected)
            << each.name;
    }
}

TEST_F(Tasks, TheScreenCollectsAndSeesMidnight)
{
    scene->addChild(MenuDailyTaskLayer::createAndInitFromCsb());
    pass(0.1f);
    engine::Node* row = find("TaskNormalPanel");
    ASSERT_TRUE(row);
    const UserTaskInfoModel& slot = *tasks().getSlot(0);
    const int before = slot.MyTaskInfoModel.ID;
    touch(row, "RightBtn");
    EXPECT_EQ(slot.MyTaskInfoModel.ID, before) << "not finished yet";
    tasks().refreshProgress_NormalTaskWithUserTaskInfoModelIndex(0, slot.getTarget());
    pass(5); // its notice has gone
    touch(row, "RightBtn");
    EXPECT_EQ(slot.TaskState, UserTaskInfoModel::completed);
    EXPECT_TRUE(engine::findByName(row, "NextTaskText")->isShown());

    UserDefaultNetDataCenter::setAllLocal({{"DailyTaskDay", getDayString()}});
    NewDay::watch();
    engine::setWallClock(double(midnightBefore(Global::getTimeNowSecondsSince1970_COMMON())) +
                         86400 - 1);
    setServerTime(engine::secondsSince1970());
    pass(4.5f);
    row = find("TaskNormalPanel");
    EXPECT_EQ(slot.TaskState, UserTaskInfoModel::inProgress);
    EXPECT_FALSE(engine::findByName(row, "NextTaskText")->isShown());
    EXPECT_TRUE(engine::findByName(row, "DescText")->isShown());

    row = find("TaskRewardChestPanel");
    touch(row, "SignInButton");
    EXPECT_TRUE(find("box"));
}

TEST_F(Tasks, TipsKeepClearOfButtonsAndRallies)
{
    engine::Button* button = engine::Button::create();
    button->setContentSize({300, 100});
    button->setPosition(568, 600);
    scene->addChild(button);
    const engine::Size size = {440, 92};
    const auto place = findPlaceForTip(scene, size);
    ASSERT_TRUE(place);
    EXPECT_TRUE(place->y <= 550 || std::abs(place->x - 568) >= 370) << place->x << " " << place->y;
    tasks().refreshProgress_NormalTaskWithUserTaskInfoModelIndex(0, 1);
    pass(0);
    EXPECT_NEAR(middleOf(find("task_tips_panel")).x, place->x, 1);
    engine::Node* hidden = engine::Node::create();
    hidden->setName("hitShort");
    hidden->setVisible(false);
    scene->addChild(hidden, -1);
    EXPECT_TRUE(findPlaceForTip(scene, size));
    button->setName("hitShort");
    EXPECT_FALSE(findPlaceForTip(scene, size));
}

} // namespace
