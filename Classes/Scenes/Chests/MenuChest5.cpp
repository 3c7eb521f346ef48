#include "Classes/Scenes/Chests/MenuChest5.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/DispatchMessageManager.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/OpenChestAwardDistributeManager.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/Chests/ChestDetailsInfo5.h"
#include "Classes/Scenes/Chests/ChestHolderSlot5.h"
#include "Classes/Scenes/Chests/LayerChestOpening.h"
#include "Classes/Scenes/Common/RewardedVideo.h"
#include "Classes/Scenes/Common/Tips.h"
#include "Classes/Scenes/Shop/IapNewSystemUtil.h"
#include "Classes/Scenes/Tutorial/TutorialSystem.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace engine;

namespace {

const char* const sceneFile = "Zuzezorad5Layer/MenuChest5.csb";
const RewardedVideo speedUp = {"box_reward", "unlock", "chestVideoToken"};
constexpr int openingAbove = 999;

std::vector<UserChestInfoModel>& records()
{
    return OpenChestDataManager::getInstance().getUserChestInfoModelsVector();
}

} // namespace

bool MenuChest5::init()
{
    if (!Layer::init())
        return false;
    initRootNode(sceneFile, false);
    for (std::size_t i = 0; i < slotCount; ++i) {
        slots[i] = nodeNamed<ChestHolderSlot5>(m_rootNode, "ChestNode0" + std::to_string(i));
        slots[i]->setTappedCallback([this, i] { tapped(int(i)); });
    }
    bindDetails();
    refresh();
    greetNewChests();
    OpenChestDataManager::getInstance().putForgottenChestAway(
        whileAlive(this, [](MenuChest5& menu, bool success) {
            if (!success)
                return;
            menu.refresh();
            menu.greetNewChests();
        }));
    return true;
}

MenuChest5::~MenuChest5()
{
    OpenChestDataManager::removeTimerDelegate(this);
}

void MenuChest5::bindDetails()
{
    details = nodeNamed<ChestDetailsInfo5>(m_rootNode, "ChestDetailsInfoNode");
    details->hide();
    nodeNamed<Widget>(details, "bgBlack")->addClickListener([this](Ref*) { deselect(); });
    const auto buy = SoundUtils::playSfx_buyButtonClicked;
    onTap("Button_UnlockSlot", buy, [this] { unlockSlot(); });
    onTap("Button_Unlock", SoundUtils::playSfx_talentCellSelected, [this] { startToUnlock(); });
    onTap("Button_OpenNow", buy, [this] { openNow(); });
    onTap("Button_OpenNowVideo", buy, [this] { speedUpWithVideo(); });
    onTap("PlayBtn", [this] {
        deselect();
        answer(onMatch);
    });
}

void MenuChest5::refresh()
{
    OpenChestDataManager& chests = OpenChestDataManager::getInstance();
    const bool unlocking = chests.getUnlockingModel() != nullptr;
    for (std::size_t i = 0; i < slotCount; ++i)
        slots[i]->show(records()[i], unlocking);
    if (unlocking)
        chests.addTimerDelegate(this);
}

void MenuChest5::greetNewChests()
{
    const bool unlocking = OpenChestDataManager::getInstance().getUnlockingModel() != nullptr;
    for (std::size_t i = 0; i < slotCount; ++i)
        if (std::exchange(records()[i].isJustInserted, false))
            slots[i]->showArrival(records()[i], unlocking);
    TutorialSystem& lessons = TutorialSystem::In();
    const bool isFirst = lessons.TutorialProgress == TutorialSystem::firstMatchStarted;
    if (isFirst)
        lessons.nextStep();
    // Who leaves them all shut loses the next ones.
    if (isFirst ||
        (!unlocking && OpenChestDataManager::getInstance().isUnlockedChestSlotsAllHaveChests()))
        hintToUnlock();
}

void MenuChest5::hintToUnlock()
{
    const auto isWaiting = [](const UserChestInfoModel& slot) {
        return slot.holdsChest() &&
               slot.getChestOpenStateWhenHasChest() == UserChestInfoModel::waiting;
    };
    auto waiting = std::ranges::find_if(records(), isWaiting);
    if (waiting == records().end() || unlockHint.get())
        return;
    // The bubble lies over the slots behind: better those that most players have still locked.
    if (waiting == records().begin() && isWaiting(records()[1]))
        ++waiting;
    // Beside the chest: above the first one there is no room for a bubble.
    constexpr int tapToUnlockText = 3161, tailLeft = 2, aboveSlots = 9;
    Tips* tips = Tips::create();
    const ChestHolderSlot5* slot = slots[std::size_t(waiting - records().begin())];
    const Size size = slot->getContentSize();
    tips->setPosition(slot->getPosition() + Vec2{size.width, size.height / 2});
    slot->getParent()->addChild(tips, aboveSlots);
    tips->setTips(tailLeft, tapToUnlockText, 1, 6);
    unlockHint = Weak<Tips>(tips);
}

