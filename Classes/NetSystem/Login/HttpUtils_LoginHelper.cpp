#include "Classes/NetSystem/Login/HttpUtils_LoginHelper.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/Settings.h"
#include "Classes/NetSystem/Connection/NetRequestAnim_singleton.h"
#include "engine/base/Log.h"
#include "engine/data/Json.h"

#include <optional>
#include <utility>
#include <vector>

using namespace engine;

namespace {

constexpr int httpOk = 200;
// The spinner covers the screen meanwhile.
constexpr float patience = 20;

using Query = std::vector<std::pair<const char*, std::string>>;

// `done` gets the object that the service answers with, or none. Queries and answers hold the
// secret and the token: neither may reach the log.
void ask(const char* path, const Query& query,
         const std::function<void(const std::optional<Json>&)>& done)
{
    const std::string host = getSetting("socialApiHost");
    if (host.empty() || getSetting("socialAppId").empty() ||
        getSetting("socialAppSecret").empty()) {
        log("the settings name no social web service");
        done(std::nullopt);
        return;
    }
    std::string url = (isWebPage(host) ? host : "https://" + host) + path;
    char before = '?';
    for (const auto& [key, value] : query)
        url += std::exchange(before, '&') + (key + ("=" + escapeUrl(value)));
    HttpUtils_LoginHelper::sendHttpRequest(
        url, HttpRequest::Method::get, false, [path, done](const HttpReply& reply) {
            const auto json = reply.code == httpOk ? Json::parse(reply.body) : std::nullopt;
            if (json && json->isObject()) {
                done(json);
                return;
            }
            log("no sound answer from %s, code %d", path, reply.code);
            done(std::nullopt);
        });
}

// Whether that member is a text.
bool read(const Json& from, const char* name, std::string& to)
{
    if (!from[name].isString())
        return false;
    to = from[name].asString();
    return true;
}

} // namespace

void HttpUtils_LoginHelper::getDataFromNetwork_ForSocialAccountUserInfo(bool authorized,
                                                                        const std::string& code,
                                                                        AccountDone done)
{
    if (!authorized) {
        answer(done, false, SocialAccountUserInfo());
        return;
    }
    const auto removeMaskLayer = NetRequestAnim_singleton::getInstance().startRequestAnim(
        EN_REQUEST_ANIM_TYPE::sendingMessage);
    const auto finish = [done, removeMaskLayer](bool success,
                                                const SocialAccountUserInfo& account) {
        answer(done, success, account);
        removeMaskLayer();
    };
    sendHttpRequest_ForOpenIdAndAccessToken(
        code, [finish](bool success, const std::string& openId, const std::string& accessToken) {
            if (success)
                sendHttpRequest_ForSocialAccountUserInfo(openId, accessToken, finish);
            else
                finish(false, {});
        });
}

void HttpUtils_LoginHelper::sendHttpRequest_ForOpenIdAndAccessToken(const std::string& code,
                                                                    TokenDone done)
{
    ask("/sns/oauth2/access_token",
        {{"appid", getSetting("socialAppId")},
         {"secret", getSetting("socialAppSecret")},
         {"code", code},
         {"grant_type", "authorization_code"}},
        [done](const std::optional<Json>& reply) {
            if (!reply) {
                answer(done, false, "nullOpenId", "nullAccessToken");
                return;
            }
            std::string openId, accessToken;
            const bool hasId = read(*reply, "openid", openId),
                       hasToken = read(*reply, "access_token", accessToken);
            answer(done, hasId && hasToken, openId, accessToken);
        });
}

void HttpUtils_LoginHelper::sendHttpRequest_ForSocialAccountUserInfo(const std::string& openId,
                                                                     const std::string& accessToken,
                                                                     AccountDone done)
{
    ask("/sns/userinfo", {{"access_token", accessToken}, {"openid", openId}},
        [openId, done](const std::optional<Json>& reply) {
            SocialAccountUserInfo account;
            if (!reply) {
                answer(done, false, account);
                return;
            }
            account.openId = openId;
            const bool hasPicture = read(*reply, "headimgurl", account.picture),
                       hasName = read(*reply, "nickname", account.name);
            answer(done, hasPicture && hasName, account);
        });
}

void HttpUtils_LoginHelper::sendHttpRequest(const std::string& url, HttpRequest::Method method,
                                            bool immediate,
                                            std::function<void(const HttpReply&)> completed)
{
    HttpRequest* request = HttpRequest::create(
        method, url, "", immediate ? "GET_immediate_forOpenId" : "GET_forOpenId");
    request->seconds = patience;
    request->completed = std::move(completed);
    if (immediate)
        sendHttpNow(request);
    else
        sendHttp(request);
}
