#include "Classes/NetSystem/Connection/NetExceptionHandler_forceLogout.h"

#include "Classes/NetSystem/Connection/NetExceptionHandler_common.h"
#include "Classes/NetSystem/Login/UserLoginUtils.h"

namespace {
bool isForcedLogoutByOthersLogedIn = false;
} // namespace

bool NetExceptionHandler_forceLogout::getIsForcedLogoutByOthersLogedIn()
{
    return isForcedLogoutByOthersLogedIn;
}

void NetExceptionHandler_forceLogout::setIsForcedLogoutByOthersLogedIn(bool isIt)
{
    isForcedLogoutByOthersLogedIn = isIt;
}

void NetExceptionHandler_forceLogout::handleException_forceLogoutByOthersLoggedIn()
{
    UserLoginUtils_autoLogin::clearLoginedUserThirdPartyInfo();
    NetExceptionHandler_common::popUpExceptionTips_getKickedOffByOthers(
        1010, "NetExceptionHandler_forceLogout::handle_innerUseV2");
}
