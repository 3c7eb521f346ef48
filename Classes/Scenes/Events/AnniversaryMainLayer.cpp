#include "Classes/Scenes/Events/AnniversaryMainLayer.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/DispatchMessageManager.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Events/AnniversaryDataManager.h"
#include "Classes/Events/AnniversaryUtils.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "engine/base/Clock.h"
#include "engine/scene/Director.h"
#include "engine/scenefile/SceneFile.h"
#include "engine/ui/Scrolling.h"

#include <cstdio>

using namespace engine;

namespace {

constexpr const char *mainFile = "AnniversaryMainLayer.csb",
                     *rowFile = "ANIMATIONS/T/AnniversaryTaskPanel.csb",
                     *summaryFile = "ANIMATIONS/T/AnniversarySummaryLayer.csb",
                     *tipsFile = "ANIMATIONS/T/AnniversaryTipsLayer.csb";
constexpr int collectText = 104, goText = 347, summaryText = 613;
constexpr int above = 999, pageCount = 2;
constexpr int completedEvent = 49, taskParameter = 66;
constexpr Color spent = {120, 134, 160};

void refreshMenu()
{
    DispatchMessageManager::dispatchMessage_UserDataChangedCallback();
}

std::string getDates()
{
    const auto row = GameDataBaseManager::getInstance().getQuery("SELECT * FROM AnniversaryTime;");
    const auto date = [](std::int64_t seconds) {
        const std::tm day = localCalendar(seconds);
        char text[32];
        std::snprintf(text, sizeof text, "%d.%d.%d", day.tm_year + 1900, day.tm_mon + 1,
                      day.tm_mday);
        return std::string(text);
    };
    return date(row.getInt64Field("StartTime")) + " ~ " + date(row.getInt64Field("EndTime"));
}

} // namespace

bool AnniversaryMainLayer::init(std::function<void()> closed)
{
    if (!Layer::init())
        return false;
    onClose = std::move(closed);
    SoundUtils::playSfx_popUp();
    backKey.push(Global::In().m_keyBackControl.get(), "AnniversaryMainLayer_close",
                 [this] { close(); });
    initRootNode(mainFile, true);
    playTimeline(getRootNode(), mainFile, "startAnim");
    onTap("CloseBtn", [this] { close(); });
    onTap("QuestionButton", [] {
        Director::get().getRunningScene()->addChild(AnniversaryTipsLayer::create(), above);
    });
    onTap("LuckyDrawButton", [this] { draw(); });
    nodeNamed<ListView>(getRootNode(), "TaskListView")->setScrollBar(false);
    refreshDraw();
    fillList();
    return true;
}

void AnniversaryMainLayer::fillList()
{
    auto* list = nodeNamed<ListView>(getRootNode(), "TaskListView");
    list->removeAllItems();
    const std::vector<int> tasks = AnniversaryDataManager::getInstance().getShowingTasks();
    nodeNamed(getRootNode(), "AllTaskCompletedPanel")->setVisible(tasks.empty());
    for (const int task : tasks)
        if (Node* row = createRow(task)) {
            Panel* place = Panel::create();
            place->setContentSize(row->getContentSize());
            place->addChild(row);
            list->pushBackCustomItem(place);
        }
    list->doLayout();
}

Node* AnniversaryMainLayer::createRow(int ID)
{
    Node* row = loadScene(rowFile);
    const UserTaskInfoModel* task = AnniversaryDataManager::getInstance().getTask(ID);
    if (!row || !task)
        return nullptr;
    const TaskProgressModel progress = TaskCommonUtils::getTaskProgressModel(*task);
    const bool ready = task->isRewardReady();
    playTimeline(row, rowFile, ready ? "CompleteState" : "NormalState", ready);
    nodeNamed<Text>(row, "BadmintonCountText")
        ->setString("x" + std::to_string(task->MyTaskInfoModel.RewardCount));
    nodeNamed<LoadingBar>(row, "PointsProgressBarTint")->setPercent(progress.getPercent());
    nodeNamed<Text>(row, "ProgressText")->setString(progress.getProgressString());
    TaskCommonUtils::adjustDescriptionUI(row, progress);
    setTextWithLanguage(nodeNamed<Text>(row, "GoToTaskBtnText"), goText);
    setTextWithLanguage(nodeNamed<Text>(row, "GetRewardsBtnText"), collectText);
    nodeNamed<Button>(row, "GoToTaskBtn")
        ->addClickListener([this, goal = task->MyTaskInfoModel.MyTaskTypeModel.GoalType](Ref*) {
            const Ptr<AnniversaryMainLayer> alive(this);
            const int wanted = goal;
            close();
            CommonUtils::gotoTaskWithGoalType(wanted);
        });
    nodeNamed<Button>(row, "GetRewardsBtn")->addClickListener([this, ID](Ref*) {
        const Ptr<AnniversaryMainLayer> alive(this);
        SoundUtils::playSfx_getRewardsButtonClicked();
        const UserTaskInfoModel* taken = AnniversaryDataManager::getInstance().getTask(ID);
        const TaskInfoModel reward = taken->MyTaskInfoModel;
        if (!AnniversaryDataManager::getInstance().takeReward(ID))
            return;
        FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
            completedEvent, {{taskParameter, std::to_string(reward.ID)}}, 0);
        CommonUtils::playGetBadmintonBallAnim(reward.RewardCount, {});
        refreshDraw();
        fillList();
    });
    return row;
}

