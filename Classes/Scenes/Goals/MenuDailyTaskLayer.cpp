#include "Classes/Scenes/Goals/MenuDailyTaskLayer.h"

#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/Goals/TaskNormalDataManager.h"
#include "Classes/Goals/TaskOnceDataManager.h"
#include "Classes/Goals/TaskVideoDataManager.h"
#include "Classes/Scenes/Goals/MenuTask.h"
#include "Classes/Scenes/Goals/OstrelTaskUtils.h"
#include "Classes/Scenes/Goals/TaskNormalPanelNode.h"
#include "Classes/Scenes/Goals/TaskRewardChestPanelNode.h"
#include "Classes/Scenes/NewDay.h"
#include "Classes/Scenes/SettingLayer.h"
#include "Classes/Scenes/Shop/TaskFreeVideoChestNode.h"
#include "Classes/Scenes/SignIn/SignIn.h"
#include "engine/base/Events.h"
#include "engine/scene/Director.h"
#include "engine/ui/Scrolling.h"

#include <algorithm>
#include <tuple>
#include <vector>

using namespace engine;

namespace {

constexpr int signInAbove = 99;
constexpr int dailyText = 574, longTermText = 2420;
constexpr int firstShownOnceTask = 6; // earlier rows belong to pages that are gone

void push(ListView* list, Node* content)
{
    Panel* item = Panel::create();
    const Size size = content->getContentSize();
    item->setContentSize(size);
    content->setPosition(size.width / 2, size.height / 2);
    item->addChild(content);
    list->pushBackCustomItem(item);
}

// Every row, and the chest above them.
template <class Kind, class Act> void forEach(ListView* list, const Act& act)
{
    for (Widget* item : list->getItems())
        for (Node* child : item->getChildren())
            if (auto* row = dynamic_cast<Kind*>(child))
                act(row);
}

} // namespace

bool MenuDailyTaskLayer::init()
{
    if (!Layer::init())
        return false;
    TaskCommonUtils::setHasEnteredDailyTaskSceneThisGame(true);
    initRootNode("MenuDailyTask.csb", true);
    list = nodeNamed<ListView>(getRootNode(), "ListView");
    list->setScrollBar(false);
    if (TaskNormalDataManager* tasks = TaskNormalDataManager::getInstance()) {
        if (!NewDay::isDue())
            tasks->refreshAfterMidnight();
        fillList();
        NewDay::whenBegun(this, [this] {
            list->removeAllItems();
            fillList();
        });
    }
    nodeNamed<TaskFreeVideoChestNode>(getRootNode(), "FreeVideoChest")->initAfterLoadFromCsb();
    onTap("LongTermBtn", [this] { showLongTermTasks(!longTerm || !longTerm->isVisible()); });
    CustomEvents& events = CustomEvents::get();
    for (const char* made : {TaskNormalDataManager::refreshEvent, TaskOnceDataManager::refreshEvent,
                             TaskVideoDataManager::refreshEvent})
        events.add(
            made, [this](const CustomEvent&) { refresh(); }, this);
    return true;
}

void MenuDailyTaskLayer::onExit()
{
    BaseLayer::onExit();
    TaskCommonUtils::notifyMainLayerToRefreshUiOfTaskDailyIcon();
}

void MenuDailyTaskLayer::fillList()
{
    push(list, TaskRewardChestPanelNode::create());
    const auto taken = [this](TaskNormalPanelNode* row) {
        forEach<TaskRewardChestPanelNode>(list, [](auto* chest) { chest->refreshWhenGetPoints(); });
        if (row->getKind() != TaskKind::normal)
            list->removeItem(list->getIndex(dynamic_cast<Widget*>(row->getParent())));
    };
    // What can be collected stands first, where it is seen.
    std::vector<std::tuple<bool, TaskKind, int>> rows;
    const auto add = [&rows](TaskKind kind, int index, const UserTaskInfoModel& task) {
        rows.emplace_back(task.isRewardReady(), kind, index);
    };
    if (TaskVideoDataManager::getInstance().isVideoTask_InProgress())
        add(TaskKind::video, 0, TaskVideoDataManager::getInstance().getVideoUserTaskInfoModel());
    const auto& once = TaskOnceDataManager::getInstance().getAllUserTaskInfoModelsVector();
    for (int i = firstShownOnceTask; i < int(once.size()); ++i) {
        const UserTaskInfoModel& task = once[std::size_t(i)];
        if (TaskOnceDataManager::isUserTaskOnceModelShowing(task) &&
            (task.isRewardReady() || SettingLayer::canFollow(task.MyTaskInfoModel.ID)))
            add(TaskKind::once, i, task);
    }
    const auto& daily = TaskNormalDataManager::getInstance()->getAllUserTaskInfoModelsVector();
    for (int i = 0; i < int(daily.size()); ++i)
        add(TaskKind::normal, i, daily[std::size_t(i)]);
    std::ranges::stable_partition(rows, [](const auto& row) { return std::get<0>(row); });
    for (const auto& [ready, kind, index] : rows)
        push(list, TaskNormalPanelNode::create(kind, index, taken));
    if (OstrelTaskUtils::checkRestrictiveCondition_shouldShowEntryUI())
        push(list, OstrelTaskUtils::createRow());
    list->doLayout();
    list->jumpToTop();
    onTap("SignInButton",
          [] { Director::get().getRunningScene()->addChild(SignIn::create(true), signInAbove); });
}

void MenuDailyTaskLayer::showLongTermTasks(bool shown)
{
    if (!longTerm) {
        longTerm = MenuTask::create();
        addChild(longTerm);
    }
    longTerm->setVisible(shown);
    longTerm->resetUI();
    nodeNamed(getRootNode(), "borderPanel")->setVisible(!shown);
    setTextWithLanguage(nodeNamed<Text>(getRootNode(), "LongTermText"),
                        shown ? dailyText : longTermText);
}

void MenuDailyTaskLayer::refresh()
{
    forEach<TaskNormalPanelNode>(list, [](auto* row) { row->refreshUI(); });
}
