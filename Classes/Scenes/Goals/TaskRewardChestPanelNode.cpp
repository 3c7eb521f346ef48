#include "Classes/Scenes/Goals/TaskRewardChestPanelNode.h"

#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Economy/ChestInfoModel.h"
#include "Classes/Goals/TaskRewardChestDataManager.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace engine;

namespace {

const char* const sceneFile = "ANIMATIONS/T/TaskRewardChestPanel.csb";
constexpr int restingFrame = 29;

} // namespace

bool TaskRewardChestPanelNode::init()
{
    if (!Node::init())
        return false;
    setName("TaskRewardChestPanel");
    initRootNode(sceneFile);
    timeline = playTimeline(m_rootNode, sceneFile, "StartAnim");
    auto* open = nodeNamed<Button>(m_rootNode, "RightBtn");
    enableButtonScaleAct(open, 0.1f);
    open->addClickListener([this](Ref*) { getRewardBtnClicked(); });
    refreshUI();
    return true;
}

void TaskRewardChestPanelNode::refreshWhenGetPoints()
{
    timeline->play("Badges_Win", false);
    refreshUI();
}

void TaskRewardChestPanelNode::refreshUI()
{
    const auto& chests = TaskRewardChestDataManager::getInstance();
    const TaskRewardChestsModel& current = chests.getCurrentChest();
    const bool ready = chests.isTaskRewardChestFullProgressYetNotGetRewards();
    TaskProgressModel progress;
    progress.CurrentProgress = chests.getCurrentRewardPoints();
    progress.TotalProgress = std::max(0, current.ConsumePoints);
    nodeNamed<LoadingBar>(m_rootNode, "PointsProgressBar")->setPercent(progress.getPercent());
    nodeNamed<Text>(m_rootNode, "ProgressText")->setString(progress.getProgressString());
    nodeNamed<Button>(m_rootNode, "RightBtn")->setEnabled(ready);
    nodeNamed(m_rootNode, "RightBtnText")->setOpacity(ready ? 255 : 150);

    if (current.RewardChestId != shownChest) {
        if (chest)
            chest->removeFromParent();
        shownChest = current.RewardChestId;
        chest = LoadEffect::create(ChestInfoModel::read(shownChest).getChestStyleCsbFilePath());
        if (chest) {
            nodeNamed(chest, "Shadow")->setVisible(false);
            nodeNamed(m_rootNode, "ChestSprite")->addChild(chest);
        }
    }
    if (!chest)
        return;
    if (ready)
        chest->playLoop("Ready_Loop");
    else
        chest->stopAt(restingFrame);
}

void TaskRewardChestPanelNode::getRewardBtnClicked()
{
    SoundUtils::playSfx_getRewardsButtonClicked();
    TaskRewardChestDataManager::getInstance().openCurrentChest(
        whileAlive(this, [](TaskRewardChestPanelNode& panel, bool) { panel.refreshUI(); }));
}
