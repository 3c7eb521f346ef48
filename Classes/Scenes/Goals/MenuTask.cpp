#include "Classes/Scenes/Goals/MenuTask.h"

#include "Classes/Core/DispatchMessageManager.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Goals/TaskCenter.h"
#include "Classes/Scenes/MainMenu/FlyToCounter.h"
#include "engine/base/TextPattern.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Scrolling.h"
#include "engine/ui/Widgets.h"

#include <algorithm>
#include <array>

using namespace engine;

namespace {

const char *const listFile = "MenuTask.csb", *const nodeFile = "CollectionNode.csb";
constexpr int firstShown = 2; // the two before it are counted elsewhere
constexpr int hintText = 59, finishedText = 57;
constexpr std::array<int, TaskCenter::typeCount> descriptions = {
    62, 63, 64, 65, 74, 75, 76, 73, 66, 67, 68, 69, 70, 71, 438, 439, 441, 440};
constexpr Color number = {145, 255, 8};
constexpr Size column = {242, 380};

const TaskCenter& centre()
{
    return *Global::In().m_taskCenter;
}

struct Description {
    std::string words, target;
    std::size_t at; // where the target stands in them; npos without one
};

Description describe(int type)
{
    Description made{getStringWithId(descriptions[std::size_t(type)]),
                     std::to_string(centre().getCurTarget(type)), 0};
    made.at = made.words.find("%s");
    made.words = fillText(made.words, made.target);
    return made;
}

} // namespace

bool MenuTask::init()
{
    if (!Layer::init())
        return false;
    initRootNode(listFile, true);
    list = nodeNamed<ListView>(getRootNode(), "ListViewTask");
    list->setScrollBar(false);
    initTaskList();
    resetUI();
    return true;
}

void MenuTask::initTaskList()
{
    if (!Global::In().m_taskCenter)
        return;
    std::vector<int> types;
    for (int type = firstShown; type < TaskCenter::typeCount; ++type)
        types.push_back(type);
    std::ranges::stable_sort(types, std::greater(), [](int type) {
        return centre().isAllFinished(type) ? -1 : centre().getPercent(type);
    });
    Panel* item = nullptr;
    for (std::size_t i = 0; i < types.size(); ++i) {
        const bool upper = i % 2 == 0;
        if (upper) {
            item = Panel::create();
            item->setContentSize(column);
            list->pushBackCustomItem(item);
        }
        TaskNode* node = TaskNode::create(types[i], this);
        node->setPosition(column.width / 2, upper ? 285 : 95);
        item->addChild(node);
    }
    list->doLayout();
}

void MenuTask::resetUI()
{
    list->jumpToLeft();
    setTextWithLanguage(nodeNamed<Text>(getRootNode(), "TrophiesText"), hintText);
}

void MenuTask::showTaskInfo(int type)
{
    const auto [words, target, at] = describe(type);
    auto* text = nodeNamed<Text>(getRootNode(), "TrophiesText");
    setTextWithLanguage(text, hintText);
    text->setString(words);
    if (at == std::string::npos)
        return;
    // Letters count, not bytes.
    const auto before = std::size_t(std::count_if(words.begin(), words.begin() + std::ptrdiff_t(at),
                                                  [](char c) { return (c & 0xc0) != 0x80; }));
    for (std::size_t i = 0; i < target.size(); ++i)
        text->setLetterColor(before + i, number);
}

bool TaskNode::init(int wanted, MenuTask* owner)
{
    if (!Node::init())
        return false;
    type = wanted;
    menu = owner;
    setName("TaskNode" + std::to_string(type));
    initRootNode(nodeFile);
    timeline = playTimeline(m_rootNode, nodeFile, "Achievement");
    nodeNamed<Sprite>(m_rootNode, "stuffIcon")->setPicture("task" + std::to_string(type) + ".png");
    nodeNamed<Button>(m_rootNode, "CollectNodeBtn")->addClickListener([this](Ref*) {
        const Ptr<TaskNode> alive(this);
        tapped();
    });
    setTaskNodeState();
    return true;
}

void TaskNode::setTaskNodeState()
{
    const TaskCenter& tasks = centre();
    localizeText(nodeNamed<Text>(m_rootNode, "asks"), describe(type).words);
    auto* info = nodeNamed<Text>(m_rootNode, "infoText");
    if (tasks.isAllFinished(type)) {
        timeline->play("Collection", false);
        setTextWithLanguage(info, finishedText);
    } else if (tasks.isCollectable(type)) {
        timeline->play(tasks.isPriseTickets(type) ? "CollectTicket" : "CollectGold", true);
        nodeNamed<Text>(m_rootNode, "rewardNum")
            ->setString(std::to_string(tasks.getCurPrise(type)));
    } else {
        timeline->play("Achievement", false);
        info->setString(std::to_string(tasks.getCurNum(type)) + "/" +
                        std::to_string(tasks.getCurTarget(type)));
    }
    nodeNamed<LoadingBar>(m_rootNode, "progressBar")
        ->setPercent(tasks.isAllFinished(type) ? 100 : float(tasks.getPercent(type)));
}

void TaskNode::tapped()
{
    if (!centre().isCollectable(type)) {
        SoundUtils::playSfx_Selected();
        menu->showTaskInfo(type);
        return;
    }
    const bool tickets = centre().isPriseTickets(type);
    Global::In().m_taskCenter->collectPrise_network(
        type, whileAlive(this, [tickets](TaskNode& node, bool success) {
            if (!success)
                return;
            SoundControl::sharedCenter().myPlayEffect(tickets ? "ChestReward" : "coin");
            const Vec2 from = nodeNamed(node.m_rootNode, "rewardNum")->convertToWorldSpace({0, 0});
            if (!flyToCounter(tickets ? "Ticket Icon.png" : "Icon-Golds.png", from))
                DispatchMessageManager::dispatchMessage_UserDataChangedCallback();
            node.setTaskNodeState();
        }));
}
