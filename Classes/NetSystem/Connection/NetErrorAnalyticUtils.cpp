#include "Classes/NetSystem/Connection/NetErrorAnalyticUtils.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/VersionCodes.h"
#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "Classes/NetSystem/Connection/NetRequestAnim_singleton.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "engine/data/Json.h"

namespace {

constexpr std::size_t longestDetails = 128;
constexpr int firstOwnCode = 1000;
constexpr EAnalyticsEventId httpRequestTime = 62, socketRequestTime = 63;

std::string osType()
{
    return Global::getOsTypeString(Global::EN_OPERATING_SYSTEM_TYPE::android);
}

std::string versions()
{
    return std::to_string(dataVersion) + "_" + osType() + "_" + std::to_string(netCodeVersion);
}

std::string roll()
{
    return "r=" + std::to_string(NetRequestAnim_singleton::getInstance().getCountOfRequest());
}

// Of the last message sent with an id; its texts in quotes, "" before the first one.
struct LastMessage {
    std::string command, event;
    int id = -1;

    LastMessage()
    {
        const auto message = engine::Json::parse(WWebSocketUtils::getLastMsgWithIdSended());
        if (!message)
            return;
        command = (*message)["header"]["cmd"].write();
        event = (*message)["header"]["event_name"].write();
        id = (*message)["msgId"].asInt(-1);
    }
};

void report(int code, const std::string& details, const std::string& extraInfo = "")
{
    std::map<std::string, std::string> values = {{"Details", details.substr(0, longestDetails)}};
    if (!extraInfo.empty())
        values["ExtraInfo"] = extraInfo;
    ADSdk::getInstance().sendEventMap(std::to_string(code), values);
}

void reportTime(EAnalyticsEventId event, const std::string& kind, const std::string& name, int code,
                int seconds, int timeOuts)
{
    const char* const span = seconds < 5    ? "[0,5)"
                             : seconds < 10 ? "[5,10)"
                             : seconds < 20 ? "[10,20)"
                                            : "(20,?)";
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        event,
        {{86, kind},
         {87, name},
         {88, HttpDataManager::getCountryCode()},
         {89, span},
         {90, std::to_string(timeOuts)},
         {91, osType()},
         {92, std::to_string(dataVersion)},
         {93, std::to_string(netCodeVersion)},
         {94, std::to_string(code)}},
        0);
}

} // namespace

void NetErrorAnalyticUtils::sendEvent(int code, const std::string& where,
                                      const std::string& extraInfo)
{
    if (code < firstOwnCode)
        return;
    const LastMessage last;
    report(code, roll() + versions() + "_" + last.event + "_" + last.command + "_" + where,
           extraInfo);
}

void NetErrorAnalyticUtils::sendEvent_wrongMsgId(const std::string& command,
                                                 const std::string& event, int id, int lastSentId,
                                                 int lastReceivedId)
{
    const LastMessage last;
    report(2040, "l=" + std::to_string(lastReceivedId) + "_c=" + std::to_string(lastSentId) + "_" +
                     roll() + "_" + versions() + "_ls=" + last.command + "_" +
                     std::to_string(last.id) + "_" + last.event + "_cr=" + command + "_" +
                     std::to_string(id) + "_" + event);
}

void NetErrorAnalyticUtils::sendEvent_socketRequestTime(const std::string& command,
                                                        const std::string& event, int code,
                                                        int seconds, int timeOuts)
{
    // The clock's own questions are of no interest.
    if (command != "16")
        reportTime(socketRequestTime, command, event, code, seconds, timeOuts);
}

void NetErrorAnalyticUtils::sendEvent_httpRequestTime(const std::string& kind,
                                                      const std::string& name, int code,
                                                      int seconds, int timeOuts)
{
    reportTime(httpRequestTime, kind, name, code, seconds, timeOuts);
}
