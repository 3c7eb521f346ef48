#include "Classes/NetSystem/Connection/NetCommonUtils.h"

#include "Classes/Core/PopUpLayer.h"
#include "Classes/Platform/ADSdk.h"
#include "engine/data/Json.h"
#include "engine/scene/Director.h"

using engine::Json;
using engine::Value;

namespace {

Value zeroOf(Value::Kind kind)
{
    switch (kind) {
    case Value::Kind::real:
        return Value(0.0f);
    case Value::Kind::doubleReal:
        return Value(0.0);
    case Value::Kind::boolean:
        return Value(false);
    case Value::Kind::text:
        return Value("");
    default:
        return Value(0);
    }
}

// Words and texts stay what the server sent; only a number follows the question.
Value readValue(const Json& json, Value::Kind kind)
{
    if (json.isBool())
        return Value(json.asBool());
    if (json.isString())
        return Value(json.asString());
    if (!json.isNumber())
        return zeroOf(kind);
    if (kind == Value::Kind::real)
        return Value(float(json.asDouble()));
    return kind == Value::Kind::doubleReal ? Value(json.asDouble()) : Value(json.asInt());
}

} // namespace

bool NetCommonUtils::checkNetworkSettings(int z)
{
    if (ADSdk::getInstance().isNetworkConnected())
        return ADSdk::getInstance().hasNetworkPermission();
    engine::Scene* scene = engine::Director::get().getRunningScene();
    if (!scene)
        return false;
    constexpr int noNetworkText = 671, asInFile = -1;
    PopUpLayer* notice = PopUpLayer::create(noNetworkText, asInFile, asInFile, asInFile);
    notice->buttonCallBack = [](auto button) {
        if (button == PopUpLayer::yes)
            ADSdk::getInstance().openNetworkSetting();
    };
    scene->addChild(notice, z);
    return false;
}

std::string NetCommonUtils::getClientToServerDataString(const std::vector<WPair>& values)
{
    if (values.empty())
        return R"({"emptyName":0})";
    std::string text;
    for (const auto& [key, value] : values) {
        text += text.empty() ? "{" : ",";
        text += Json(key).write() + ":";
        text += value.getType() == Value::Kind::text ? Json(value.asString()).write()
                                                     : value.asString();
    }
    return text + "}";
}

std::vector<WPair>
NetCommonUtils::getResultVectorFromJsonWithOriginalVector(const std::string& json,
                                                          const std::vector<WPair>& asked)
{
    const auto reply = Json::parse(json);
    if (!reply || !reply->isObject())
        return {};
    std::vector<WPair> values;
    for (const auto& [key, value] : asked)
        values.emplace_back(key, readValue((*reply)[key], value.getType()));
    return values;
}
