#pragma once

#include "Classes/NetSystem/Connection/HttpUtils.h"

#include <functional>
#include <string>

// The way to the server: its address, then the connection. What fails is told to the player, who
// may try again or go on without it.
class UserLoginUtils_requestConnect {
public:
    static UserLoginUtils_requestConnect& getInstance();
    static void destroyInstance();

    void requestConnectWithCallback(std::function<void(const HttpCallbackData&)> addressSucceeded,
                                    std::function<void(const std::string&, long)> addressFailed,
                                    std::function<void()> socketSucceeded,
                                    std::function<void()> socketFailed,
                                    std::function<void()> playsOffline);
    // With the callbacks of the last time.
    void requestConnect();
    // Tells the player, who may try again.
    void connectionLost();

    bool isShowingRetryPopUpLayer = false;

private:
    void addressFound(const HttpCallbackData& data);
    void popUpRetry(int code, const std::string& description);

    std::function<void(const HttpCallbackData&)> onAddress;
    std::function<void(const std::string&, long)> onAddressFailed;
    std::function<void()> onSocket, onSocketFailed, onOffline;
};
