#pragma once

#include "Classes/NetSystem/Requests/Cost.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_abstract.h"

#include <vector>

namespace NetModelSpace {

// One of the places where chests wait.
struct UserChestInfoModel {
    int holderId = 0; // from 0
    bool hasChest = false;
    int startOpenTime = 0; // seconds since 1970; 0: not started
    int chestId = 0;
    bool isUnlocked = false;
    int diamondNum = 0; // the price of a locked place
    MODEL_FIELDS(holderId, hasChest, startOpenTime, chestId, isUnlocked, diamondNum)
};

// An item out of a chest. One that the player had already becomes upgrade blocks.
struct SpecificEquip {
    int equipId = 0, equipType = 0;
    bool transToBlocks = false;
    int blocksNum = 0;
    MODEL_FIELDS(equipId, equipType, transToBlocks, blocksNum)
};

// What a chest cost and held. The server has granted it already.
struct OpenChest {
    int costDiamonds = 0, coinsNum = 0, diamondsNum = 0, ticketsNum = 0;
    std::vector<SpecificEquip> specificEquips;
    MODEL_FIELDS(costDiamonds, coinsNum, diamondsNum, ticketsNum, specificEquips)
};

struct UnlockChestSlot {
    bool status = false;
    Cost cost;
    MODEL_FIELDS(status, cost)
};

} // namespace NetModelSpace

// The player's chests on the server.
class SocketSendMsgUtils_openChestSystem : public SocketSendMsgUtils_abstract {
public:
    using Slot = NetModelSpace::UserChestInfoModel;
    using SlotChanged = std::function<void(bool success, const Slot& slot)>;
    using Opened = std::function<void(bool success, const NetModelSpace::OpenChest& content)>;

    // Five, in order.
    static void sendMsg_getUserChestInfoModelsArray(
        const std::string& event,
        const std::function<void(bool success, const std::vector<Slot>& slots)>& done);
    static void sendMsg_insertChest(const std::string& event, int chest, const SlotChanged& done);
    static void sendMsg_startUnlockChest(const std::string& event, int slot,
                                         const SlotChanged& done);
    static void sendMsg_speedOpenChest(const std::string& event, int slot, int seconds,
                                       const std::function<void(bool success)>& done);
    static void sendMsg_unlockChestSlot(
        const std::string& event, int slot,
        const std::function<void(bool success, const NetModelSpace::UnlockChestSlot& reply)>& done);

    // One that waits in a place, and one that never did. What `done` sends leaves together with
    // what the opening counts for trophies.
    static void sendMsg_openChestAtMenuChestScene(const std::string& event, int slot,
                                                  const Opened& done);
    static void sendMsg_openChestDirectly(const std::string& event, int chest, const Opened& done);
};
