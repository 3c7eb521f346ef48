#pragma once

#include "Classes/NetSystem/Connection/HttpDataManager.h"

#include <functional>
#include <string>

// Logs accounts in, once the connection stands.
// NOT_BUILT_YET: the login; every one fails, and no social account is remembered.

using LoginSucceeded = std::function<void()>;
using LoginFailed = std::function<void(const std::string& description)>;

class UserLoginUtils_autoLogin {
public:
    // Makes the account of the last login the current one, if it was a social one.
    static bool autoLoginWithSavedAccount() { return false; }
    static void clearLoginedUserThirdPartyInfo() {}
    // The current account again, after its old save was sent.
    static void reloginWhenOldUserUpdateToNetsystemVersion(const LoginSucceeded&,
                                                           const LoginFailed& failed)
    {
        failed("no login");
    }
};

class UserLoginUtils_guestLogin {
public:
    static void guestLoginWithCallback(const HttpUserInfo&, int /*loginType*/,
                                       const LoginSucceeded&, const LoginFailed& failed)
    {
        if (failed)
            failed("no login");
    }
    static void destroyInstance() {}
};

class UserLoginUtils_thirdPartyLogin {
public:
    static void thirdPartyLoginWithCallback(const HttpUserInfo&, int /*loginType*/,
                                            const LoginSucceeded&, const LoginFailed& failed)
    {
        if (failed)
            failed("no login");
    }
    static void destroyInstance() {}
};

class UserLoginUtils_common {
public:
    static void thirdPartyLogin(HttpUserInfo::EN_ACCOUNT_TYPE, int /*loginType*/,
                                const LoginSucceeded&, const LoginFailed& failed)
    {
        if (failed)
            failed("no login");
    }
};