void AnniversaryMainLayer::refreshDraw()
{
    const AnniversaryDataManager& data = AnniversaryDataManager::getInstance();
    nodeNamed<Text>(getRootNode(), "YouGotCountText")
        ->setString("x" + std::to_string(data.getCountOfBadmintonBallYouOwned()));
    const bool can = data.chooseLuckyDraw().has_value();
    nodeNamed<Button>(getRootNode(), "LuckyDrawButton")->setEnabled(can);
    nodeNamed<Sprite>(getRootNode(), "DescIocn")
        ->setPicture(can ? "badminton-ball-icon.png" : "badminton-ball-icon-grey.png");
    for (const char* words : {"ConsumeText", "ConsumeCountText"})
        nodeNamed(getRootNode(), words)->setColor(can ? Color() : spent);
}

void AnniversaryMainLayer::draw()
{
    if (std::exchange(drawing, true))
        return;
    SoundUtils::playSfx_getRewardsButtonClicked();
    AnniversaryUtils::luckyDraw(keepThenShow(
        this, [](bool) { refreshMenu(); },
        [](AnniversaryMainLayer& layer, bool) {
            layer.drawing = false;
            layer.refreshDraw();
            // A chest may be what a task asks for.
            layer.fillList();
        }));
}

void AnniversaryMainLayer::close()
{
    const Ptr<AnniversaryMainLayer> alive(this);
    SoundUtils::playSfx_commonButtonClicked();
    backKey.remove();
    removeFromParent();
    refreshMenu();
    answer(std::exchange(onClose, nullptr));
}

bool AnniversarySummaryLayer::init(std::function<void()> closed)
{
    if (!Layer::init())
        return false;
    onClose = std::move(closed);
    SoundUtils::playSfx_popUp();
    backKey.push(Global::In().m_keyBackControl.get(), "AnniversarySummaryLayer_close",
                 [this] { collect(); });
    initRootNode(summaryFile, true);
    playTimeline(getRootNode(), summaryFile, "startAnim");
    onTap("GetRewardsButton", [this] { collect(); });
    const AnniversaryDataManager& tasks = AnniversaryDataManager::getInstance();
    const int finished = tasks.getFinishedCountOfAnniversaryTasks();
    const int total = std::max(1, tasks.getTotalCountOfAnniversaryTasks());
    std::string words = getStringWithId(summaryText);
    if (const auto place = words.find("%s"); place != std::string::npos)
        words.replace(place, 2, std::to_string(100 * finished / total) + "%");
    localizeText(nodeNamed<Text>(getRootNode(), "ContentText"), words);
    nodeNamed<Text>(getRootNode(), "CoinsCountText")
        ->setString("+" + std::to_string(AnniversaryUtils::getSummaryCoins(finished, total)));
    return true;
}

void AnniversarySummaryLayer::collect()
{
    if (std::exchange(busy, true))
        return;
    SoundUtils::playSfx_getRewardsButtonClicked();
    AnniversaryUtils::takeSummary(keepThenShow(
        this, [](bool) { refreshMenu(); },
        [](AnniversarySummaryLayer& layer, bool success) {
            layer.busy = success;
            if (!success)
                return;
            layer.backKey.remove();
            layer.removeFromParent();
            answer(std::exchange(layer.onClose, nullptr));
        }));
}

bool AnniversaryTipsLayer::init()
{
    if (!Layer::init())
        return false;
    SoundUtils::playSfx_popUp();
    initRootNode(tipsFile, true);
    backKey.push(Global::In().m_keyBackControl.get(), "AnniversaryTipsLayer_close",
                 [this] { removeFromParent(); });
    onTap("CloseBtn", [this] { removeFromParent(); });
    // With two pages both lead to the other one.
    for (const char* button : {"preStepBtn", "nextStepBtn"})
        onTap(button, SoundUtils::playSfx_panelChange, [this] { show((page + 1) % pageCount); });
    nodeNamed<Text>(getRootNode(), "DetailText")->setString(getDates());
    show(0);
    return true;
}

void AnniversaryTipsLayer::show(int shown)
{
    page = shown;
    playTimeline(getRootNode(), tipsFile, "help0" + std::to_string(page));
}
