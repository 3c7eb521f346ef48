#include "Classes/NetSystem/Connection/NetExceptionHandler_common.h"

#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "Classes/NetSystem/Connection/NetErrorAnalyticUtils.h"
#include "Classes/NetSystem/Connection/NetExceptionHandler_forceLogout.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "Classes/Scenes/Login/NetSystemSceneUtils.h"
#include "engine/base/TextPattern.h"
#include "engine/scene/Director.h"

using namespace engine;

namespace {

constexpr int noneOpen = -112233, sendingFailed = 1070, resendingFailed = 1080;
constexpr int serverBusy = 402, firstOwnCode = 1000;
constexpr int aboveScreens = 999;
int openCode = noneOpen;

void call(const NetExceptionHandler_common::Call& function)
{
    if (function)
        function();
}

void backToLogin()
{
    if (Director::get().getRunningScene())
        Director::get().replaceScene(NetSystemSceneUtils::getUserLoginScene(false));
}

NetExceptionHandler_common::Notice* popUp(int code, const std::string& where,
                                          const std::string& message,
                                          const NetExceptionHandler_common::Call& closed = {})
{
    NetErrorAnalyticUtils::sendEvent(code, where);
    Scene* scene = Director::get().getRunningScene();
    if (!scene)
        return nullptr;
    PopUpLayerNew* notice = PopUpLayerNew::create("", message);
    notice->showOnlyYesBtnWithInfo(getStringWithId(13), EN_POP_UP_BUTTON_STYLE::plain);
    notice->setButtonClickCallBackFunc([closed](auto) { call(closed); });
    notice->closeOnBackKey();
    scene->addChild(notice, aboveScreens);
    return notice;
}

std::string withCode(const std::string& message, int code)
{
    return message + "\n" + getStringWithId(654) + ":" + std::to_string(code);
}

// Why it can't go on: the server's own reason, or no answer from it.
std::string questionFor(int code, bool atLogin)
{
    if (code < firstOwnCode && code != serverBusy)
        return getStringWithId(658) + "," + getStringWithId(659);
    if (code >= firstOwnCode && atLogin)
        return getStringWithId(910);
    return getStringWithId(652) + "," + getStringWithId(653);
}

// At the login the player may also go on without a server; elsewhere "no" leads to the login.
void popUpRetry(int code, NetExceptionHandler_common::Call yes,
                NetExceptionHandler_common::Call close, NetExceptionHandler_common::Call no,
                bool atLogin = false)
{
    Scene* scene = Director::get().getRunningScene();
    if (openCode == code || !scene)
        return;
    openCode = code;
    const std::string message = withCode(questionFor(code, atLogin), code);
    PopUpLayerNew* notice = PopUpLayerNew::create("", message);
    notice->showSign("Kit/Sign-WifiOff.png");
    notice->showYesAndNoBtnsWithInfos(getStringWithId(639), EN_POP_UP_BUTTON_STYLE(0),
                                      getStringWithId(115), EN_POP_UP_BUTTON_STYLE(2));
    if (atLogin)
        notice->standAside();
    notice->setDeallocDiapatchEventName("CE_PUCL_NetExceptionHandler_common");
    notice->setButtonClickCallBackFunc([yes, close, no, atLogin](auto button) {
        if (button == PopUpLayerNew::yes)
            call(yes);
        else if (button == PopUpLayerNew::closed)
            call(close);
        else if (button == PopUpLayerNew::no) {
            call(no);
            if (!atLogin)
                backToLogin();
        }
    });
    notice->closeOnBackKey();
    scene->addChild(notice, aboveScreens);
}

} // namespace

using Notices = NetExceptionHandler_common;

Notices::Notice*
Notices::popUpExceptionTips_badNetworkConditionAndDoNothing(int code, const std::string& where)
{
    return popUp(code, where, withCode(getStringWithId(652) + "!", code));
}

Notices::Notice*
Notices::popUpExceptionTips_thirdPartyAccountHasAlreadyBeenBinded(int code,
                                                                  const std::string& where)
{
    const std::string network = getStringWithId(HttpDataManager::isCountryCodeChina() ? 660 : 661);
    return popUp(code, where, fillText(getStringWithId(655), network, network));
}

Notices::Notice* Notices::popUpExceptionTips_getKickedOffByOthers(int code,
                                                                  const std::string& where)
{
    return popUp(code, where, getStringWithId(656) + getStringWithId(657), [] {
        NetExceptionHandler_forceLogout::setIsForcedLogoutByOthersLogedIn(false);
        backToLogin();
    });
}

Notices::Notice* Notices::dataInconsistent_willExitToLoginScene(int code, const std::string& where)
{
    return popUp(code, where, withCode(getStringWithId(658) + "," + getStringWithId(659), code),
                 backToLogin);
}

void Notices::badNetworkConditionAndRetry_onlyForUserLoginRequestConnect(int code,
                                                                         const std::string& where,
                                                                         Call yes, Call close,
                                                                         Call no)
{
    ADSdk& host = ADSdk::getInstance();
    NetErrorAnalyticUtils::sendEvent(
        code, "_net=" + std::to_string(host.isNetworkConnected()) +
                  "_pmn=" + std::to_string(host.hasNetworkPermission()) + "_" + where);
    popUpRetry(code, std::move(yes), std::move(close), std::move(no), true);
}

void Notices::askToReconnect(int code, Call yes)
{
    popUpRetry(code, std::move(yes), backToLogin, {});
}

bool Notices::isAskingToReconnect()
{
    return openCode == sendingFailed || openCode == resendingFailed;
}

void Notices::resetWhenPopUpConfirmLayerDealloc()
{
    openCode = noneOpen;
}
