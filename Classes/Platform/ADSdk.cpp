#include "Classes/Platform/ADSdk.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/Settings.h"
#include "Classes/Economy/InterstitialAdsManager.h"
#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "Classes/NetSystem/Connection/OnlineParamCenter.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "engine/base/Clock.h"
#include "engine/base/MainThread.h"
#include "engine/files/Preferences.h"
#include "engine/host/HostCalls.h"
#include "engine/scene/Director.h"

#include <cstdlib>

using engine::host;

std::unique_ptr<ADSdk> ADSdk::sInstance;
std::function<void(bool, SocialAccountUserInfo)> ADSdk::m_loginCallBack;

ADSdk& ADSdk::getInstance()
{
    if (!sInstance)
        sInstance.reset(new ADSdk());
    return *sInstance;
}

void ADSdk::destroyInstance()
{
    sInstance.reset();
}

ADSdk::ADSdk()
    : m_lastInterstitialTime(
          std::strtoll(engine::preferences().getString("interstitialTime").c_str(), nullptr, 10))
{
}

void ADSdk::hideBanner()
{
    host().callVoid("hideBanner", "()V");
}
void ADSdk::hideNativeAd()
{
    host().callVoid("hideNativeAd", "()V");
}
bool ADSdk::showNativeWithInterstitial(bool flag, const std::string& page, int x, int y,
                                       float width, float height)
{
    if (m_noAd)
        return false;
    const engine::Size window = engine::Director::get().getWindowSize();
    return host().callBool("showPauseAd", "(ZLjava/lang/String;FFFF)Z",
                           {flag, page, float(x) / window.width, float(y) / window.height,
                            width < 1 ? width : width / window.width,
                            height < 1 ? height : height / window.height});
}
bool ADSdk::checkInterstitialTime()
{
    const auto now = static_cast<std::int64_t>(engine::secondsSince1970());
    // A clock that was set back counts, too.
    if (std::abs(now - m_lastInterstitialTime) <=
        OnlineParamCenter::getInstance().getOnlineParam().interval)
        return false;
    m_lastInterstitialTime = now;
    engine::preferences().setString("interstitialTime", std::to_string(now));
    return true;
}

void ADSdk::showInterstitial(const std::string& page, const std::string& gate,
                             const std::string& counter)
{
    if (!InterstitialAdsManager::checkIfCanShowInterstitial(gate) || !checkInterstitialTime())
        return;
    if (!counter.empty()) {
        engine::preferences().setInt(counter, engine::preferences().getInt(counter) + 1);
        engine::preferences().flush();
    }
    host().callVoid("showInterstitial", "(Ljava/lang/String;)V", {page});
}

void ADSdk::checkNoAdState()
{
    m_noAd = UserDefaultNetDataCenter::getDataForKey("noAD").asBool();
    if (!m_noAd)
        return;
    if (!engine::preferences().getBool("sendNoAd")) {
        host().callVoid("setNoAd", "()V");
        engine::preferences().setBool("sendNoAd", true);
    }
    closeHomeAd();
}

void ADSdk::setNoAd(const std::function<void(bool success)>& done)
{
    UserDefaultNetDataCenter::setDataForKey("noAD", engine::Value(true), [done](bool success) {
        if (success) {
            getInstance().m_noAd = true;
            getInstance().closeHomeAd();
            engine::Director::get().events().dispatch("EVENT_anyIap");
        }
        answer(done, success);
    });
}

void ADSdk::closeHomeAd()
{
    host().callVoid("closeHomeAd", "()V");
}
void ADSdk::showExitAd()
{
    host().callVoid("exitGame", "()V");
}
bool ADSdk::getNoAdState()
{
    return host().callBool("noAd", "()Z");
}
bool ADSdk::getAdType()
{
    return host().callBool("getAdType", "()Z");
}
bool ADSdk::hasVideo(const std::string& page)
{
    return host().callBool("hasVideoWithPage", "(Ljava/lang/String;)Z", {page});
}

