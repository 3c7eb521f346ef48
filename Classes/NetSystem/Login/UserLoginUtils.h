#pragma once

#include "Classes/NetSystem/Connection/HttpDataManager.h"

#include <functional>
#include <string>

// Logs accounts in, once the connection stands. One of the two functions runs, unless another
// account follows first.

using LoginSucceeded = std::function<void()>;
using LoginFailed = std::function<void(const std::string& description)>;

// The server knows them by these numbers. A binding gives the guest's progress to a social account.
enum class LoginType : int { login = 0, relogin = 1, binding = 2 };

class UserLoginUtils_common {
public:
    static void login(const HttpUserInfo& account, LoginType type, LoginSucceeded succeeded,
                      LoginFailed failed);
    // Asks the host for the player's account of that network first.
    static void thirdPartyLogin(HttpUserInfo::EN_ACCOUNT_TYPE network, LoginType type,
                                LoginSucceeded succeeded, LoginFailed failed);
};

class UserLoginUtils_autoLogin {
public:
    // Makes the account of the last login the current one, if it was a social one that this country
    // is offered.
    static bool autoLoginWithSavedAccount();
    // The next start is a guest's.
    static void clearLoginedUserThirdPartyInfo();

    // Connects again and logs the current account in.
    static void autoLoginWhenLostConnectionWithCallback(LoginSucceeded succeeded,
                                                        LoginFailed failed);
    // On the connection that stands, to hear what an old save's upload made of the account.
    static void reloginWhenOldUserUpdateToNetsystemVersion(LoginSucceeded succeeded,
                                                           LoginFailed failed);
};
