#include "Classes/Scenes/Events/NationalDayLayer.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Chests/LayerChestOpening.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/NewDay.h"
#include "engine/base/TextPattern.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace engine;
using Type = NationalDay2019TaskType;

namespace {

constexpr const char *sceneFile = "NationalDay/National.Day.csb", *videoPlace = "activity_reward";
constexpr int pointsText = 698, claimText = 697, claimedText = 533;
constexpr int chestAbove = 20;

// The chests stand at equal distances, the first one nearer to the start.
float getPercent(int points)
{
    const float first = 100,
                shown = points <= first ? float(points) : (float(points) - first) * 7 / 6 + first;
    return std::min(100.0f, shown / 8);
}

std::string numbered(const char* name, int number)
{
    return name + std::to_string(number + 1);
}

} // namespace

bool NationalDayLayer::init(std::function<void()> closed)
{
    if (!Layer::init())
        return false;
    onClose = std::move(closed);
    preferences().setBool("national2019PopUped", true);
    SoundUtils::playSfx_popUp();
    backKey.push(Global::In().m_keyBackControl.get(), "NationalDayLayer", [this] { close(); });
    initRootNode(sceneFile, true);
    playTimeline(getRootNode(), sceneFile, "On");
    onTap("CloseBtn", [this] { close(); });
    playTimeline(nodeNamed(getRootNode(), "timer"), "ANIMATIONS/ANIMATION/ANM_Icon_Timer.csb",
                 "Ready_Loop", true);
    for (int i = 0; i < NationalDay2019::taskCount; ++i) {
        Node* row = nodeNamed(getRootNode(), numbered("task", i));
        nodeNamed<Button>(row, "btn")->addClickListener([this, i](Ref*) { claim(i, false); });
        nodeNamed<Button>(row, "videoBtn")->addClickListener([this, i](Ref*) { watchVideo(i); });
    }
    for (int i = 0; i < NationalDay2019::chestCount; ++i) {
        Node* holder = nodeNamed(getRootNode(), numbered("chestHold", i));
        nodeNamed<Text>(holder, "point")
            ->setString(std::to_string(NationalDay2019::getChest(i).points));
        nodeNamed<Button>(holder, "Btn")->addClickListener([this, i](Ref*) { open(i); });
        if (LoadEffect* chest = LoadEffect::create(
                OpenChestDataManager::getChestCsbFilePath(NationalDay2019::getChest(i).ID))) {
            chest->setName("chest");
            chest->setScale(0.4f);
            nodeNamed(chest, "Shadow")->setVisible(false);
            nodeNamed(holder, "chestNode")->addChild(chest);
        }
    }
    auto* time = nodeNamed<Text>(getRootNode(), "timeText");
    timePattern = time->getString();
    const auto showTime = [this, time] {
        time->setString(NationalDay2019::In().getLeftTimeString(timePattern));
    };
    showTime();
    schedule("timeLeft", 1, [showTime](float) { showTime(); });
    refresh();
    NewDay::whenBegun(this, [this] { refresh(); });
    return true;
}

void NationalDayLayer::refresh()
{
    busy = false;
    const NationalDay2019& event = NationalDay2019::In();
    const int points = event.getPoints();
    auto* number = nodeNamed<Text>(getRootNode(), "pointNum");
    number->setString(std::to_string(points));
    if (shownPoints >= 0 && points != shownPoints)
        number->runAction(sequence({scaleTo(0.2f, 1.2f), scaleTo(0.2f, 1)}));
    shownPoints = points;
    nodeNamed<LoadingBar>(getRootNode(), "LoadingBar")->setPercent(getPercent(points));
    nodeNamed(getRootNode(), "taskPanel")->setVisible(event.hasTasks());
    nodeNamed(getRootNode(), "lastDayText")->setVisible(!event.hasTasks());
    for (int i = 0; event.hasTasks() && i < NationalDay2019::taskCount; ++i)
        refreshTask(i);
    for (int i = 0; i < NationalDay2019::chestCount; ++i)
        refreshChest(i);
}

