#pragma once

#include "Classes/NetSystem/Requests/SocketSendMsgUtils_abstract.h"

#include <vector>

namespace NetModelSpace {

// How far the player is with a trophy. Three stages, each with a reward; mStage counts those taken.
struct UserTrophyNet {
    int ID = 0, mCount = 0, mStage = 0;
    MODEL_FIELDS(ID, mCount, mStage)
};

} // namespace NetModelSpace

// The player's trophies on the server.
class SocketSendMsgUtils_UserTrophy : public SocketSendMsgUtils_abstract {
public:
    using Trophies = std::vector<NetModelSpace::UserTrophyNet>;

    // By ID. Rows that can't be a trophy's are left out.
    static void sendMsg_UserTrophy_getAllModelsArray(
        const std::string& event,
        const std::function<void(bool success, const Trophies& trophies)>& done);
    static void sendMsg_UserTrophy_deltaAdd(const std::string& event, int ID, int count, int stage,
                                            const std::function<void(bool success)>& done);
};
