#include "Classes/NetSystem/Requests/SocketSendMsgUtils_userDefault.h"

using engine::Json;
using engine::Value;
using Senders = SocketSendMsgUtils_userDefault;

namespace {

Json toJson(const Value& value)
{
    switch (value.getType()) {
    case Value::Kind::boolean:
        return value.asBool();
    case Value::Kind::text:
        return value.asString();
    default:
        return value.asInt();
    }
}

// A key may stand twice.
Json toJson(const std::vector<WPair>& values)
{
    Json members;
    for (const WPair& pair : values)
        members.append(pair.key, toJson(pair.value));
    return members;
}

Value zeroOf(Value::Kind kind)
{
    return kind == Value::Kind::boolean ? Value(false)
           : kind == Value::Kind::text  ? Value("")
                                        : Value(0);
}

Value toValue(const Json& json, Value::Kind wanted)
{
    if (json.isBool())
        return Value(json.asBool());
    if (json.isString())
        return Value(json.asString());
    return json.isNumber() ? Value(json.asInt()) : zeroOf(wanted);
}

void get(const std::string& event, const std::vector<WPair>& wanted, const Senders::Received& done)
{
    Senders::askForText("406", event, toJson(wanted).write(),
                        [wanted, done](bool success, const std::string& data) {
                            const auto reply = Json::parse(data);
                            if (!success || !reply || !reply->isObject()) {
                                answer(done, false, std::vector<WPair>());
                                return;
                            }
                            std::vector<WPair> values = wanted;
                            for (WPair& pair : values)
                                pair.value = toValue((*reply)[pair.key], pair.value.getType());
                            answer(done, true, values);
                        });
}

} // namespace

void Senders::sendMsg_userDefaultSet(const std::string& event, const WPair& value, const Done& done,
                                     bool spinner)
{
    tell("401", event + "_set", toJson(std::vector{value}), done, {.spinner = spinner});
}

void Senders::sendMsg_userDefaultSet(const std::string& event, const std::vector<WPair>& values,
                                     const Done& done)
{
    if (!values.empty())
        tell("401", event + "_mulSet", toJson(values), done);
}

void Senders::sendMsg_userDefaultGet(const std::string& event, const WPair& wanted,
                                     const Received& done)
{
    get(event + "_mulGet1", {wanted}, done);
}

void Senders::sendMsg_userDefaultGet(const std::string& event, const std::vector<WPair>& wanted,
                                     const Received& done)
{
    get(event + "_mulGet4", wanted, done);
}