void ADSdk::playVideoWithCallBack(std::function<void()> callback, const std::string& page)
{
    m_videoCallBack = std::move(callback);
    host().callVoid("playVideoWithPage", "(Ljava/lang/String;)V", {page});
}

void ADSdk::playVideo()
{
    host().callVoid("playVideo", "()V");
}
int ADSdk::getVideoState()
{
    return host().callInt("getVideoState", "()I");
}
int ADSdk::getVideoRate()
{
    return host().callInt("getVideoRate", "()I");
}

void ADSdk::startLevel(const std::string& name)
{
    host().callVoid("startLevel", "(Ljava/lang/String;)V", {name});
}
void ADSdk::failedLevel(const std::string& name)
{
    host().callVoid("failLevel", "(Ljava/lang/String;)V", {name});
}
void ADSdk::finishedLevel(const std::string& name)
{
    host().callVoid("finishLevel", "(Ljava/lang/String;)V", {name});
}
void ADSdk::setLevel(int level)
{
    host().callVoid("setLevel", "(I)V", {level});
}
void ADSdk::sendEvent(const std::string& name)
{
    host().callVoid("countEvent", "(Ljava/lang/String;)V", {name});
}
void ADSdk::sendEvent(const std::string& name, const std::string& key, const std::string& value)
{
    host().callVoid("countEventMap", "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V",
                    {name, key, value});
}

void ADSdk::sendEventMap(const std::string& name, const std::map<std::string, std::string>& values)
{
    host().callVoid("sendEventMap", "(Ljava/lang/String;Ljava/util/Map;)V", {name, values});
}

void ADSdk::eventAnalyisSumParms(const std::string& name, const std::string& json, int value)
{
    engine::runOnMainThread([=] {
        host().callVoid("eventAnalyisSumParms", "(Ljava/lang/String;Ljava/lang/String;I)V",
                        {name, json, value});
    });
}

void ADSdk::sendAdjustEvent(const std::string& token)
{
    if (token.empty())
        return;
    host().callVoid("trackEvent", "(Ljava/lang/String;)V", {token});
}

void ADSdk::loginWithCallBack(int accountType,
                              std::function<void(bool, SocialAccountUserInfo)> callback)
{
    const char* const logins[] = {"loginWithFacebook", "loginWithFacebook", "loginWithWeiXin",
                                  "ccjLoginWithThirdPartyAccount"};
    if (accountType >= 0 && accountType < 4)
        host().callVoid(logins[accountType], "()V");
    m_loginCallBack = std::move(callback);
}

void ADSdk::shareWithCallBack(int kind, int value, std::function<void(bool)> callback)
{
    constexpr int chineseNetwork = 2, otherNetwork = 3;
    m_shareCallBack = std::move(callback);
    host().callVoid("share", "(ILjava/lang/String;)V",
                    {HttpDataManager::isCountryCodeChina() ? chineseNetwork : otherNetwork,
                     getShareUrl(kind, value)});
}

void ADSdk::shareToPlatform(int platform, const std::string& text,
                            std::function<void(bool)> callback)
{
    m_shareCallBack = std::move(callback);
    host().callVoid("shareToPlatform", "(ILjava/lang/String;)V", {platform, text});
}

void ADSdk::followWithCallBack(const std::string& url, std::function<void(bool)> callback)
{
    m_followCallBack = std::move(callback);
    openUrl(url);
}

void ADSdk::openUrl(const std::string& url)
{
    host().callVoid("openUrl", "(Ljava/lang/String;)V", {url});
}
void ADSdk::goToDownloadNewVersion()
{
    if (const std::string page = getSetting("downloadPage"); isWebPage(page))
        openUrl(page);
}
void ADSdk::showLeaderBoard()
{
    host().callVoid("showLeaderboard", "(Ljava/lang/String;)V", {getSetting("leaderboard")});
}
void ADSdk::submitScore(int score)
{
    host().callVoid("submitScore", "(Ljava/lang/String;I)V", {getSetting("leaderboard"), score});
}
void ADSdk::followWeChat()
{
    host().callVoid("followWeChat", "()V");
}

