/*
 * Loads the player's trophies and reports progress on one of them. Loading asks for all rows,
 * drops impossible ones and sorts the rest by ID. Progress is sent as differences, and nothing
 * here changes a local copy, so that is left to the caller.
 */
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_UserTrophy.h"

#include <algorithm>

namespace NetModelSpace {

struct GetUserTrophy_c2s {
    int reqType = 1; // all
    MODEL_FIELDS(reqType)
};

struct GetUserTrophy_s2c {
    std::vector<UserTrophyNet> userTrophyNets;
    MODEL_FIELDS(userTrophyNets)
};

// Holds changes, not totals: a count that went from 5 to 7 is sent as 2.
struct DeltaUpdateUserTrophy_c2s {
    int ID, deltaCount, deltaStage;
    MODEL_FIELDS(ID, deltaCount, deltaStage)
};

} // namespace NetModelSpace

using namespace NetModelSpace;

namespace {

constexpr int stages = 3;

// A stage of 3 is valid, as all three rewards are then taken; 4 is not.
bool isImpossible(const UserTrophyNet& trophy)
{
    return trophy.ID < 0 || trophy.mCount < 0 || trophy.mStage < 0 || trophy.mStage > stages;
}

} // namespace

void SocketSendMsgUtils_UserTrophy::sendMsg_UserTrophy_getAllModelsArray(
    const std::string& event, const std::function<void(bool, const Trophies&)>& done)
{
    // Taken by value, so that the rows can be erased and sorted in place.
    ask<GetUserTrophy_s2c>("1501", event, GetUserTrophy_c2s(), [done](bool success, auto reply) {
        Trophies& trophies = reply.userTrophyNets;
        std::erase_if(trophies, isImpossible);
        std::ranges::sort(trophies, {}, &UserTrophyNet::ID);
        answer(done, success, trophies);
    });
}

void SocketSendMsgUtils_UserTrophy::sendMsg_UserTrophy_deltaAdd(
    const std::string& event, int ID, int count, int stage, const std::function<void(bool)>& done)
{
    tell("1502", event, DeltaUpdateUserTrophy_c2s{ID, count, stage}, done);
}
