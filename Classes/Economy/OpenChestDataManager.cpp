#include "Classes/Economy/OpenChestDataManager.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/OpenChestEventManager.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Login/NetDataCenter.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"

#include <algorithm>
#include <memory>

using Senders = SocketSendMsgUtils_openChestSystem;

namespace {

constexpr int minutesText = 426, hoursText = 427;

const char* const wonChestKey = "WonChest";
constexpr int noChest = -1;

std::unique_ptr<OpenChestDataManager> instance;

template <class Wanted>
UserChestInfoModel* first(std::vector<UserChestInfoModel>& slots, Wanted wanted)
{
    const auto found = std::ranges::find_if(slots, wanted);
    return found == slots.end() ? nullptr : &*found;
}

} // namespace

OpenChestDataManager& OpenChestDataManager::getInstance()
{
    if (!instance)
        instance = std::make_unique<OpenChestDataManager>();
    return *instance;
}

void OpenChestDataManager::destroyInstance()
{
    instance.reset();
}

void OpenChestDataManager::initData_auto_network()
{
    if (const auto told = NetDataCenter::takeUserChestInfoModels(); !told.empty()) {
        take(told);
        return;
    }
    Senders::sendMsg_getUserChestInfoModelsArray("readDataOfUserChestInfoModels_network",
                                                 [](bool success, const auto& told) {
                                                     if (success)
                                                         getInstance().take(told);
                                                 });
}

void OpenChestDataManager::take(const std::vector<NetModelSpace::UserChestInfoModel>& told)
{
    for (int i = 0; i < slotCount; ++i)
        slots[i] = UserChestInfoModel({.holderId = i}); // locked, unless told otherwise
    for (const auto& slot : told)
        if (slot.holderId >= 0 && slot.holderId < slotCount)
            slots[slot.holderId] = UserChestInfoModel(slot);
}

std::string OpenChestDataManager::getChestCsbFilePath(int chestId)
{
    return ChestInfoModel::read(chestId).getChestStyleCsbFilePath();
}

std::string OpenChestDataManager::getChestFileName(int chestId)
{
    return ChestInfoModel::read(chestId).getChestFileName();
}

UserChestInfoModel* OpenChestDataManager::getUnlockingModel()
{
    return first(slots, [](const auto& slot) {
        return slot.getChestOpenStateWhenHasChest() == UserChestInfoModel::unlocking;
    });
}

UserChestInfoModel* OpenChestDataManager::getUnlockedAndHasNoChestUserChestInfoModel()
{
    return first(slots, [](const auto& slot) { return slot.isUnlockedSlotYetNoChest(); });
}

void OpenChestDataManager::insertChestInfoModelIntoChestSlot_network(int chestId, const Done& done)
{
    Senders::sendMsg_insertChest("insert", chestId, [done](bool success, const auto& told) {
        if (success) {
            UserChestInfoModel& slot = getInstance().slots[told.holderId];
            slot = UserChestInfoModel(told);
            slot.isJustInserted = true;
            saveModelIntoDataBase(slot);
        }
        answer(done, success);
    });
}

void OpenChestDataManager::noteWonChest(int chestId)
{
    UserDefaultNetDataCenter::setDataForKey(wonChestKey, engine::Value(chestId), {});
}

void OpenChestDataManager::putWonChestAway(int chestId, const Done& done)
{
    WWebSocketUtils::sendTogether(
        "putWonChestAway",
        [&] {
            insertChestInfoModelIntoChestSlot_network(chestId, {});
            noteWonChest(noChest);
        },
        done);
}

void OpenChestDataManager::putForgottenChestAway(const Done& done)
{
    const int chest =
        UserDefaultNetDataCenter::getDataForKey(wonChestKey, engine::Value(noChest)).asInt();
    if (chest != noChest && !isUnlockedChestSlotsAllHaveChests())
        putWonChestAway(chest, done);
}

bool OpenChestDataManager::insertChestInfoModelIntoChestSlotWithStartOpenTime(
    const ChestInfoModel& chest, int startOpenTime)
{
    UserChestInfoModel* slot = getUnlockedAndHasNoChestUserChestInfoModel();
    if (!slot || chest.chestId == -1)
        return false;
    slot->chestId = chest.chestId;
    slot->startOpenTime = startOpenTime;
    slot->hasChest = true;
    slot->chest = chest;
    saveModelIntoDataBase(*slot);
    return true;
}

void OpenChestDataManager::unlockChestSlot_network(int slot, const Done& done)
{
    Senders::sendMsg_unlockChestSlot(
        "unlock_slot", slot, [slot, done](bool success, const auto& reply) {
            if (success) {
                GameDataBaseManager::getInstance().addDaimond(-reply.cost.diamondsNum, "chestslot");
                getInstance().change(slot, [](auto& unlocked) { unlocked.isUnlocked = true; });
            }
            answer(done, success);
        });
}

void OpenChestDataManager::startToUnlockChest_network(int slot, const Done& done)
{
    Senders::sendMsg_startUnlockChest("unlock", slot, [slot, done](bool success, const auto& told) {
        if (success) {
            getInstance().change(
                slot, [&](auto& started) { started.startOpenTime = told.startOpenTime; });
            OpenChestEventManager::addLocalNotification(
                getInstance().slots[slot].getLeftedTimeInSecondsToUnlock());
        }
        answer(done, success);
    });
}

void OpenChestDataManager::speedUpUnlocking_network(int slot, const Done& done)
{
    Senders::sendMsg_speedOpenChest("openNowWithWatchVideo", slot, secondsForAVideo,
                                    [slot, done](bool success) {
                                        if (success)
                                            getInstance().change(slot, [](auto& faster) {
                                                faster.startOpenTime -= secondsForAVideo;
                                            });
                                        answer(done, success);
                                    });
}

void OpenChestDataManager::openUnlockedChest(int slot)
{
    if (slots[slot].getChestOpenStateWhenHasChest() == UserChestInfoModel::unlocking)
        OpenChestEventManager::removeLocalNotification();
    change(slot, [](auto& emptied) {
        emptied.chestId = emptied.startOpenTime = 0;
        emptied.hasChest = false;
        emptied.chest = {};
    });
}

void OpenChestDataManager::removeTimerDelegate(OpenChestTimerProtocol* delegate)
{
    if (instance)
        instance->timer.removeDelegate(delegate);
}

std::string OpenChestDataManager::getTimeStringWithLeftedTimeInSeconds(int seconds)
{
    constexpr int minute = 60, hour = 3600;
    if (seconds < hour)
        return std::to_string(seconds / minute) + getStringWithId(minutesText);
    const int tenths = (seconds * 10 + hour / 2) / hour;
    std::string hours = std::to_string(tenths / 10);
    if (seconds % hour != 0)
        hours += "." + std::to_string(tenths % 10);
    return hours + getStringWithId(hoursText);
}

void OpenChestDataManager::change(int slot, const std::function<void(UserChestInfoModel&)>& how)
{
    how(slots[slot]);
    saveModelIntoDataBase(slots[slot]);
}

void OpenChestDataManager::saveModelIntoDataBase(const UserChestInfoModel& slot)
{
    const auto text = [](int number) { return std::to_string(number); };
    GameDataBaseManager::getInstance().update(
        "UPDATE UserChestInfo SET chestId = " + text(slot.chestId) +
        ", isUnlocked = " + text(slot.isUnlocked) + ", diamondNum = " + text(slot.diamondNum) +
        ", hasChest = " + text(slot.hasChest) + ", startOpenTime = " + text(slot.startOpenTime) +
        " WHERE holderId = " + text(slot.holderId) + ";");
}
