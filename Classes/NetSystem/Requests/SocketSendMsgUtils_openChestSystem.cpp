#include "Classes/NetSystem/Requests/SocketSendMsgUtils_openChestSystem.h"

#include "Classes/DataStore/ItemTables.h"
#include "Classes/Goals/TrophyFacadeTools.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"

#include <algorithm>

namespace NetModelSpace {

struct OpenChestParameter {
    int chestId;
    MODEL_FIELDS(chestId)
};

struct ChestHolder {
    int holderId, openChestType = 0;
    MODEL_FIELDS(holderId, openChestType)
};

struct SpeedOpenChestParameter {
    int holderId, tSeconds;
    MODEL_FIELDS(holderId, tSeconds)
};

struct Data_userChestInfoModels {
    std::vector<UserChestInfoModel> userChestInfoModels;
    MODEL_FIELDS(userChestInfoModels)
};

} // namespace NetModelSpace

using namespace NetModelSpace;
using Senders = SocketSendMsgUtils_openChestSystem;

namespace {

constexpr int slotCount = 5;

bool isPossible(const UserChestInfoModel& slot)
{
    return slot.holderId >= 0 && slot.holderId < slotCount && slot.startOpenTime >= 0 &&
           slot.chestId >= 0 && slot.diamondNum >= 0;
}

bool isPossible(const SpecificEquip& item)
{
    return item.equipId >= 0 && item.equipType >= 0 && item.equipType < itemKindCount &&
           item.blocksNum >= 0;
}

bool isPossible(const Cost& cost)
{
    return cost.coinsNum >= 0 && cost.ticketsNum >= 0 && cost.diamondsNum >= 0;
}

bool isPossible(const OpenChest& content)
{
    return content.costDiamonds >= 0 &&
           isPossible(Cost{content.coinsNum, content.ticketsNum, content.diamondsNum}) &&
           std::ranges::all_of(content.specificEquips,
                               [](const SpecificEquip& item) { return isPossible(item); });
}

// An answer that can't be is a failure.
template <class Reply> auto checked(const std::function<void(bool, const Reply&)>& done)
{
    return [done](bool success, const Reply& reply) {
        success = success && isPossible(reply);
        answer(done, success, success ? reply : Reply());
    };
}

// Once it is open, what `done` sends and what counts for trophies leave together.
auto openedWith(const std::string& batch, bool mayCost, const Senders::Opened& done)
{
    return checked<OpenChest>([batch, mayCost, done](bool success, const OpenChest& content) {
        if (!success) {
            answer(done, false, content);
            return;
        }
        WWebSocketUtils::sendTogether(
            batch,
            [&] {
                answer(done, true, content);
                if (mayCost)
                    TrophyFacadeTools::deltaAddCount_network(TrophyFacadeTools::spentDiamonds,
                                                             content.costDiamonds, {});
                TrophyFacadeTools::deltaAddCount_network(TrophyFacadeTools::openedChests, 1, {});
            },
            {});
    });
}

} // namespace

void Senders::sendMsg_getUserChestInfoModelsArray(
    const std::string& event, const std::function<void(bool, const std::vector<Slot>&)>& done)
{
    ask<Data_userChestInfoModels>("306", event, EmptyModel(), [done](bool success, auto reply) {
        std::erase_if(reply.userChestInfoModels,
                      [](const Slot& slot) { return !isPossible(slot); });
        answer(done, success, reply.userChestInfoModels);
    });
}

void Senders::sendMsg_insertChest(const std::string& event, int chest, const SlotChanged& done)
{
    ask<Slot>("303", event, OpenChestParameter{chest}, checked(done));
}

void Senders::sendMsg_startUnlockChest(const std::string& event, int slot, const SlotChanged& done)
{
    ask<Slot>("304", event, ChestHolder{slot}, checked(done));
}

void Senders::sendMsg_speedOpenChest(const std::string& event, int slot, int seconds,
                                     const std::function<void(bool)>& done)
{
    tell("307", event, SpeedOpenChestParameter{slot, seconds}, done);
}

void Senders::sendMsg_unlockChestSlot(const std::string& event, int slot,
                                      const std::function<void(bool, const UnlockChestSlot&)>& done)
{
    ask<UnlockChestSlot>("305", event, ChestHolder{slot}, [done](bool success, const auto& reply) {
        success = success && reply.status && isPossible(reply.cost);
        answer(done, success, success ? reply : UnlockChestSlot());
    });
}

void Senders::sendMsg_openChestAtMenuChestScene(const std::string& event, int slot,
                                                const Opened& done)
{
    ask<OpenChest>("302", event, ChestHolder{slot},
                   openedWith("openChestAtMenuChestScene_TROPHY", true, done));
}

void Senders::sendMsg_openChestDirectly(const std::string& event, int chest, const Opened& done)
{
    ask<OpenChest>("301", event, OpenChestParameter{chest},
                   openedWith("openChestDirectlyV1_TROPHY", false, done));
}
