#include "Classes/NetSystem/Requests/SocketSendMsgUtils_UserSkillInfo.h"

#include "Classes/DataStore/ItemTables.h"

#include <map>

namespace NetModelSpace {

struct UserSkillInfoModel {
    int ID = 0, Level = 0;
    int UseState = 0, ActiveState = 0, OwnState = 0, BuyState = 0;
    int SkillPoints = 0;
    MODEL_FIELDS(ID, Level, UseState, ActiveState, OwnState, BuyState, SkillPoints)
};

struct Data_userSkillInfoModels {
    std::vector<UserSkillInfoModel> userInfoModels;
    MODEL_FIELDS(userInfoModels)
};

} // namespace NetModelSpace

using namespace NetModelSpace;
using Senders = SocketSendMsgUtils_UserSkillInfo;

namespace {

const char* const table = "UserSkillInfo";
constexpr int mostSkills = 1000;

int operationFor(const std::string& column)
{
    using enum EN_EQUIP_AND_SKILL_OPERATION_TYPE;
    return static_cast<int>(column == "OwnState"   ? own
                            : column == "UseState" ? setUseState
                            : column == "Level"    ? upgrade
                                                   : setActiveState);
}

} // namespace

void Senders::sendMsg_UserSkillInfo_getAllModelsArray(const std::string& event,
                                                      const Received& done)
{
    ask<Data_userSkillInfoModels>(
        "711", event, RequestNameModel{table}, [done](bool success, const auto& reply) {
            std::vector<UserSkillBaseInfo> rows;
            for (const UserSkillInfoModel& row : reply.userInfoModels)
                if (row.ID >= 0 && row.ID < mostSkills)
                    rows.push_back({row.ID, row.Level, row.UseState, row.ActiveState, row.OwnState,
                                    0, row.BuyState, row.SkillPoints});
            answer(done, success, rows);
        });
}

void Senders::sendMsg_UserSkillInfo_setToServer(const std::string& event, int ID,
                                                const std::string& column, int value,
                                                const Done& done)
{
    engine::Json row;
    row.append("opt_type", operationFor(column)).append("ID", ID).append(column, value);
    tell("712", event, engine::Json().append(table, row), done);
}

void Senders::sendMsg_UserSkillInfo_setToServerForActiveStates(const std::string& event,
                                                               const std::vector<int>& IDs,
                                                               const Done& done)
{
    tell("713", event, std::map<std::string, std::vector<int>>{{table, IDs}}, done);
}
