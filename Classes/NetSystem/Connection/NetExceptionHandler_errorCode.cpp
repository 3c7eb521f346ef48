#include "Classes/NetSystem/Connection/NetExceptionHandler_errorCode.h"

#include "Classes/NetSystem/Connection/NetExceptionHandler_common.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"

namespace {

constexpr int noneOpen = -100;
int openCode = noneOpen;

PopUpConfirmDeallocCallbackProtocol* showNotice(int code)
{
    using Notices = NetExceptionHandler_common;
    const char* const where = "handleWithExceptionCode_innerUseV2";
    switch (code) {
    case 0:
    case -1:  // no answer
    case 100: // not understood, or refused without harm
    case 101: // something is missing
    case 305: // no room for a chest
        return nullptr;
    case 99:
        return Notices::popUpExceptionTips_thirdPartyAccountHasAlreadyBeenBinded(code, where);
    case NetExceptionHandler_errorCode::loggedOut:
        return Notices::popUpExceptionTips_getKickedOffByOthers(
            code, "NetExceptionHandler_forceLogout::handle_innerUseV2");
    case 402: // busy
        if (!WWebSocketUtils::isAnswerAwaited())
            return nullptr;
        return Notices::popUpExceptionTips_badNetworkConditionAndDoNothing(code, where);
    default:
        // Both sides differ in what the player has; a new login loads it all.
        return Notices::dataInconsistent_willExitToLoginScene(code, where);
    }
}

} // namespace

void NetExceptionHandler_errorCode::handleException_withExceptionCode(int code)
{
    if (code == openCode)
        return;
    if (auto* notice = showNotice(code)) {
        openCode = code;
        notice->setDeallocDiapatchEventName("CE_PUCL_NetExceptionHandler_errorCode");
    }
}

void NetExceptionHandler_errorCode::resetWhenPopUpConfirmLayerDealloc()
{
    openCode = noneOpen;
}
