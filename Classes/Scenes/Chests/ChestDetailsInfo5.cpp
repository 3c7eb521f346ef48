#include "Classes/Scenes/Chests/ChestDetailsInfo5.h"

#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/Platform/ADSdk.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

#include <array>

using namespace engine;

namespace {

const char* const sceneFile = "Zuzezorad5Node/ChestDetailsInfo5.csb";
constexpr int minutesText = 426, openNowText = 425;
constexpr Color off = {210, 206, 204};

} // namespace

void ChestDetailsInfo5::play(const std::string& state)
{
    if (!timeline) {
        timeline = Timeline::create(sceneFile);
        runAction(timeline);
    }
    timeline->play(state, false);
}

void ChestDetailsInfo5::show(const UserChestInfoModel& slot, bool anotherUnlocks, float slotMiddle)
{
    const auto setText = [this](const char* name, const std::string& words) {
        nodeNamed<Text>(this, name)->setString(words);
    };
    Node* box = nodeNamed(this, "TipsBoxContainer");
    nodeNamed(box, "TipsSprite")->setPositionX(slotMiddle - box->getPositionX());
    box->setScale(0.7f);
    box->stopAllActions();
    box->runAction(easeBackOut(scaleTo(0.2f, 1)));

    setText("unlockSlotDiamonsText", std::to_string(slot.diamondNum));
    setText("needDiamonsText", std::to_string(slot.openNowNeededDiamonsCount()));
    if (slot.holdsChest())
        showContent(slot.chest);
    const int left = slot.getLeftedTimeInSecondsToUnlock();
    if (!slot.isUnlocked) {
        play("lockedSlot");
    } else if (!slot.hasChest) {
        play("unlockedSlot_noChest");
    } else if (slot.getChestOpenStateWhenHasChest() == UserChestInfoModel::unlocking) {
        showTime(OpenChestTimer::getTimeStringWithLeftedTimeInSeconds(left));
        constexpr int video = OpenChestDataManager::secondsForAVideo;
        setText("speedUpTimeText",
                left > video ? "-" + std::to_string(video / 60) + getStringWithId(minutesText)
                             : getStringWithId(openNowText));
        const bool hasVideo = ADSdk::getInstance().hasVideo("box_reward");
        nodeNamed<Button>(this, "Button_OpenNowVideo")->setEnabled(hasVideo);
        nodeNamed<Text>(this, "speedUpTimeText")->setTextColor(hasVideo ? Color() : off);
        play("unlockedSlot_hasChest_unlocking");
    } else {
        showTime(OpenChestDataManager::getTimeStringWithLeftedTimeInSeconds(left));
        play(anotherUnlocks ? "oneUnlocking_notSelf_slotHasChestLocked"
                            : "unlockedSlot_hasChest_locked");
    }
}

void ChestDetailsInfo5::showContent(const ChestInfoModel& chest)
{
    nodeNamed<Sprite>(this, "ChestSprite")->setPicture(chest.getChestFileName());
    nodeNamed<Text>(this, "ChestLevelText")->setString("LV" + std::to_string(chest.chestStyle + 1));
    nodeNamed<Text>(this, "coinsText")
        ->setString(std::to_string(chest.coins.minimumOutputCount) + "-" +
                    std::to_string(chest.coins.maximumOutPutCount));

    const PropEquipQualityModel& clothes = chest.equipQuality;
    nodeNamed(this, "Panel_Equip")->setVisible(clothes.outPutChance > 0);
    if (clothes.outPutChance > 0) {
        nodeNamed<Sprite>(this, "equipSprite")->setPicture(clothes.getEquipQualityTypeImageName());
        nodeNamed<Text>(this, "equipText")
            ->setString("x" + std::to_string(clothes.maximumOutPutCount));
    }

    struct Chance {
        const PropModel_abstract& row;
        const char* picture;
        float size;
    };
    const std::array<Chance, 3> chances = {{{chest.diamonds, "diamondCOIN.png", 0.7f},
                                            {chest.equipPieces, "smallICON_equipment.png", 0.95f},
                                            {chest.tickets, "smallICON_ticket.png", 0.82f}}};
    int shown = 0;
    for (const Chance& chance : chances) {
        if (chance.row.outPutChance < 1)
            continue;
        auto* sprite = nodeNamed<Sprite>(this, "chanceToGetSprite0" + std::to_string(shown++));
        sprite->setPicture(chance.picture);
        sprite->setScale(chance.size);
        sprite->setVisible(true);
    }
    nodeNamed(this, "Panel_ChanceToGet")->setVisible(shown > 0);
    for (; shown < int(chances.size()); ++shown)
        nodeNamed(this, "chanceToGetSprite0" + std::to_string(shown))->setVisible(false);
}

void ChestDetailsInfo5::showTime(const std::string& time)
{
    nodeNamed<Text>(this, "AccelerateTimerText")->setString(time);
}
