#include "Classes/NetSystem/Requests/SocketSendMsgUtils_queryAccountInfo.h"

#include "Classes/Platform/ADSdk.h"

void SocketSendMsgUtils_queryAccountInfo::sendMsg_queryAccountInfoByImei(
    const std::string& event, const std::string& imei,
    const std::function<void(bool, const NetModelSpace::QueryAccountInfoResult&)>& done)
{
    ask<NetModelSpace::QueryAccountInfoResult>(
        "1103", event,
        engine::Json()
            .append("imei", imei)
            .append("extraInfo", ADSdk::getInstance().getAndroidId()),
        done, {.withMessageId = false});
}
