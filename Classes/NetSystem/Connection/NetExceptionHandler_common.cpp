#include "Classes/NetSystem/Connection/NetExceptionHandler_common.h"

#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/PopUpLayer.h"
#include "Classes/NetSystem/Connection/NetErrorAnalyticUtils.h"
#include "Classes/NetSystem/Login/NetSystemSceneUtils.h"
#include "Classes/Platform/ADSdk.h"
#include "engine/scene/Director.h"

using namespace engine;

namespace {

constexpr int noneOpen = -112233;
int openCode = noneOpen;

void call(const NetExceptionHandler_common::Call& function)
{
    if (function)
        function();
}

void popUpRetry(int code, NetExceptionHandler_common::Call yes,
                NetExceptionHandler_common::Call close, NetExceptionHandler_common::Call no)
{
    Scene* scene = Director::get().getRunningScene();
    if (openCode == code || !scene)
        return;
    openCode = code;
    const std::string message = getStringWithId(652) + "," + getStringWithId(653) + "\n" +
                                getStringWithId(654) + ":" + std::to_string(code);
    PopUpLayerNew* notice = PopUpLayerNew::create("", message);
    notice->showSign("Kit/Sign-WifiOff.png");
    notice->showYesAndNoBtnsWithInfos(getStringWithId(639), EN_POP_UP_BUTTON_STYLE(0),
                                      getStringWithId(115), EN_POP_UP_BUTTON_STYLE(2));
    notice->setDeallocDiapatchEventName("CE_PUCL_NetExceptionHandler_common");
    notice->setButtonClickCallBackFunc([yes, close, no](auto button) {
        if (button == PopUpLayerNew::yes)
            call(yes);
        else if (button == PopUpLayerNew::closed)
            call(close);
        else if (button == PopUpLayerNew::no) {
            call(no);
            if (Director::get().getRunningScene())
                Director::get().replaceScene(NetSystemSceneUtils::getUserLoginScene(false));
        }
    });
    scene->addChild(notice, 999);
}

} // namespace

void NetExceptionHandler_common::badNetworkConditionAndRetry_onlyForUserLoginRequestConnect(
    int code, const std::string& where, Call yes, Call close, Call no)
{
    ADSdk& host = ADSdk::getInstance();
    NetErrorAnalyticUtils::sendEvent(
        code, "_net=" + std::to_string(host.isNetworkConnected()) +
                  "_pmn=" + std::to_string(host.hasNetworkPermission()) + "_" + where);
    popUpRetry(code, std::move(yes), std::move(close), std::move(no));
}

void NetExceptionHandler_common::resetWhenPopUpConfirmLayerDealloc()
{
    openCode = noneOpen;
}