void NationalDayLayer::refreshTask(int index)
{
    const NationalDay2019& event = NationalDay2019::In();
    const NationalDay2019::Task& task = event.getTask(index);
    Node* row = nodeNamed(getRootNode(), numbered("task", index));
    localizeText(nodeNamed<Text>(row, "taskNameText"),
                 fillText(getStringWithId(task.text), task.target));
    localizeText(nodeNamed<Text>(row, "taskPointText"),
                 getStringWithId(pointsText) + ": " + std::to_string(task.points));
    const bool claimed = event.isTaskClaimed(index);
    const bool forVideo = task.type == Type::videoWatched && !claimed;
    const int count = event.getCount(index);
    auto* button = nodeNamed<Button>(row, "btn");
    button->setVisible(!forVideo);
    button->setEnabled(!claimed && count >= task.target);
    auto* words = nodeNamed<Text>(row, "btnText");
    words->setVisible(!forVideo);
    localizeText(words, claimed ? getStringWithId(claimedText)
                        : count >= task.target
                            ? getStringWithId(claimText)
                            : std::to_string(count) + "/" + std::to_string(task.target));
    auto* video = nodeNamed<Button>(row, "videoBtn");
    video->setVisible(forVideo);
    video->setEnabled(forVideo && ADSdk::getInstance().hasVideo(videoPlace));
}

void NationalDayLayer::refreshChest(int index)
{
    const NationalDay2019& event = NationalDay2019::In();
    const bool reached = event.getPoints() >= NationalDay2019::getChest(index).points;
    const bool claimed = event.isChestClaimed(index);
    Node* holder = nodeNamed(getRootNode(), numbered("chestHold", index));
    nodeNamed(holder, "darkBg")->setVisible(!reached);
    nodeNamed(holder, "bg")->setVisible(reached);
    nodeNamed(holder, "light")->setVisible(reached && !claimed);
    nodeNamed<Button>(holder, "Btn")->setEnabled(reached && !claimed);
    if (auto* chest = findOfKind<LoadEffect>(holder, "chest"))
        chest->playLoop(claimed ? "Open_Loop" : reached ? "Ready_Loop" : "Timer_Loop");
}

void NationalDayLayer::claim(int task, bool watchedVideo)
{
    if (std::exchange(busy, true))
        return;
    SoundUtils::playSfx_commonButtonClicked();
    NationalDay2019::In().getPoint(
        task, watchedVideo,
        whileAlive(this, [](NationalDayLayer& layer, bool) { layer.refresh(); }));
}

void NationalDayLayer::watchVideo(int task)
{
    SoundUtils::playSfx_commonButtonClicked();
    ADSdk::getInstance().playVideoWithCallBack(
        whileAlive(this, [task](NationalDayLayer& layer) { layer.claim(task, true); }), videoPlace);
}

void NationalDayLayer::open(int chest)
{
    if (std::exchange(busy, true))
        return;
    SoundUtils::playSfx_commonButtonClicked();
    NationalDay2019::In().getRewardChest(
        chest, keepThenShow(
                   this,
                   [](bool success, const auto&) {
                       if (success)
                           CommonUtils::notifyMenuLayerChangedCoreData();
                   },
                   [chest](NationalDayLayer& layer, bool success, const auto& rewards) {
                       layer.refresh();
                       if (success)
                           layer.addChild(LayerChestOpening::create(
                                              rewards, OpenChestDataManager::getChestCsbFilePath(
                                                           NationalDay2019::getChest(chest).ID)),
                                          chestAbove);
                   }));
}

void NationalDayLayer::close()
{
    const Ptr<NationalDayLayer> alive(this);
    SoundUtils::playSfx_commonButtonClicked();
    backKey.remove();
    removeFromParent();
    answer(std::exchange(onClose, nullptr));
}
