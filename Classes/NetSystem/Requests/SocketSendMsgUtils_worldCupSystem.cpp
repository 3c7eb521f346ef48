#include "Classes/NetSystem/Requests/SocketSendMsgUtils_worldCupSystem.h"

namespace NetModelSpace {

struct UserCountryTeamModel {
    int ID = 0, ranking = 0, integral = 0, AiID = 0, Pos = 0;
    MODEL_FIELDS(ID, ranking, integral, AiID, Pos)
};

struct Data_userCountryTeamModels {
    std::vector<UserCountryTeamModel> userCountryTeamModels;
    MODEL_FIELDS(userCountryTeamModels)
};

struct UserTeamUnlockModel {
    int ID = 0;
    std::string TeamName;
    bool WEST = false, SEA = false, EAST = false, WORLD = false, isUnlock = false;
    MODEL_FIELDS(ID, TeamName, WEST, SEA, EAST, WORLD, isUnlock)
};

struct Data_userTeamUnlockModels {
    std::vector<UserTeamUnlockModel> userTeamUnlockModels;
    MODEL_FIELDS(userTeamUnlockModels)
};

template <class Change> struct ChangeList {
    std::vector<Change> dataVec;
    MODEL_FIELDS(dataVec)
};

struct UnlockArea {
    int id;
    std::string area;
    MODEL_FIELDS(id, area)
};

} // namespace NetModelSpace

using namespace NetModelSpace;
using Senders = SocketSendMsgUtils_worldCupSystem;

namespace {

constexpr int countryTeams = 16, mostTeams = 100;

bool isPossible(const UserCountryTeamModel& team)
{
    return team.ID >= 0 && team.ID < countryTeams && team.Pos >= 0 && team.Pos < countryTeams;
}

} // namespace

void Senders::sendMsg_UserCountryTeam_getAllModelsArray(
    const std::string& event,
    const std::function<void(bool, const std::vector<WorldCupCountryTeam>&)>& done)
{
    ask<Data_userCountryTeamModels>(
        "601", event, EmptyModel(), [done](bool success, const auto& reply) {
            std::vector<WorldCupCountryTeam> teams;
            for (const UserCountryTeamModel& team : reply.userCountryTeamModels)
                if (isPossible(team) && teams.size() < countryTeams)
                    teams.push_back({team.ID, team.ranking, team.integral, team.AiID, team.Pos});
            answer(done, success, teams);
        });
}

void Senders::sendMsg_UserCountryTeam_setSqlData(const std::string& event,
                                                 const std::vector<UserCountryTeamSetSqlData>& data,
                                                 const Done& done)
{
    tell("602", event, ChangeList<UserCountryTeamSetSqlData>{data}, done);
}

void Senders::sendMsg_UserCountryTeam_setSqlData(const std::string& event,
                                                 const std::string& column, int value, int team,
                                                 const Done& done)
{
    tell("602", event,
         engine::Json().append("id", team).append("value", value).append("name", column), done);
}

void Senders::sendMsg_UserCountryTeam_setScore(const std::string& event,
                                               const std::vector<UserCountryTeamSetScore>& scores,
                                               const Done& done)
{
    tell("604", event, ChangeList<UserCountryTeamSetScore>{scores}, done);
}

void Senders::sendMsg_UserCountryTeam_setScore(const std::string& event, int points, int place,
                                               const Done& done)
{
    tell("604", event, engine::Json().append("id", place).append("value", points), done);
}

void Senders::sendMsg_UserCountryTeam_clearData(const std::string& event, const Done& done)
{
    tell("603", event, EmptyNameModel(), done);
}

void Senders::sendMsg_UserTeamUnlock_getAllModelsArray(
    const std::string& event,
    const std::function<void(bool, const std::vector<WorldCupTeamUnlock>&)>& done)
{
    ask<Data_userTeamUnlockModels>(
        "701", event, EmptyModel(), [done](bool success, const auto& reply) {
            std::vector<WorldCupTeamUnlock> teams;
            for (const UserTeamUnlockModel& team : reply.userTeamUnlockModels)
                if (team.ID >= 0 && teams.size() < mostTeams)
                    teams.push_back({team.ID, team.TeamName, team.isUnlock, team.WEST, team.SEA,
                                     team.EAST, team.WORLD});
            answer(done, success, teams);
        });
}

void Senders::sendMsg_UserTeamUnlock_setUnlock(const std::string& event, const std::string& area,
                                               int team, const Done& done)
{
    tell("702", event, UnlockArea{team, area}, done);
}
