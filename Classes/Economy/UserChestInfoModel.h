#pragma once

#include "Classes/Economy/ChestInfoModel.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_openChestSystem.h"

// One of the player's slots, as the server tells it, and the chest that waits there. Times are the
// server's.
struct UserChestInfoModel : NetModelSpace::UserChestInfoModel {
    enum OpenState { waiting, unlocking, ready };

    ChestInfoModel chest;
    // The player has yet to see how it arrives.
    bool isJustInserted = false;

    UserChestInfoModel() = default;
    explicit UserChestInfoModel(const NetModelSpace::UserChestInfoModel& told);

    bool holdsChest() const { return isUnlocked && hasChest; }
    bool isUnlockedSlotYetNoChest() const { return isUnlocked && !hasChest; }
    OpenState getChestOpenStateWhenHasChest() const;
    // The whole time for one that waits; -1 without a chest.
    int getLeftedTimeInSecondsToUnlock() const;
    int openNowNeededDiamonsCount() const;
};
