#pragma once

#include "Classes/NetSystem/Login/SocialAccountUserInfo.h"
#include "engine/net/Http.h"

#include <functional>
#include <string>

// The way to a social account for a host that reports no more than an authorization code: the
// network's web service is asked for a token, and then for the player. It stores nothing, and
// `openId` is the network's own id here. Each `done` runs once; at once when the settings name no
// such service.
class HttpUtils_LoginHelper {
public:
    using AccountDone = std::function<void(bool success, const SocialAccountUserInfo& account)>;
    using TokenDone = std::function<void(bool success, const std::string& openId,
                                         const std::string& accessToken)>;

    // Both questions, behind the spinner.
    static void getDataFromNetwork_ForSocialAccountUserInfo(bool authorized,
                                                            const std::string& code,
                                                            AccountDone done);

    // Where a sound answer lacks one of its two values, `done` gets false and the other.
    static void sendHttpRequest_ForOpenIdAndAccessToken(const std::string& code, TokenDone done);
    static void sendHttpRequest_ForSocialAccountUserInfo(const std::string& openId,
                                                         const std::string& accessToken,
                                                         AccountDone done);

    // An immediate one waits for no other.
    static void sendHttpRequest(const std::string& url, engine::HttpRequest::Method method,
                                bool immediate,
                                std::function<void(const engine::HttpReply&)> completed);
};
