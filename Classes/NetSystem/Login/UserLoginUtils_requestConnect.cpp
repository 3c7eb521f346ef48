/*
 * Asks for the server's address, hands it on and opens the socket there, with a callback for the
 * outcome of each step. Either failure ends in a popup whose retry starts again from the address
 * and whose other choice is to play offline. The callbacks stay in the single instance, so a retry
 * uses them again. Answers that arrive later pass through whileCurrent, which drops them once that
 * instance is destroyed.
 */
#include "Classes/NetSystem/Login/UserLoginUtils_requestConnect.h"

#include "Classes/Core/Answer.h"
#include "Classes/NetSystem/Connection/NetCommonUtils.h"
#include "Classes/NetSystem/Connection/NetExceptionHandler_common.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"

#include <memory>

namespace {

// They tell the popup which step failed: 1035 the address, 1030 the socket.
constexpr int socketFailedCode = 1030, addressFailedCode = 1035;
constexpr int aboveRetryPopUp = 1000;

std::shared_ptr<UserLoginUtils_requestConnect> instance;

// Answers may come after the next login began.
template <class Call> auto whileCurrent(Call call)
{
    // Holds only a weak pointer, so a waiting answer doesn't keep the instance alive. An answer
    // for a destroyed instance finds nothing, even if getInstance has made another since. During
    // the call `alive` keeps the object in being, so a callback may call destroyInstance.
    return [weak = std::weak_ptr(instance), call](const auto&... answer) {
        if (const auto alive = weak.lock())
            call(*alive, answer...);
    };
}

} // namespace

UserLoginUtils_requestConnect& UserLoginUtils_requestConnect::getInstance()
{
    if (!instance)
        instance = std::make_shared<UserLoginUtils_requestConnect>();
    return *instance;
}

void UserLoginUtils_requestConnect::destroyInstance()
{
    instance.reset();
}

void UserLoginUtils_requestConnect::requestConnectWithCallback(
    std::function<void(const HttpCallbackData&)> addressSucceeded,
    std::function<void(const std::string&, long)> addressFailed,
    std::function<void()> socketSucceeded, std::function<void()> socketFailed,
    std::function<void()> playsOffline)
{
    onAddress = std::move(addressSucceeded);
    onAddressFailed = std::move(addressFailed);
    onSocket = std::move(socketSucceeded);
    onSocketFailed = std::move(socketFailed);
    onOffline = std::move(playsOffline);
    requestConnect();
}

void UserLoginUtils_requestConnect::requestConnect()
{
    using Self = UserLoginUtils_requestConnect;
    HttpUtils::userLoginWithCallback(
        whileCurrent([](Self& self, const HttpCallbackData& data) { self.addressFound(data); }),
        whileCurrent([](Self& self, const std::string& description, long code) {
            // Without a server no network would help.
            if (HttpUtils::hasServer())
                NetCommonUtils::checkNetworkSettings(aboveRetryPopUp);
            if (self.onAddressFailed)
                self.onAddressFailed(description, code);
            // With the description "timeout" and code 7 the text is "desc=timeout,erro=7".
            self.popUpRetry(addressFailedCode,
                            "desc=" + description + ",erro=" + std::to_string(code));
        }));
}

void UserLoginUtils_requestConnect::addressFound(const HttpCallbackData& data)
{
    // Runs before the data is stored, so the callback has to use its argument and not what
    // HttpDataManager holds.
    if (onAddress)
        onAddress(data);
    HttpDataManager::setHttpCallbackData(data);
    WWebSocketUtils::connectWithIpAndPort(
        data.address, whileCurrent([](UserLoginUtils_requestConnect& self, bool open) {
            if (!open)
                self.connectionLost();
            else if (self.onSocket)
                self.onSocket();
        }));
}

void UserLoginUtils_requestConnect::connectionLost()
{
    NetCommonUtils::checkNetworkSettings(aboveRetryPopUp);
    if (onSocketFailed)
        onSocketFailed();
    popUpRetry(socketFailedCode, "createPopUpConfirmLayerAndAddToRunningSceneV2_socket");
}

void UserLoginUtils_requestConnect::popUpRetry(int code, const std::string& description)
{
    isShowingRetryPopUpLayer = true;
    const auto closed = whileCurrent([](auto& self) { self.isShowingRetryPopUpLayer = false; });
    NetExceptionHandler_common::badNetworkConditionAndRetry_onlyForUserLoginRequestConnect(
        code, description, whileCurrent([](auto& self) {
            // Cleared before the new request, which may fail and put up the next popup; clearing
            // it afterwards could wipe the flag of that one.
            self.isShowingRetryPopUpLayer = false;
            self.requestConnect();
        }),
        closed, whileCurrent([](auto& self) {
            self.isShowingRetryPopUpLayer = false;
            answer(self.onOffline);
        }));
}
