#pragma once

#include "Classes/DataStore/SkillTables.h"

#include <functional>
#include <string>
#include <vector>

// The player's skills on the server.
// NOT_BUILT_YET: the connection to the game's server; every request fails.
class SocketSendMsgUtils_UserSkillInfo {
public:
    using Received = std::function<void(bool success, const std::vector<UserSkillBaseInfo>& rows)>;

    static void sendMsg_UserSkillInfo_getAllModelsArray(const std::string& /*event*/,
                                                        const Received& done)
    {
        done(false, {});
    }
    static void sendMsg_UserSkillInfo_setToServer(const std::string& /*event*/, int /*ID*/,
                                                  const std::string& /*column*/, int /*value*/,
                                                  const std::function<void(bool success)>& done)
    {
        if (done)
            done(false);
    }
};
