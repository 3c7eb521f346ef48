#include "Classes/Scenes/Goals/TaskNormalPanelNode.h"

#include "Classes/Core/DispatchMessageManager.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/Goals/TaskNormalDataManager.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/Common/PopUpConfirmLayer.h"
#include "Classes/Scenes/Common/RewardedVideo.h"
#include "Classes/Scenes/MainMenu/FlyToCounter.h"
#include "Classes/Scenes/NewDay.h"
#include "Classes/Scenes/Shop/IapNewSystemUtil.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

#include <cstdio>

using namespace engine;

namespace {

const char* const sceneFile = "ANIMATIONS/T/TaskNormalPanel.csb";
const char* const names[] = {"TaskNormalPanel", "TaskOncePanel", "TaskVideoPanel"};
const RewardedVideo refreshVideo = {"task_refresh", "daily_task_refresh", ""};
constexpr int goText = 347, collectText = 104, hoursText = 427, changeText = 590;
constexpr int refreshPrice = 1, popUpAbove = 99;

// Where each reward's counter finds it, by its kind.
const char* const flyingPictures[] = {"Icon-Golds.png", "diamondCOIN.png", "Ticket Icon.png", ""};

// Never less than what is left, with one decimal.
std::string hoursUntilMidnight()
{
    const std::int64_t now = Global::getTimeNowSecondsSince1970_COMMON();
    constexpr int day = 86400, tenthOfHour = 360;
    const int minutes = int((now - midnightBefore(now)) / 60);
    const int tenths = (day - 60 * minutes + tenthOfHour - 1) / tenthOfHour;
    char text[16];
    std::snprintf(text, sizeof text, "%.1f", tenths / 10.0);
    return text + getStringWithId(hoursText);
}

} // namespace

bool TaskNormalPanelNode::init(TaskKind wanted, int place, Taken taken)
{
    if (!Node::init())
        return false;
    kind = wanted;
    index = place;
    onTaken = std::move(taken);
    setName(names[int(kind)]);
    initRootNode(sceneFile);
    timeline = playTimeline(m_rootNode, sceneFile, "StartAnim");
    auto* action = nodeNamed<Button>(m_rootNode, "RightBtn");
    enableButtonScaleAct(action, 0.1f);
    action->addClickListener([this](Ref*) {
        const Ptr<TaskNormalPanelNode> alive(this);
        tapped();
    });
    auto* refresh = nodeNamed<Button>(m_rootNode, "RefreshButton");
    enableButtonScaleAct(refresh, 0.1f);
    refresh->addClickListener([this](Ref*) {
        const Ptr<TaskNormalPanelNode> alive(this);
        refreshBtnClicked();
    });
    refreshUI();
    return true;
}

void TaskNormalPanelNode::refreshUI()
{
    const UserTaskInfoModel* task = findTask(kind, index);
    if (!task || task->TaskState == UserTaskInfoModel::completed)
        changeToNextTaskState();
    else
        showTask(*task);
}

void TaskNormalPanelNode::showTask(const UserTaskInfoModel& task)
{
    const TaskInfoModel& info = task.MyTaskInfoModel;
    const TaskProgressModel progress = TaskCommonUtils::getTaskProgressModel(task);
    const bool ready = task.isRewardReady(), isDaily = kind == TaskKind::normal;
    timeline->play(ready ? "CompleteState" : "StartAnim", ready);
    nodeNamed<Text>(m_rootNode, "BadgePointText")->setString("+" + std::to_string(info.MyPoint));
    nodeNamed<LoadingBar>(m_rootNode, "PointsProgressBar")->setPercent(progress.getPercent());
    nodeNamed<Text>(m_rootNode, "ProgressText")->setString(progress.getProgressString());
    const CommonModels::ImageNameWithScale picture = info.getImageModelAccordingToRewardType();
    auto* icon = nodeNamed<Sprite>(m_rootNode, "RewardIcon");
    icon->setPicture(picture.name);
    icon->setScale(picture.scale);
    nodeNamed<Text>(m_rootNode, "RewardCountText")
        ->setString("+" + std::to_string(info.RewardCount));
    TaskCommonUtils::adjustDescriptionUI(m_rootNode, progress);

    auto* action = nodeNamed<Button>(m_rootNode, "RightBtn");
    const bool leads = !isDaily && !ready;
    action->loadTextureNormal(leads ? "Kit/Button-Blue-S.png" : "Kit/Button-Green-S.png");
    action->loadTexturePressed(leads ? "Kit/Button-Blue-S-Down.png"
                                     : "Kit/Button-Green-S-Down.png");
    action->setEnabled(ready || leads);
    setTextWithLanguage(nodeNamed<Text>(m_rootNode, "RightBtnText"), leads ? goText : collectText);
    nodeNamed(m_rootNode, "RightBtnText")->setOpacity(ready || leads ? 255 : 150);
    nodeNamed(m_rootNode, "RefreshButton")->setVisible(isDaily && !ready);
}

