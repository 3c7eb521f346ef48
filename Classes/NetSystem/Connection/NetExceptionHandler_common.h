#pragma once

#include <functional>
#include <string>

// The notices about the network. One of a code is open at a time.
// NOT_BUILT_YET: all but the one of the login's way to the server.
class NetExceptionHandler_common {
public:
    using Call = std::function<void()>;

    // Asks whether to try again. No leads back to the login.
    static void badNetworkConditionAndRetry_onlyForUserLoginRequestConnect(int code,
                                                                           const std::string& where,
                                                                           Call yes, Call close,
                                                                           Call no);
    static void resetWhenPopUpConfirmLayerDealloc();
};
