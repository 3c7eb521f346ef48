#pragma once

#include "Classes/NetSystem/Requests/Cost.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_abstract.h"

#include <vector>

namespace NetModelSpace {

struct UserTalentInfo {
    int ID = 0;
    bool ActiveState = false, OwnState = false;
};

struct LearnTalent {
    int talentID = 0;
    std::vector<int> talent;
    Cost cost;
    MODEL_FIELDS(talentID, talent, cost)
};

} // namespace NetModelSpace

// The player's talents on the server.
class SocketSendMsgUtils_talentSystem : public SocketSendMsgUtils_abstract {
public:
    using Done = std::function<void(bool success)>;
    using Received = std::function<void(bool success,
                                        const std::vector<NetModelSpace::UserTalentInfo>& talents)>;
    using Learnt = std::function<void(bool success, const NetModelSpace::LearnTalent& reply)>;

    static void sendMsg_getAllTalentModelsArray(const std::string& event, const Received& done);
    // The server takes the price, and tells what it was.
    static void sendMsg_learnTalent(const std::string& event, int talent, const Learnt& done);
    // Which talents the player has seen: of all, or of those where that changed. Nobody waits for
    // it.
    static void sendMsg_setTalentActivateState_updateAllTalentModels(const std::string& event,
                                                                     const std::string& data,
                                                                     const Done& done);
    static void sendMsg_setTalentActivateState_updateActivateStateChangedTalentModels(
        const std::string& event, const std::string& data, const Done& done);
};