void TaskNormalPanelNode::changeToNextTaskState()
{
    timeline->play("NextTaskState", false);
    nodeNamed<Text>(m_rootNode, "NextTaskTimeText")->setString(hoursUntilMidnight());
}

void TaskNormalPanelNode::tapped()
{
    const UserTaskInfoModel* task = findTask(kind, index);
    if (task && task->isRewardReady()) {
        takeReward();
        return;
    }
    SoundUtils::playSfx_commonButtonClicked();
    if (kind == TaskKind::once)
        DispatchMessageManager::dispatchMessage_MainLayer(DispatchMessageManager::openCommunity);
    else if (kind == TaskKind::video)
        DispatchMessageManager::dispatchMessage_MainLayer(DispatchMessageManager::openShop);
}

void TaskNormalPanelNode::takeReward()
{
    SoundUtils::playSfx_getRewardsButtonClicked();
    const int reward = findTask(kind, index)->MyTaskInfoModel.RewardType;
    takeTaskReward(kind, index, whileAlive(this, [reward](TaskNormalPanelNode& row, bool success) {
                       if (!success)
                           return;
                       Node* icon = nodeNamed(row.m_rootNode, "RewardIcon");
                       if (!flyToCounter(flyingPictures[reward], icon->convertToWorldSpace({0, 0})))
                           DispatchMessageManager::dispatchMessage_UserDataChangedCallback();
                       row.refreshUI();
                       if (const Taken taken = row.onTaken)
                           taken(&row);
                   }));
}

// The day's first change costs a video, if there is one; others a diamond.
void TaskNormalPanelNode::refreshBtnClicked()
{
    SoundUtils::playSfx_commonButtonClicked();
    const UserTaskInfoModel* task = findTask(kind, index);
    if (!task)
        return;
    const auto show = whileAlive(this, [](TaskNormalPanelNode& row) { row.refreshUI(); });
    PopUpConfirmInfo choice;
    if (task->ManulRefreshCount < 1 && refreshVideo.offer()) {
        choice.icon = {"Kit/Sign-Video.png", 0.8f};
        choice.action = [index = index, show](Ref*) {
            refreshVideo.play({}, [index, show] {
                // This very video may have fulfilled it.
                if (const auto* task = findTask(TaskKind::normal, index);
                    task && !task->isRewardReady())
                    changeTask(index);
                show();
            });
        };
    } else {
        choice.caption = std::to_string(refreshPrice);
        choice.icon = {"diamondCOIN.png", 0.7f};
        choice.action = [index = index, show](Ref*) {
            if (NewDay::comesFirst())
                return;
            const GameDataBaseManager& data = GameDataBaseManager::getInstance();
            if (data.getUserInfo().DiamondsNum < refreshPrice) {
                IapNewSystemUtil::popUpTipsWhenNotEnoughDiamonds_withCountOfDiamondsToConsume(
                    refreshPrice, Director::get().getRunningScene());
                return;
            }
            changeTaskForDiamonds(index, refreshPrice, [show](bool success) {
                if (!success)
                    return;
                DispatchMessageManager::dispatchMessage_UserDataChangedCallback();
                show();
            });
        };
    }
    auto* question = PopUpConfirmLayer::create(changeText, -1, {choice});
    NewDay::whenBegun(question, [question] { question->removeFromParent(); });
    if (Scene* scene = Director::get().getRunningScene())
        scene->addChild(question, popUpAbove);
}