void ADSdk::useRedemptionCodeWithCallBack(const std::string& code,
                                          std::function<void(bool)> callback)
{
    m_redemptionCallBack = std::move(callback);
    useRedemptionCode(code);
}

void ADSdk::useRedemptionCode(const std::string& code)
{
    host().callVoid("useRedemptionCode", "(Ljava/lang/String;)V", {code});
}
void ADSdk::sendSuggestion(const std::string& text)
{
    host().callVoid("sendSuggestion", "(Ljava/lang/String;)V", {text});
}
void ADSdk::rate(const std::string&)
{
    host().callVoid("rate", "()V");
}
bool ADSdk::hasMoreGame()
{
    return host().callBool("hasMorGame", "()Z");
}
void ADSdk::showMoreGame()
{
    host().callVoid("moreGame", "()V");
}
bool ADSdk::hasIcon()
{
    return host().callBool("hasIcon", "()Z");
}
void ADSdk::showIcon()
{
    host().callVoid("showIcon", "()V");
}
void ADSdk::onExit()
{
    host().callVoid("exitGame", "()V");
}
void ADSdk::callUpDialog(int id)
{
    host().callVoid("callUpDialog", "(I)V", {id});
}
void ADSdk::showOstrelTask()
{
    host().callVoid("showOstrelTask", "()V");
}
std::string ADSdk::getCountryCode()
{
    return host().callText("getCountryCode", "()Ljava/lang/String;");
}
std::string ADSdk::getAndroidPackageName()
{
    return host().callText("getAndroidPackageName", "()Ljava/lang/String;");
}
std::string ADSdk::getImei()
{
    return host().callText("getUniquePsuedoID", "()Ljava/lang/String;");
}
std::string ADSdk::getAndroidId()
{
    return host().callText("getAndroidId", "()Ljava/lang/String;");
}

// Given an id alone, this method of the host cancels the notification.
void ADSdk::removeLocalNotification(int id)
{
    host().callVoid("addLocalNotification", "(I)V", {id});
}
bool ADSdk::isPushOpen()
{
    return host().callBool("isPushOpen", "()Z");
}
void ADSdk::openPush()
{
    host().callVoid("openPush", "()V");
}
bool ADSdk::isNetworkConnected()
{
    return host().callBool("isNetworkConnected", "()Z");
}
bool ADSdk::hasNetworkPermission()
{
    return host().callBool("hasNetworkPermission", "()Z");
}
void ADSdk::openNetworkSetting()
{
    host().callVoid("openNetworkSetting", "()V");
}
bool ADSdk::isAgreePrivacyPolicy()
{
    return host().callBool("isAgreePrivacyPolicy", "()Z");
}
void ADSdk::setAgreePrivacyPolicy()
{
    host().callVoid("setAgreePrivacyPolicy", "()V");
}
void ADSdk::showUserProtocolDetail()
{
    host().callVoid("showUserProtocolDetail", "()V");
}
void ADSdk::showPrivacyPolicyDetail()
{
    host().callVoid("showPrivacyPolicyDetail", "()V");
}
bool ADSdk::isLotteryEnalbe()
{
    return host().callBool("isLotteryEnalbe", "()Z");
}
bool ADSdk::getSwitchCn(const std::string& key)
{
    return host().callBool("getSwitchCn", "(Ljava/lang/String;)Z", {key});
}
int ADSdk::getOnlinePara(const std::string& key)
{
    return host().callInt("getOnlinePara", "(Ljava/lang/String;)I", {key});
}
std::string ADSdk::getOnlineData(const std::string& key)
{
    return host().callText("getOnlineData", "(Ljava/lang/String;)Ljava/lang/String;", {key});
}
int ADSdk::getRateState()
{
    return host().callInt("getRateState", "()I");
}
