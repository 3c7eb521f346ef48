#include "Classes/NetSystem/Connection/NetExceptionHandler_common.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/Notices.h"
#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "Classes/NetSystem/Connection/NetErrorAnalyticUtils.h"
#include "Classes/NetSystem/Connection/NetExceptionHandler_forceLogout.h"
#include "Classes/Platform/ADSdk.h"
#include "engine/base/TextPattern.h"

using namespace engine;

namespace {

constexpr int noneOpen = -112233, sendingFailed = 1070, resendingFailed = 1080;
constexpr int serverBusy = 402, firstOwnCode = 1000;
constexpr int badNetworkText = 652, retryText = 653, codeText = 654, alreadyConnectedText = 655,
              otherDeviceText = 656, logInText = 657, dataDifferText = 658, logInAgainText = 659,
              chinesePlatformText = 660, platformText = 661, noServerText = 910;
int openCode = noneOpen;

void backToLogin()
{
    answer(notices.backToLogin);
}

NetExceptionHandler_common::Notice* show(const Notices::NetworkNotice& notice)
{
    return notices.network ? notices.network(notice) : nullptr;
}

NetExceptionHandler_common::Notice* popUp(int code, const std::string& where,
                                          const std::string& message,
                                          const NetExceptionHandler_common::Call& closed = {})
{
    NetErrorAnalyticUtils::sendEvent(code, where);
    return show({message, Notices::NetworkNotice::told, [closed](auto) { answer(closed); }});
}

std::string withCode(const std::string& message, int code)
{
    return message + "\n" + getStringWithId(codeText) + ":" + std::to_string(code);
}

// Why it can't go on: the server's own reason, or no answer from it.
std::string questionFor(int code, bool atLogin)
{
    if (code < firstOwnCode && code != serverBusy)
        return getStringWithId(dataDifferText) + "," + getStringWithId(logInAgainText);
    if (code >= firstOwnCode && atLogin)
        return getStringWithId(noServerText);
    return getStringWithId(badNetworkText) + "," + getStringWithId(retryText);
}

// At the login the player may also go on without a server; elsewhere "no" leads to the login.
void popUpRetry(int code, NetExceptionHandler_common::Call yes,
                NetExceptionHandler_common::Call close, NetExceptionHandler_common::Call no,
                bool atLogin = false)
{
    using Buttons = PopUpButtonTags;
    if (openCode == code)
        return;
    const auto clicked = [yes, close, no, atLogin](Buttons::Tag button) {
        if (button == Buttons::yes)
            answer(yes);
        else if (button == Buttons::closed)
            answer(close);
        else if (button == Buttons::no) {
            answer(no);
            if (!atLogin)
                backToLogin();
        }
    };
    Notices::NetworkNotice question = {withCode(questionFor(code, atLogin), code),
                                       Notices::NetworkNotice::askedToRetry, clicked};
    if (atLogin)
        question.kind = Notices::NetworkNotice::askedToRetryAtLogin;
    if (auto* notice = show(question)) {
        openCode = code;
        notice->setDeallocDiapatchEventName("CE_PUCL_NetExceptionHandler_common");
    }
}

} // namespace

NetExceptionHandler_common::Notice*
NetExceptionHandler_common::popUpExceptionTips_badNetworkConditionAndDoNothing(
    int code, const std::string& where)
{
    return popUp(code, where, withCode(getStringWithId(badNetworkText) + "!", code));
}

NetExceptionHandler_common::Notice*
NetExceptionHandler_common::popUpExceptionTips_thirdPartyAccountHasAlreadyBeenBinded(
    int code, const std::string& where)
{
    const std::string network =
        getStringWithId(HttpDataManager::isCountryCodeChina() ? chinesePlatformText : platformText);
    return popUp(code, where, fillText(getStringWithId(alreadyConnectedText), network, network));
}

NetExceptionHandler_common::Notice*
NetExceptionHandler_common::popUpExceptionTips_getKickedOffByOthers(int code,
                                                                    const std::string& where)
{
    return popUp(code, where, getStringWithId(otherDeviceText) + getStringWithId(logInText), [] {
        NetExceptionHandler_forceLogout::setIsForcedLogoutByOthersLogedIn(false);
        backToLogin();
    });
}

NetExceptionHandler_common::Notice*
NetExceptionHandler_common::dataInconsistent_willExitToLoginScene(int code,
                                                                  const std::string& where)
{
    return popUp(
        code, where,
        withCode(getStringWithId(dataDifferText) + "," + getStringWithId(logInAgainText), code),
        backToLogin);
}

void NetExceptionHandler_common::badNetworkConditionAndRetry_onlyForUserLoginRequestConnect(
    int code, const std::string& where, Call yes, Call close, Call no)
{
    ADSdk& host = ADSdk::getInstance();
    NetErrorAnalyticUtils::sendEvent(
        code, "_net=" + std::to_string(host.isNetworkConnected()) +
                  "_pmn=" + std::to_string(host.hasNetworkPermission()) + "_" + where);
    popUpRetry(code, std::move(yes), std::move(close), std::move(no), true);
}

void NetExceptionHandler_common::askToReconnect(int code, Call yes)
{
    popUpRetry(code, std::move(yes), backToLogin, {});
}

bool NetExceptionHandler_common::isAskingToReconnect()
{
    return openCode == sendingFailed || openCode == resendingFailed;
}

void NetExceptionHandler_common::resetWhenPopUpConfirmLayerDealloc()
{
    openCode = noneOpen;
}
