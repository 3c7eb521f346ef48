#pragma once

#include "Classes/NetSystem/Requests/SocketSendMsgUtils_abstract.h"

#include <vector>

namespace NetModelSpace {

// One entrant of the tournament.
struct TournamentInfoModel {
    int teamId = 0, nameId = 0; // nameId: the computer opponent
    int rank = 0, male = 0;
    int enemyId = 0; // the place of whom he meets
    std::vector<int> scoreRounds;
    MODEL_FIELDS(teamId, nameId, rank, male, enemyId, scoreRounds)
};

// Who came to a place of the knock-out.
struct TournamentTeamInfoModel {
    int team = 0, ID = 0;
    int teamid = 0; // his place among the entrants
    MODEL_FIELDS(team, ID, teamid)
};

} // namespace NetModelSpace

// The player's tournament on the server: its entrants, and the knock-out.
class SocketSendMsgUtils_TournamentInfo : public SocketSendMsgUtils_abstract {
public:
    using Entrants = std::vector<NetModelSpace::TournamentInfoModel>;

    static void
    sendMsg_getAllTournamentInfo(const std::string& event,
                                 const std::function<void(bool success, const Entrants&)>& done);
    static void sendMsg_updateTournamentInfo(const std::string& event, const Entrants& entrants,
                                             const std::function<void(bool success)>& done);
};

class SocketSendMsgUtils_TournamentTeamInfo : public SocketSendMsgUtils_abstract {
public:
    using Places = std::vector<NetModelSpace::TournamentTeamInfoModel>;

    static void
    sendMsg_getAllTournamentTeamInfo(const std::string& event,
                                     const std::function<void(bool success, const Places&)>& done);
    static void sendMsg_updateTournamentTeamInfo(const std::string& event, const Places& places,
                                                 const std::function<void(bool success)>& done);
};
