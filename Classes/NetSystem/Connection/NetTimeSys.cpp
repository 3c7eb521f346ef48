#include "Classes/NetSystem/Connection/NetTimeSys.h"

#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "engine/base/Clock.h"
#include "engine/data/Json.h"

namespace {

std::int64_t netTimeOffset = 0;

std::int64_t deviceTime()
{
    return static_cast<std::int64_t>(engine::secondsSince1970());
}

} // namespace

void NetTimeSys::onEnterGameGetTime()
{
    askForTime("getNetTime", [](int code, const std::string& data) {
        const auto reply = engine::Json::parse(data);
        if (code == 0 && reply && (*reply)["time1970"].isNumber())
            netTimeOffset = (*reply)["time1970"].asInt64() - deviceTime();
    });
}

std::int64_t NetTimeSys::getRealTime()
{
    return deviceTime() + netTimeOffset;
}

void NetTimeSys::askForTime(const std::string& event, OnReply answered, SendOptions options)
{
    WWebSocketUtils::sendMessageWithCallback({"16", event}, R"({"time_interval":180})",
                                             std::move(answered), options);
}
