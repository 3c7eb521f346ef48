#include "Classes/Scenes/Shop/TaskFreeVideoChestNode.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/DispatchMessageManager.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Economy/ChestVideoFreeDataManager.h"
#include "Classes/Platform/ADSdk.h"
#include "engine/ui/Widgets.h"

using namespace engine;
using FreeChests = ChestVideoFreeDataManager;

namespace {
constexpr int freeText = 324;
const char* const sceneFile = "ANIMATIONS/T/TaskFreeVideoChest.csb";
} // namespace

TaskFreeVideoChestNode::~TaskFreeVideoChestNode()
{
    ShopSystemTimer::getInstance().removeDelegate(this);
}

void TaskFreeVideoChestNode::initAfterLoadFromCsb()
{
    nodeNamed<Button>(this, "WatchVideoButton")->addClickListener([](Ref*) {
        SoundUtils::playSfx_commonButtonClicked();
        DispatchMessageManager::dispatchMessage_MainLayer(DispatchMessageManager::openShop);
    });
    playTimeline(nodeNamed(this, "BottomTimeNode"), "ANIMATIONS/ANIMATION/ANM_Icon_Timer.csb",
                 "Ready_Loop", true);
    ShopSystemTimer::getInstance().setDelegate(this);
    shopSystemTimer_refresh();
}

void TaskFreeVideoChestNode::shopSystemTimer_refresh()
{
    const FreeChests& chests = FreeChests::getInstance();
    const FreeChests::State state = chests.getState();
    if (state != FreeChests::allTaken)
        nodeNamed<Text>(this, "CenterText")
            ->setString(state == FreeChests::ready
                            ? getStringWithId(freeText)
                            : CommonUtils::getLocalizedTimeStringWithTimeInSeconds(
                                  chests.getSecondsLeft()));
    // As in the shop: without a video to watch the chest is grey.
    const bool left =
        state == FreeChests::waiting ||
        (state == FreeChests::ready && ADSdk::getInstance().hasVideo(FreeChests::videoPlace));
    if (std::exchange(shown, {state, left}) == std::pair{state, left})
        return;
    nodeNamed(this, "BottomTimeNode")->setVisible(state == FreeChests::waiting);
    Node* videoSign = nodeNamed(this, "VideoIconNode");
    videoSign->setVisible(state != FreeChests::waiting);
    // A loop that went on would light up what has turned grey.
    stopAllActions();
    videoSign->stopAllActions();
    playTimeline(this, sceneFile, left ? "Loop" : "DisabelState", left);
    playTimeline(videoSign, "ANIMATIONS/ANIMATION/ANM_Icon_Video.csb",
                 left ? "Ready_Loop" : "Video_OFF", true);
}
