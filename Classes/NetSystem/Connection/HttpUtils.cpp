#include "Classes/NetSystem/Connection/HttpUtils.h"

#include "Classes/Core/Settings.h"
#include "Classes/Core/VersionCodes.h"
#include "Classes/NetSystem/Connection/NetErrorAnalyticUtils.h"
#include "Classes/NetSystem/Connection/NetRequestAnim_singleton.h"
#include "Classes/NetSystem/Connection/NetTimerCenter.h"
#include "Classes/NetSystem/Connection/OnlineParamCenter.h"
#include "engine/base/MainThread.h"
#include "engine/base/Scheduler.h"
#include "engine/data/Json.h"
#include "engine/net/Http.h"

#include <utility>

using namespace engine;

namespace {

enum Problem { noJson = 1, missingMember = 2, noObject = 3 };
constexpr int httpOk = 200, androidType = 1;
// The player can't choose to play offline before this has failed.
constexpr float patience = 20;

Ptr<HttpRequest> pending;
std::function<void()> endAnimation;

void endRequest()
{
    pending.reset();
    endAnimation();
}

// A socket's address, or a bare host and port; never another kind of link.
bool isServerAddress(const std::string& address)
{
    const std::size_t scheme = address.find("://");
    return !address.empty() && (scheme == std::string::npos || address.starts_with("ws://") ||
                                address.starts_with("wss://"));
}

void handleReply(const HttpReply& reply, const HttpUtils::Succeeded& succeeded,
                 const HttpUtils::Failed& failed)
{
    if (reply.code != httpOk) {
        if (failed)
            failed(reply.error, reply.code);
        return;
    }
    HttpCallbackData data;
    if (const int problem = HttpUtils::readReply(reply.body, data)) {
        if (failed)
            failed("err=" + std::to_string(problem) + ",j=" + reply.body, reply.code);
    } else if (succeeded) {
        succeeded(data);
    }
}

void giveUp(HttpRequest* request)
{
    if (request != pending.get())
        return;
    const auto completed = std::exchange(request->completed, nullptr);
    cancelHttp(request);
    HttpReply reply;
    reply.error = "no answer in time";
    completed(reply);
}

} // namespace

int HttpUtils::readReply(const std::string& body, HttpCallbackData& data)
{
    const auto json = Json::parse(body);
    if (!json)
        return noJson;
    if (!json->isObject())
        return noObject;
    if (!json->has("address") || !json->has("countryCode"))
        return missingMember;
    if ((*json)["param"].isObject())
        OnlineParamCenter::getInstance().initParams((*json)["param"]);
    const Json &address = (*json)["address"], &country = (*json)["countryCode"],
               &version = (*json)["netCodeVersion"];
    if (!isServerAddress(address.asString()) || !country.isString() || !version.isNumber())
        return missingMember;
    data = {address.asString(), country.asString(), version.asInt()};
    return 0;
}

bool HttpUtils::hasServer()
{
    return !getSetting("serverHost").empty();
}

std::string HttpUtils::getServiceUrl(const std::string& service)
{
    const std::string host = getSetting("serverHost");
    return (isWebPage(host) ? host : "http://" + host) + "/badminton/public/?s=" + service;
}

void HttpUtils::userLoginWithCallback(Succeeded succeeded, Failed failed)
{
    if (pending) {
        pending->completed = nullptr;
        cancelHttp(pending.get());
        endRequest();
    }
    pending =
        HttpRequest::create(HttpRequest::Method::post, getServiceUrl("Server_ServerAddress.Index"),
                            "osType=" + std::to_string(androidType) +
                                "&localNetCodeVersion=" + std::to_string(netCodeVersion),
                            "POST test1");
    endAnimation = NetRequestAnim_singleton::getInstance().startRequestAnim(
        EN_REQUEST_ANIM_TYPE::sendingMessage);
    const double start = NetTimerCenter::getTimeSince1970InSeconds();
    pending->completed = [start, succeeded, failed](const HttpReply& reply) {
        const double seconds = NetTimerCenter::getTimeSince1970InSeconds() - start;
        NetErrorAnalyticUtils::sendEvent_httpRequestTime("http", "requestSomeInfo", reply.code,
                                                         int(seconds), 0);
        // A callback may ask again.
        const Ptr<HttpRequest> mine = pending;
        handleReply(reply, succeeded, failed);
        if (mine == pending)
            endRequest();
    };
    if (hasServer()) {
        sendHttp(pending.get());
        // By the game's clock, like all the player's waiting.
        Scheduler::get().schedule(pending.get(),
                                  {.key = "patience", .interval = patience, .repeats = 0},
                                  [request = pending.get()](float) { giveUp(request); });
        return;
    }
    runOnMainThread([request = pending] {
        if (!request->completed)
            return;
        HttpReply reply;
        reply.error = "no server is set";
        request->completed(reply);
    });
}
