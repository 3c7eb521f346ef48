/*
 * Reads and replaces two lists on the server, the entrants and the places of the knock-out. Each
 * list has one command to fetch it and one to send it, and both use the same container model. Rows
 * pass through unchecked and in the order they came.
 */
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_TournamentInfo.h"

namespace NetModelSpace {

// Gives the list a name, which is its key in the JSON. The reply of 1001 and the question of 1003
// share it, so renaming the member breaks both.
struct TournamentInfoModelsContainer {
    std::vector<TournamentInfoModel> tournamentInfoModels;
    MODEL_FIELDS(tournamentInfoModels)
};

struct TournamentTeamInfoModelsContainer {
    std::vector<TournamentTeamInfoModel> tournamentTeamInfoModels;
    MODEL_FIELDS(tournamentTeamInfoModels)
};

} // namespace NetModelSpace

using namespace NetModelSpace;

void SocketSendMsgUtils_TournamentInfo::sendMsg_getAllTournamentInfo(
    const std::string& event, const std::function<void(bool, const Entrants&)>& done)
{
    ask<TournamentInfoModelsContainer>("1001", event, EmptyNameModel(),
                                       [done](bool success, const auto& reply) {
                                           // After a failure `reply` is a default container, so
                                           // the list is empty. Only `success` tells that from a
                                           // tournament without entrants.
                                           answer(done, success, reply.tournamentInfoModels);
                                       });
}

void SocketSendMsgUtils_TournamentInfo::sendMsg_updateTournamentInfo(
    const std::string& event, const Entrants& entrants, const std::function<void(bool)>& done)
{
    tell("1003", event, TournamentInfoModelsContainer{entrants}, done);
}

void SocketSendMsgUtils_TournamentTeamInfo::sendMsg_getAllTournamentTeamInfo(
    const std::string& event, const std::function<void(bool, const Places&)>& done)
{
    ask<TournamentTeamInfoModelsContainer>(
        "1002", event, EmptyNameModel(), [done](bool success, const auto& reply) {
            answer(done, success, reply.tournamentTeamInfoModels);
        });
}

void SocketSendMsgUtils_TournamentTeamInfo::sendMsg_updateTournamentTeamInfo(
    const std::string& event, const Places& places, const std::function<void(bool)>& done)
{
    // The caller's whole list goes out, not just the places that changed.
    tell("1004", event, TournamentTeamInfoModelsContainer{places}, done);
}
