#include "Classes/Economy/OpenChestDataManager.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/OpenChestEventManager.h"
#include "Classes/NetSystem/Login/NetDataCenter.h"

#include <algorithm>
#include <memory>

using Senders = SocketSendMsgUtils_openChestSystem;

namespace {

constexpr int minutesText = 426, hoursText = 427;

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

void OpenChestDataManager::insertChestInfoModelIntoChestSlot_network(
    int chestId, const std::function<void(bool)>& done)
{
    Senders::sendMsg_insertChest("insert", chestId, [done](bool success, const auto& told) {
        if (success) {
            UserChestInfoModel& slot = getInstance().slots[told.holderId];
            slot = UserChestInfoModel(told);
            slot.insertAnimationStage = UserChestInfoModel::justInserted;
            saveModelIntoDataBase(slot);
        }
        answer(done, success);
    });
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

void OpenChestDataManager::unlockChestSlot(UserChestInfoModel& slot)
{
    slot.isUnlocked = true;
    saveModelIntoDataBase(slot);
}

void OpenChestDataManager::startToUnlockChestWithModel_network(UserChestInfoModel& slot,
                                                               int startOpenTime)
{
    slot.startOpenTime = startOpenTime;
    saveModelIntoDataBase(slot);
    OpenChestEventManager::addLocalNotification(slot.getLeftedTimeInSecondsToUnlock());
}

void OpenChestDataManager::speedUpUnlocking(UserChestInfoModel& slot, int seconds)
{
    slot.startOpenTime -= seconds;
    saveModelIntoDataBase(slot);
}

void OpenChestDataManager::openUnlockedChestWithModel(UserChestInfoModel& slot)
{
    slot.chestId = slot.startOpenTime = 0;
    slot.hasChest = false;
    slot.chest = {};
    saveModelIntoDataBase(slot);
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

void OpenChestDataManager::saveModelIntoDataBase(const UserChestInfoModel& slot)
{
    const auto text = [](int number) { return std::to_string(number); };
    GameDataBaseManager::getInstance().update(
        "UPDATE UserChestInfo SET chestId = " + text(slot.chestId) +
        ", isUnlocked = " + text(slot.isUnlocked) + ", diamondNum = " + text(slot.diamondNum) +
        ", hasChest = " + text(slot.hasChest) + ", startOpenTime = " + text(slot.startOpenTime) +
        " WHERE holderId = " + text(slot.holderId) + ";");
}
