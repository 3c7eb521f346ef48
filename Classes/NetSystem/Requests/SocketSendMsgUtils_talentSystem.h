#pragma once

#include "engine/data/Model.h"

#include <functional>
#include <string>
#include <vector>

namespace NetModelSpace {

struct UserTalentInfo {
    int ID = 0;
    bool ActiveState = false, OwnState = false;
};

// What the server took for a talent.
struct Cost {
    int coinsNum = 0, ticketsNum = 0, diamondsNum = 0;
    MODEL_FIELDS(coinsNum, ticketsNum, diamondsNum)
};

struct LearnTalent {
    int talentID = 0;
    std::vector<int> talent;
    Cost cost;
    MODEL_FIELDS(talentID, talent, cost)
};

} // namespace NetModelSpace

// The player's talents on the server.
// NOT_BUILT_YET: the connection to the game's server; every request fails.
class SocketSendMsgUtils_talentSystem {
public:
    using Done = std::function<void(bool success)>;
    using Received = std::function<void(bool success,
                                        const std::vector<NetModelSpace::UserTalentInfo>& talents)>;
    using Learnt = std::function<void(bool success, const NetModelSpace::LearnTalent& reply)>;

    static void sendMsg_getAllTalentModelsArray(const std::string& /*event*/, const Received& done)
    {
        done(false, {});
    }
    // Which talents the player has seen: of all, or of those where that changed.
    static void sendMsg_setTalentActivateState_updateAllTalentModels(const std::string& /*event*/,
                                                                     const std::string& /*data*/,
                                                                     const Done& done)
    {
        if (done)
            done(false);
    }
    static void sendMsg_setTalentActivateState_updateActivateStateChangedTalentModels(
        const std::string& /*event*/, const std::string& /*data*/, const Done& done)
    {
        if (done)
            done(false);
    }
    static void sendMsg_learnTalent(const std::string& /*event*/, int /*talent*/,
                                    const Learnt& done)
    {
        done(false, {});
    }
};
