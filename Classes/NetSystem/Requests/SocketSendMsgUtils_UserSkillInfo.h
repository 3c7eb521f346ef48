#pragma once

#include "Classes/DataStore/ItemTables.h"
#include "Classes/DataStore/SkillTables.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_abstract.h"

#include <vector>

// The player's skills on the server.
class SocketSendMsgUtils_UserSkillInfo : public SocketSendMsgUtils_abstract {
public:
    using Done = std::function<void(bool success)>;
    using Received = std::function<void(bool success, const std::vector<UserSkillBaseInfo>& rows)>;

    // The server knows nothing of unlocking: all come locked.
    static void sendMsg_UserSkillInfo_getAllModelsArray(const std::string& event,
                                                        const Received& done);
    static void sendMsg_UserSkillInfo_setToServer(const std::string& event, int ID,
                                                  const std::string& column, int value,
                                                  const Done& done);
    // The whole row
    static void sendMsg_UserSkillInfo_setToServer(const std::string& event,
                                                  EN_EQUIP_AND_SKILL_OPERATION_TYPE operation,
                                                  const UserSkillBaseInfo& row, const Done& done);
    // The IDs of skills that the player has now seen.
    static void sendMsg_UserSkillInfo_setToServerForActiveStates(const std::string& event,
                                                                 const std::vector<int>& IDs,
                                                                 const Done& done);
};
