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

void get(const std::string& command, const std::string& event, const std::vector<WPair>& wanted,
         const Senders::Received& done)
{
    Senders::askForText(command, event, toJson(wanted).write(),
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

// `text` is the default as JSON, `read` the member of the reply.
template <class Kind>
void getOne(const std::string& command, const std::string& event, const std::string& key,
            const std::string& text, const Kind& otherwise, Kind (*read)(const Json& member),
            const Senders::Found<Kind>& done)
{
    Senders::askForText(command, event, "{" + Json(key).write() + ":" + text + "}",
                        [=](bool success, const std::string& data) {
                            const auto reply = Json::parse(data);
                            const bool found = success && reply && reply->has(key);
                            answer(done, found, found ? read((*reply)[key]) : otherwise, otherwise);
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
    get("406", event + "_mulGet1", {wanted}, done);
}

void Senders::sendMsg_userDefaultGet(const std::string& event, const std::vector<WPair>& wanted,
                                     const Received& done)
{
    get("406", event + "_mulGet4", wanted, done);
}

void Senders::sendMsg_userDefaultDeltaSet(const std::string& event, const WPair& change,
                                          const Received& done)
{
    get("407", event + "_delta1", {change}, done);
}

void Senders::sendMsg_userDefaultDeltaSet(const std::string& event,
                                          const std::vector<WPair>& changes, const Received& done)
{
    get("407", event + "_delta4", changes, done);
}

void Senders::sendMsg_userDefaultGetInt(const std::string& event, const std::string& key,
                                        int otherwise, const Found<int>& done)
{
    getOne<int>(
        "402", event + "_getInt", key, std::to_string(otherwise), otherwise,
        [](const Json& member) { return member.asInt(); }, done);
}

void Senders::sendMsg_userDefaultGetString(const std::string& event, const std::string& key,
                                           const std::string& otherwise,
                                           const Found<std::string>& done)
{
    getOne<std::string>(
        "403", event + "_getStr", key, Json(otherwise).write(), otherwise,
        [](const Json& member) { return member.asString(); }, done);
}

void Senders::sendMsg_userDefaultGetFloat(const std::string& event, const std::string& key,
                                          float otherwise, const Found<float>& done)
{
    getOne<float>(
        "404", event + "_getFloat", key, std::to_string(otherwise), otherwise,
        [](const Json& member) { return float(member.asDouble()); }, done);
}

void Senders::sendMsg_userDefaultGetBool(const std::string& event, const std::string& key,
                                         bool otherwise, const Found<bool>& done)
{
    getOne<bool>(
        "405", event + "_getBool", key, otherwise ? "true" : "false", otherwise,
        [](const Json& member) { return member.asBool(); }, done);
}
