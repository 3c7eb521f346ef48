#pragma once

#include "Classes/Core/PopUpDealloc.h"

#include <functional>
#include <string>

// The notices about the network, on the running scene. Each is reported with its code and place.
class NetExceptionHandler_common {
public:
    using Call = std::function<void()>;
    using Notice = PopUpConfirmDeallocCallbackProtocol; // null without a scene

    // With one button
    static Notice* popUpExceptionTips_badNetworkConditionAndDoNothing(int code,
                                                                      const std::string& where);
    static Notice*
    popUpExceptionTips_thirdPartyAccountHasAlreadyBeenBinded(int code, const std::string& where);
    // These two lead to the login.
    static Notice* popUpExceptionTips_getKickedOffByOthers(int code, const std::string& where);
    static Notice* dataInconsistent_willExitToLoginScene(int code, const std::string& where);

    // Whether to try again; one question at a time. No leads back to the login.
    static void badNetworkConditionAndRetry_onlyForUserLoginRequestConnect(int code,
                                                                           const std::string& where,
                                                                           Call yes, Call close,
                                                                           Call no);
    static void askToReconnect(int code, Call yes);
    static bool isAskingToReconnect();
    static void resetWhenPopUpConfirmLayerDealloc();
};
