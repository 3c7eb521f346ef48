#include "Classes/Platform/FacebookAnalytics.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Platform/ADSdk.h"
#include "engine/base/Log.h"
#include "engine/data/Json.h"
#include "engine/files/Files.h"

#include <cstdlib>
#include <map>
#include <utility>

using engine::Json;

namespace {
FacebookAnalytics* shared = nullptr;

std::string parameterName(const std::vector<EventData>& rows, EventParamsId parameter)
{
    for (const EventData& row : rows)
        if (row.ID == parameter)
            return row.Key;
    engine::log("the statistics' parameter %d has no name", parameter);
    return "";
}
} // namespace

FacebookAnalytics& FacebookAnalytics::SharedAnalyticsController()
{
    if (!shared)
        shared = new FacebookAnalytics();
    return *shared;
}

void FacebookAnalytics::PurgeAnalyticsController()
{
    if (shared)
        std::exchange(shared, nullptr)->release();
}

std::vector<EventData> FacebookAnalytics::getEventJson(swichJson file)
{
    std::vector<EventData> rows;
    const auto json = Json::parse(engine::files().readText(
        file == eventFile ? "ResourcesV300/EventJson.json" : "ResourcesV300/EventParamJson.json"));
    if (!json)
        return rows;
    for (const Json& from : json->elements()) {
        EventData& row = rows.emplace_back();
        row.ID = std::atoi(from["ID"].asString().c_str());
        row.EventName = from["EventName"].asString();
        row.Describe = from["Describe"].asString();
        row.Key = from["Key"].asString();
        row.SumType = std::atoi(from["SumType"].asString().c_str());
        row.Parms = split(from["Parms"].asString(), ",");
    }
    return rows;
}

std::string FacebookAnalytics::getEventName(EAnalyticsEventId event)
{
    for (const EventData& row : getEventJson(eventFile))
        if (row.ID == event)
            return row.EventName;
    engine::log("the event %d has no name, and is not counted", event);
    return "";
}

std::string FacebookAnalytics::getEventParamName(EventParamsId parameter)
{
    return parameterName(getEventJson(parameterFile), parameter);
}

std::string FacebookAnalytics::GetParamsJson()
{
    const auto names = getEventJson(parameterFile);
    Json json = Json::array();
    for (const AnalyticData& parameter : m_paramList)
        json.add(Json::object()
                     .set("key", parameterName(names, parameter.id))
                     .set("value", parameter.value));
    return json.write();
}

void FacebookAnalytics::AnalyticParamsBegin(EAnalyticsEventId event)
{
    m_paramList.clear();
    m_eventName = getEventName(event);
}

void FacebookAnalytics::PushAnalytic(EventParamsId parameter, const std::string& value)
{
    m_paramList.emplace_back(parameter, value);
}

void FacebookAnalytics::AnalyticParamsSumEnd(int value)
{
    const std::string json = GetParamsJson();
    m_paramList.clear();
    const std::string name = std::exchange(m_eventName, "");
    if (!name.empty())
        ADSdk::getInstance().eventAnalyisSumParms(name, json, value);
}

void FacebookAnalytics::AnalyticPushParam(EAnalyticsEventId event,
                                          const std::vector<AnalyticData>& parameters, int value)
{
    AnalyticParamsBegin(event);
    for (const AnalyticData& parameter : parameters)
        PushAnalytic(parameter.id, parameter.value);
    AnalyticParamsSumEnd(value);
}

void FacebookAnalytics::AnalyticPushParamWithUmeng(EAnalyticsEventId event,
                                                   const std::vector<AnalyticData>& parameters,
                                                   int value)
{
    AnalyticParamsBegin(event);
    const auto names = getEventJson(parameterFile);
    std::map<std::string, std::string> values;
    for (const AnalyticData& parameter : parameters) {
        PushAnalytic(parameter.id, parameter.value);
        values.emplace(parameterName(names, parameter.id), parameter.value);
    }
    ADSdk::getInstance().sendEventMap(m_eventName, values);
    AnalyticParamsSumEnd(value);
}

std::vector<AnalyticData> aboutPlayer(std::vector<AnalyticData> more)
{
    constexpr EventParamsId level = 1, rank = 2;
    const auto& player = Global::In().m_player;
    more.insert(more.begin(),
                {{level, std::to_string(GameDataBaseManager::getInstance().getUserLevel())},
                 {rank, std::to_string(player ? player->getRankLvl() : 1)}});
    return more;
}
