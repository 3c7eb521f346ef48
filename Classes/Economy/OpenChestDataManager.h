#pragma once

#include "Classes/Economy/OpenChestTimer.h"
#include "Classes/Economy/UserChestInfoModel.h"

#include <functional>
#include <vector>

// The five slots where the player's chests wait, as the server knows them. One chest unlocks at a
// time; the server sees to that.
class OpenChestDataManager {
public:
    static constexpr int slotCount = 5;
    using Done = std::function<void(bool success)>;

    static OpenChestDataManager& getInstance();
    static void destroyInstance();

    // From the login's reply or, without it there, from the server.
    void initData_auto_network();
    // In order, always five.
    std::vector<UserChestInfoModel>& getUserChestInfoModelsVector() { return slots; }

    // Any chest as designed, in a slot or not.
    static ChestInfoModel getChestInfoModelWithId(int chestId)
    {
        return ChestInfoModel::read(chestId);
    }
    static std::string getChestCsbFilePath(int chestId);
    static std::string getChestFileName(int chestId);

    // The first of that kind; null when there is none.
    UserChestInfoModel* getUnlockingModel();
    UserChestInfoModel* getUnlockedAndHasNoChestUserChestInfoModel();
    // No room for another one.
    bool isUnlockedChestSlotsAllHaveChests()
    {
        return !getUnlockedAndHasNoChestUserChestInfoModel();
    }

    // A chest that the player won. The server chooses the slot; without a free one it refuses.
    void insertChestInfoModelIntoChestSlot_network(int chestId, const Done& done);
    // A won chest is the player's from the match's last stroke on: the match's end notes it in its
    // own message, and whoever left the game before putting it away finds it in a slot later.
    static void noteWonChest(int chestId);
    void putWonChestAway(int chestId, const Done& done);
    void putForgottenChestAway(const Done& done);
    // Without the server; false when there is no room or no such chest.
    bool insertChestInfoModelIntoChestSlotWithStartOpenTime(const ChestInfoModel& chest,
                                                            int startOpenTime);

    // What the player does with a slot. Nothing changes before the server has said yes, and the
    // price is its own.
    static constexpr int secondsForAVideo = 1800;
    void unlockChestSlot_network(int slot, const Done& done);
    void startToUnlockChest_network(int slot, const Done& done);
    void speedUpUnlocking_network(int slot, const Done& done); // after a video
    // OpenChestAwardDistributeManager opens chests, and empties their slots here.
    void openUnlockedChest(int slot);

    // Who wants to know how long the chest that unlocks still takes.
    void addTimerDelegate(OpenChestTimerProtocol* delegate) { timer.addDelegate(delegate); }
    static void removeTimerDelegate(OpenChestTimerProtocol* delegate);

    // "30 minutes", "1.5 hours"
    static std::string getTimeStringWithLeftedTimeInSeconds(int seconds);

private:
    void take(const std::vector<NetModelSpace::UserChestInfoModel>& told);
    void change(int slot, const std::function<void(UserChestInfoModel&)>& how);
    static void saveModelIntoDataBase(const UserChestInfoModel& slot);

    std::vector<UserChestInfoModel> slots = std::vector<UserChestInfoModel>(slotCount);
    OpenChestTimer timer;
};
