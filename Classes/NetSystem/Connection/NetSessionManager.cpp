#include "Classes/NetSystem/Connection/NetSessionManager.h"

#include "Classes/NetSystem/Connection/NetCommonUtils.h"
#include "Classes/NetSystem/Connection/NetErrorAnalyticUtils.h"
#include "Classes/NetSystem/Connection/NetExceptionHandler_common.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Login/UserLoginUtils.h"

namespace {

constexpr int aboveRetryPopUp = 1000;

bool reconnecting = false;
bool askNext = false;

void reconnect(int code, const std::string& where)
{
    reconnecting = true;
    UserLoginUtils_autoLogin::autoLoginWhenLostConnectionWithCallback(
        [] {
            reconnecting = askNext = false;
            WWebSocketUtils::sendAgain();
        },
        [code, where](const std::string&) {
            reconnecting = false;
            if (WWebSocketUtils::isPlayerWaiting())
                NetSessionManager::reconnectToSend(code, where);
        });
}

} // namespace

void NetSessionManager::reconnectToSend(int code, const std::string& where)
{
    NetErrorAnalyticUtils::sendEvent(code, "snd_msg_" + where);
    if (reconnecting || NetExceptionHandler_common::isAskingToReconnect())
        return;
    if (!WWebSocketUtils::isPlayerWaiting()) {
        reconnect(code, where);
        return;
    }
    askNext = !askNext;
    if (askNext) {
        reconnect(code, where);
        return;
    }
    NetExceptionHandler_common::askToReconnect(code, [code, where] { reconnect(code, where); });
    // It lies above, and the back key closes it first.
    NetCommonUtils::checkNetworkSettings(aboveRetryPopUp);
}

bool NetSessionManager::isReconnecting()
{
    return reconnecting;
}

void NetSessionManager::reportClosed(const std::string& where)
{
    NetErrorAnalyticUtils::sendEvent(1040, "NetSessionManager==>AddToRunningSceneV2==>" + where);
}

void NetSessionManager::reset()
{
    reconnecting = askNext = false;
}