void MenuChest5::refreshWithTimerString(const std::string& timeLeft)
{
    for (std::size_t i = 0; i < slotCount; ++i) {
        if (records()[i].getChestOpenStateWhenHasChest() != UserChestInfoModel::unlocking)
            continue;
        slots[i]->showTime(timeLeft);
        if (selected == int(i))
            details->showTime(timeLeft);
    }
}

void MenuChest5::unlockChestWithTimerFinished()
{
    deselect();
    refresh();
}

void MenuChest5::tapped(int slot)
{
    if (const Ptr<Tips> hint = unlockHint.get())
        hint->closeAndDelete();
    // The last slots open one after the other.
    constexpr int lastButOne = slotCount - 2;
    if (isAsking || (slot > lastButOne && !records()[lastButOne].isUnlocked))
        return;
    const UserChestInfoModel& record = records()[slot];
    if (record.getChestOpenStateWhenHasChest() == UserChestInfoModel::ready) {
        deselect();
        report(slot, "Chest_Collect");
        open(slot);
        return;
    }
    if (!record.isUnlockedSlotYetNoChest())
        report(slot, "Chest_Click");
    select(slot);
}

void MenuChest5::select(int slot)
{
    deselect();
    selected = slot;
    ChestHolderSlot5* node = slots[slot];
    node->setSelected(true);
    details->show(records()[slot],
                  OpenChestDataManager::getInstance().getUnlockingModel() != nullptr,
                  node->getPositionX() + node->getContentSize().width / 2);
    backKey.push(Global::In().m_keyBackControl.get(), "closeChestDetails", [this] { deselect(); });
}

void MenuChest5::deselect()
{
    if (selected < 0)
        return;
    slots[selected]->setSelected(false);
    selected = -1;
    details->hide();
    backKey.remove();
}

std::function<void(bool)> MenuChest5::whenAnswered(const std::function<void()>& then)
{
    isAsking = true;
    return whileAlive(this, [then](MenuChest5& menu, bool success) {
        menu.isAsking = false;
        if (!success)
            return;
        menu.deselect();
        menu.refresh();
        answer(then);
    });
}

bool MenuChest5::canPay(int diamonds) const
{
    if (GameDataBaseManager::getInstance().getUserInfo().DiamondsNum >= diamonds)
        return true;
    IapNewSystemUtil::popUpTipsWhenNotEnoughDiamonds_withCountOfDiamondsToConsume(diamonds,
                                                                                  nullptr);
    return false;
}

void MenuChest5::unlockSlot()
{
    if (!isAsking && selected >= 0 && canPay(records()[selected].diamondNum))
        OpenChestDataManager::getInstance().unlockChestSlot_network(
            selected,
            whenAnswered(DispatchMessageManager::dispatchMessage_UserDataChangedCallback));
}

void MenuChest5::startToUnlock()
{
    if (isAsking || selected < 0)
        return;
    const int slot = selected;
    OpenChestDataManager::getInstance().startToUnlockChest_network(
        slot, whenAnswered([this, slot] { report(slot, "Chest_Locked_Start"); }));
}

void MenuChest5::openNow()
{
    if (isAsking || selected < 0 || !canPay(records()[selected].openNowNeededDiamonsCount()))
        return;
    const bool waits =
        records()[selected].getChestOpenStateWhenHasChest() == UserChestInfoModel::waiting;
    report(selected, waits ? "Chest_Locked_Open" : "Chest_Unlock_Gem");
    open(selected);
}

void MenuChest5::speedUpWithVideo()
{
    if (isAsking || selected < 0)
        return;
    const int slot = selected;
    const auto begins =
        whileAlive(this, [slot](MenuChest5& menu) { menu.report(slot, "Chest_Unlock_Ad"); });
    // What he watched it for is his, wherever he is by then.
    const auto show = whileAlive(this, [](MenuChest5& menu) {
        menu.deselect();
        menu.refresh();
    });
    speedUp.play(begins, [slot, show] {
        const char* const watched = "countOfWatchedVideosAtChestScene";
        preferences().setInt(watched, preferences().getInt(watched) + 1);
        preferences().flush();
        OpenChestDataManager::getInstance().speedUpUnlocking_network(slot,
                                                                     [show](bool) { show(); });
    });
}

void MenuChest5::open(int slot)
{
    const std::string look = records()[slot].chest.getChestStyleCsbFilePath();
    const auto show = whenAnswered();
    OpenChestAwardDistributeManager::distributeAwards_openChestAtMenuChestScene_network(
        slot, [look, show](bool success, const auto& rewards) {
            show(success);
            if (Scene* scene = Director::get().getRunningScene(); success && scene)
                scene->addChild(LayerChestOpening::create(rewards, look), openingAbove);
        });
}

void MenuChest5::report(int slot, const char* what) const
{
    const std::string chest = std::to_string(records()[slot].chestId);
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        36, aboutPlayer({{45, chest}, {46, what}}), 0);
    ADSdk::getInstance().sendEvent(std::string("Event_") + what, "Chestid", chest);
}
