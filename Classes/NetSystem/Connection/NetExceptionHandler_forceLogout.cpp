#include "Classes/NetSystem/Connection/NetExceptionHandler_forceLogout.h"

#include "Classes/NetSystem/Connection/NetExceptionHandler_errorCode.h"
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
    NetExceptionHandler_errorCode::handleException_withExceptionCode(
        NetExceptionHandler_errorCode::loggedOut);
}
