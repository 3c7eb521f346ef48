#pragma once

#include "Classes/DataStore/WorldCupTables.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_abstract.h"

#include <vector>

namespace NetModelSpace {

// A column of one country's team, "AiID" or "Pos", and its new value.
struct UserCountryTeamSetSqlData {
    int ID = 0, value = 0;
    std::string name;
    MODEL_FIELDS(ID, value, name)
};

// The points of the team at a place of the schedule.
struct UserCountryTeamSetScore {
    int ID = 0, value = 0;
    MODEL_FIELDS(ID, value)
};

} // namespace NetModelSpace

// The player's world cup on the server.
class SocketSendMsgUtils_worldCupSystem : public SocketSendMsgUtils_abstract {
public:
    using Done = std::function<void(bool success)>;

    static void sendMsg_UserCountryTeam_getAllModelsArray(
        const std::string& event,
        const std::function<void(bool success, const std::vector<WorldCupCountryTeam>& teams)>&
            done);
    static void sendMsg_UserCountryTeam_setSqlData(
        const std::string& event, const std::vector<NetModelSpace::UserCountryTeamSetSqlData>& data,
        const Done& done);
    static void sendMsg_UserCountryTeam_setSqlData(const std::string& event,
                                                   const std::string& column, int value, int team,
                                                   const Done& done);
    static void sendMsg_UserCountryTeam_setScore(
        const std::string& event, const std::vector<NetModelSpace::UserCountryTeamSetScore>& scores,
        const Done& done);
    static void sendMsg_UserCountryTeam_setScore(const std::string& event, int points, int place,
                                                 const Done& done);
    // All points
    static void sendMsg_UserCountryTeam_clearData(const std::string& event, const Done& done);

    static void sendMsg_UserTeamUnlock_getAllModelsArray(
        const std::string& event,
        const std::function<void(bool success, const std::vector<WorldCupTeamUnlock>& teams)>&
            done);
    // "WEST", "SEA", "EAST", "WORLD"; or "isUnlock" for the team itself.
    static void sendMsg_UserTeamUnlock_setUnlock(const std::string& event, const std::string& area,
                                                 int team, const Done& done);
};
