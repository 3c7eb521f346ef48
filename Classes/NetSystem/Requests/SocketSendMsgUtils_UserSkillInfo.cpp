/*
 * Moves the player's skills between the server's rows and UserSkillBaseInfo. Loading goes through
 * a wire model of its own, which is then checked and copied row by row. Saving has three forms:
 * one column of a skill, a whole row with the kind of operation, or a bare list of IDs. All of
 * them name the same table, and the first two share command 712.
 */
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_UserSkillInfo.h"

#include "Classes/NetSystem/Requests/SocketSendMsgUtils_Equip_Common.h"

#include <map>

namespace NetModelSpace {

// The row as it travels. The order of the members matters, since the sender of whole rows fills
// them by position. opt_type means something only on the way out; loading ignores it.
struct UserSkillInfoModel {
    int opt_type = 0, ID = 0, Level = 0;
    int UseState = 0, ActiveState = 0, OwnState = 0, UnlockState = 0, BuyState = 0;
    int SkillPoints = 0;
    MODEL_FIELDS(opt_type, ID, Level, UseState, ActiveState, OwnState, UnlockState, BuyState,
                 SkillPoints)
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
// Bounds the IDs accepted from the server: 0 to 999.
constexpr int mostSkills = 1000;

} // namespace

void Senders::sendMsg_UserSkillInfo_getAllModelsArray(const std::string& event,
                                                      const Received& done)
{
    ask<Data_userSkillInfoModels>(
        "711", event, RequestNameModel{table}, [done](bool success, const auto& reply) {
            std::vector<UserSkillBaseInfo> rows;
            // A row with an ID out of range is skipped without failing the rest. The other values
            // are copied unchecked, and the server's order is kept.
            for (const UserSkillInfoModel& row : reply.userInfoModels)
                if (row.ID >= 0 && row.ID < mostSkills)
                    rows.push_back({row.ID, row.Level, row.UseState, row.ActiveState, row.OwnState,
                                    0, row.BuyState, row.SkillPoints});
            // After a failure the reply holds no rows, so `rows` is empty too.
            answer(done, success, rows);
        });
}

void Senders::sendMsg_UserSkillInfo_setToServer(const std::string& event, int ID,
                                                const std::string& column, int value,
                                                const Done& done)
{
    // The shared helper for equipment builds the question, so skills follow the same format for a
    // change of one column.
    tell("712", event, SocketSendMsgUtils_Equip_Common::columnChange(table, ID, column, value),
         done);
}

void Senders::sendMsg_UserSkillInfo_setToServer(const std::string& event,
                                                EN_EQUIP_AND_SKILL_OPERATION_TYPE operation,
                                                const UserSkillBaseInfo& row, const Done& done)
{
    // Unlike loading, this passes UnlockState on as the caller has it.
    const UserSkillInfoModel model{static_cast<int>(operation),
                                   row.ID,
                                   row.Level,
                                   row.UseState,
                                   row.ActiveState,
                                   row.OwnState,
                                   row.UnlockState,
                                   row.BuyState,
                                   row.SkillPoints};
    // The table's name is the key around the row, as in {"UserSkillInfo":{...}}.
    tell("712", event, std::map<std::string, UserSkillInfoModel>{{table, model}}, done);
}

void Senders::sendMsg_UserSkillInfo_setToServerForActiveStates(const std::string& event,
                                                               const std::vector<int>& IDs,
                                                               const Done& done)
{
    // IDs 3 and 7 go out as {"UserSkillInfo":[3,7]}. This is the one request here that does not
    // use the default send options.
    tell("713", event, std::map<std::string, std::vector<int>>{{table, IDs}}, done, inPassing);
}
