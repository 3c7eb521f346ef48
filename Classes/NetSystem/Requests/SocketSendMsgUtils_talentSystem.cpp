#include "Classes/NetSystem/Requests/SocketSendMsgUtils_talentSystem.h"

using namespace NetModelSpace;
using Senders = SocketSendMsgUtils_talentSystem;

namespace NetModelSpace {

struct LearnTalentParameter {
    int talent_id;
    MODEL_FIELDS(talent_id)
};

} // namespace NetModelSpace

namespace {

// The element's position is the talent's ID: one that can't be read still counts.
std::vector<UserTalentInfo> readTalents(const std::string& data)
{
    std::vector<UserTalentInfo> talents;
    const auto rows = engine::Json::parse(data);
    if (!rows || !rows->isArray())
        return talents;
    for (int ID = 0; ID < int(rows->size()); ++ID)
        if (const engine::Json& row = (*rows)[ID]; row.isArray())
            talents.push_back({ID, row[0].asInt() != 0, row[1].asInt() != 0});
    return talents;
}

void tellSeen(const char* command, const std::string& event, const std::string& data,
              const Senders::Done& done)
{
    Senders::askWithText<FromServerDefaultModel>(
        command, event, data,
        [done](bool success, const auto& reply) { answer(done, success && reply.status); },
        inPassing);
}

} // namespace

void Senders::sendMsg_getAllTalentModelsArray(const std::string& event, const Received& done)
{
    askForText("501", event, engine::writeModel(EmptyNameModel()),
               [done](bool success, const std::string& data) {
                   answer(done, success, readTalents(success ? data : ""));
               });
}

void Senders::sendMsg_learnTalent(const std::string& event, int talent, const Learnt& done)
{
    ask<LearnTalent>("504", event, LearnTalentParameter{talent},
                     [done, talent](bool success, LearnTalent reply) {
                         if (success)
                             reply.talentID = talent;
                         answer(done, success, reply);
                     });
}

void Senders::sendMsg_setTalentActivateState_updateAllTalentModels(const std::string& event,
                                                                   const std::string& data,
                                                                   const Done& done)
{
    tellSeen("502", event, data, done);
}

void Senders::sendMsg_setTalentActivateState_updateActivateStateChangedTalentModels(
    const std::string& event, const std::string& data, const Done& done)
{
    tellSeen("503", event, data, done);
}
