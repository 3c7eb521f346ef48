#include "Classes/NetSystem/Connection/OnlineParamCenter.h"

#include "engine/base/Log.h"

void OnlineParamCenter::initParams(const engine::Json& values)
{
    const auto take = [](const engine::Json& from, const char* key, int& to) {
        if (from.has(key))
            to = from[key].asInt(to);
    };
    if (values["rateSwitch"].isString())
        param.rateSwitch = values["rateSwitch"].asString();
    take(values, "showRateMatchWinCnt", param.showRateMatchWinCnt);
    take(values, "interstitialEnableFromMatchWinCnt", param.interstitialEnableFromMatchWinCnt);

    // In these two groups a number that is missing is 0.
    if (const engine::Json& ads = values["InterstitialControl"]; ads.isObject()) {
        param.interval = ads["interval"].asInt();
        param.pause = ads["pause"].asInt();
        param.profile = ads["profile"].asInt();
        param.achievement = ads["achievement"].asInt();
        param.setting = ads["setting"].asInt();
        param.success = ads["success"].asInt();
        param.fail = ads["fail"].asInt();
        param.home = ads["home"].asInt();
        engine::log("initParams %d", param.interval);
    }
    if (const engine::Json& videos = values["VideoControl"]; videos.isObject()) {
        param.openChest = videos["openChest"].asInt();
        param.summaryChest = videos["summaryChest"].asInt();
        param.RetryVideoMax = videos["RetryVideoMax"].asInt();
        const engine::Json& minutes = videos["shopChest"];
        for (std::size_t i = 0; i < param.shopChest.size() && i < minutes.size(); ++i)
            param.shopChest[i] = minutes[i].asInt(param.shopChest[i]);
    }
    if (values.has("displayNameAndAvatar"))
        param.displayNameAndAvatar = values["displayNameAndAvatar"].asBool();
}
