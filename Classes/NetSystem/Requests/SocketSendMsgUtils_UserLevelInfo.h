#pragma once

#include "Classes/NetSystem/Requests/SocketSendMsgUtils_abstract.h"

#include <vector>

namespace NetModelSpace {

// How far the player is with a level of a season's map.
struct UserLevelInfo {
    int ID = 0;
    int FinishState = 0; // 1: won, 2: its reward is taken, too
    int ProgressReward = 0;
    MODEL_FIELDS(ID, FinishState, ProgressReward)
};

} // namespace NetModelSpace

// The player's way through a season's map, on the server. Every season has its table there.
class SocketSendMsgUtils_UserLevelInfo : public SocketSendMsgUtils_abstract {
public:
    using Levels = std::vector<NetModelSpace::UserLevelInfo>;

    // By ID.
    static void sendMsg_UserLevelInfo_getModelsArray(
        const std::string& event, const std::string& table,
        const std::function<void(bool success, const Levels& levels)>& done);
    static void sendMsg_UserTrophy_updateModels(const std::string& event, const std::string& table,
                                                const Levels& levels,
                                                const std::function<void(bool success)>& done);
};
