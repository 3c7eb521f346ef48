#include "Classes/Scenes/Chests/ChestHolderSlot5.h"

#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {

const char* const sceneFile = "Zuzezorad5Node/ChestSlot5.csb";
constexpr int restingFrame = 55;
constexpr float chestSize = 0.47f, untilArrival = 1.1f;

} // namespace

void ChestHolderSlot5::setTappedCallback(std::function<void()> tapped)
{
    auto* button = nodeNamed<Button>(this, "ForegroundButton");
    enableButtonScaleAct(button, 0.05f);
    button->addClickListener([tapped = std::move(tapped)](Ref*) {
        SoundControl::sharedCenter().myPlayEffect("Inject");
        tapped();
    });
}

void ChestHolderSlot5::play(const std::string& state, bool loop)
{
    if (!timeline) {
        timeline = Timeline::create(sceneFile);
        runAction(timeline);
    }
    timeline->play(state, loop);
}

void ChestHolderSlot5::show(const UserChestInfoModel& slot, bool anotherUnlocks)
{
    showChest(slot);
    nodeNamed(this, "ClickToUnlockContainer")->setVisible(!anotherUnlocks);
    if (!slot.isUnlocked) {
        nodeNamed<Text>(this, "unlockChestSlotDiamondsText")
            ->setString(std::to_string(slot.diamondNum));
        play("lockedSlot");
        return;
    }
    if (!slot.hasChest) {
        play("unlockedSlot_noChest");
        return;
    }
    const int left = slot.getLeftedTimeInSecondsToUnlock();
    switch (slot.getChestOpenStateWhenHasChest()) {
    case UserChestInfoModel::waiting:
        showTime(OpenChestDataManager::getTimeStringWithLeftedTimeInSeconds(left));
        play("unlockedSlot_hasChest_locked");
        break;
    case UserChestInfoModel::unlocking:
        showTime(OpenChestTimer::getTimeStringWithLeftedTimeInSeconds(left));
        play("unlockedSlot_hasChest_unlocking");
        break;
    case UserChestInfoModel::ready:
        chest->playLoop("Ready_Loop");
        play("unlockedSlot_hasChest_unlocked", true);
    }
}

void ChestHolderSlot5::showArrival(const UserChestInfoModel& slot, bool anotherUnlocks)
{
    auto* button = nodeNamed<Button>(this, "ForegroundButton");
    button->setTouchEnabled(false);
    play("unlockedSlot_noChest");
    runAction(sequence({delay(untilArrival), call([=, this] {
                            button->setTouchEnabled(true);
                            show(slot, anotherUnlocks);
                            if (chest)
                                chest->play("Chest_Win");
                            SoundControl::sharedCenter().myPlayEffect("stamp2");
                        })}));
}

void ChestHolderSlot5::showChest(const UserChestInfoModel& slot)
{
    const std::string wanted = slot.holdsChest() ? slot.chest.getChestStyleCsbFilePath() : "";
    if (wanted != chestScene) {
        chestScene = wanted;
        if (chest)
            chest->removeFromParent();
        chest = nullptr;
        if (!wanted.empty() && (chest = LoadEffect::create(wanted))) {
            chest->setScale(chestSize);
            nodeNamed(this, "chestPlace")->addChild(chest);
        }
    }
    if (chest)
        chest->stopAt(restingFrame);
}

void ChestHolderSlot5::showTime(const std::string& time)
{
    nodeNamed<Text>(this, "TopDescriptionText")->setString(time);
}

void ChestHolderSlot5::setSelected(bool selected)
{
    nodeNamed(this, "selection")->setVisible(selected);
}
