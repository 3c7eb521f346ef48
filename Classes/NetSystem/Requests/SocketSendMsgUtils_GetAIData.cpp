/*
 * Requests an opponent by three numbers and lets the reply through only if each number in it is
 * usable. The isSound overloads walk the model field by field, and one bad value turns the whole
 * reply into a failure with a default AIData.
 */
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_GetAIData.h"

#include "Classes/NetSystem/Requests/SocketSendMsgUtils_abstract.h"

#include <cmath>

using namespace NetModelSpace;

namespace {

bool isSound(const std::string&)
{
    return true;
}
// Far beyond any table, and far from where a match's sums would overflow.
bool isSound(float number)
{
    // NaN fails as well, because the comparison is false. Whole numbers land here too, by
    // conversion.
    return std::abs(number) <= 1e6f;
}
// Nested models recurse through this template. The overloads above have to be declared first:
// argument-dependent lookup would not find them for a float or a string.
template <engine::Model T> bool isSound(const T& model)
{
    return std::apply([](const auto&... fields) { return (isSound(fields) && ...); },
                      model.modelFields());
}

} // namespace

void SocketSendMsgUtils_GetAIData::sendMsg_getAIData(const std::string& event, int behaviour,
                                                     int property, int dress, const Received& done)
{
    SocketSendMsgUtils_abstract::ask<AIData>("1202", event,
                                             AIDataRequestModel{behaviour, property, dress},
                                             [done](bool success, const AIData& data) {
                                                 const bool sound = success && isSound(data);
                                                 answer(done, sound, sound ? data : AIData());
                                             });
}
