// Login, sharing and pages outside the game, as ADSdk reaches them.

#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/Settings.h"
#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "Classes/Platform/ADSdk.h"
#include "engine/host/HostCalls.h"

using engine::host;

void ADSdk::loginWithCallBack(int accountType,
                              std::function<void(bool, SocialAccountUserInfo)> callback)
{
    // accountType is the index: 0 and 1 both use Facebook, 2 uses loginWithWeiXin and 3 the
    // third-party account.
    const char* const logins[] = {"loginWithFacebook", "loginWithFacebook", "loginWithWeiXin",
                                  "ccjLoginWithThirdPartyAccount"};
    // The bound 4 is the length of the table and has to grow with it. With -1 or 4 no host method
    // is called.
    if (accountType >= 0 && accountType < 4)
        host().callVoid(logins[accountType], "()V");
    m_loginCallBack = std::move(callback);
}

void ADSdk::shareWithCallBack(int kind, int value, std::function<void(bool)> callback)
{
    constexpr int chineseNetwork = 2, otherNetwork = 3;
    // The slot is shared with shareToPlatform, so a share begun through either method replaces the
    // callback that the other left pending. It is filled before the host is called, so that an
    // answer during the call finds it.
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
    // Only this method fills the slot. A page opened through openUrl alone leaves an earlier
    // follow callback waiting.
    m_followCallBack = std::move(callback);
    openUrl(url);
}

void ADSdk::openUrl(const std::string& url)
{
    host().callVoid("openUrl", "(Ljava/lang/String;)V", {url});
}

void ADSdk::goToDownloadNewVersion()
{
    // A setting that isWebPage refuses opens nothing, and the caller is not told.
    if (const std::string page = getSetting("downloadPage"); isWebPage(page))
        openUrl(page);
}

void ADSdk::showLeaderBoard()
{
    // submitScore reads the same setting, so the scores go to the board that is shown here.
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
    // Stored first, since useRedemptionCode may bring the answer at once. Called by itself,
    // useRedemptionCode leaves this slot untouched.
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
    // The text stays here, as the host's method takes no argument.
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
    // showExitAd calls the same host method, so both have the same effect.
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
