// Ads and rewarded videos, as ADSdk reaches them.

#include "Classes/Core/Answer.h"
#include "Classes/Economy/InterstitialAdsManager.h"
#include "Classes/Goals/TutorialTools.h"
#include "Classes/NetSystem/Connection/OnlineParamCenter.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "engine/base/Clock.h"
#include "engine/base/Events.h"
#include "engine/files/Preferences.h"
#include "engine/host/HostCalls.h"

#include <cstdlib>

using engine::host;

void ADSdk::showBanner()
{
    if (m_tutorialStep == TutorialTools::allDone)
        host().callVoid("showBanner", "()V");
}
void ADSdk::hideBanner()
{
    host().callVoid("hideBanner", "()V");
}

void ADSdk::hideNativeAd()
{
    host().callVoid("hideNativeAd", "()V");
}

// A true answer also takes the turn: the new time is kept in memory and in the preferences, so the
// next call within the interval fails. With an interval of 60 and a last time of 1000, 1060 is
// refused and 1061 passes. A clock set back to 950 is refused, one set back to 900 passes.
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
    // The gate is asked first, because checkInterstitialTime uses up the turn when it passes. The
    // other way round, a closed gate would still delay the next ad.
    if (!InterstitialAdsManager::checkIfCanShowInterstitial(gate) || !checkInterstitialTime())
        return;
    if (!counter.empty()) {
        engine::preferences().setInt(counter, engine::preferences().getInt(counter) + 1);
        engine::preferences().flush();
    }
    host().callVoid("showInterstitial", "(Ljava/lang/String;)V", {page});
}

void ADSdk::showInterstitial(bool flag, int kind, const std::string& page)
{
    // This way neither reads nor moves m_lastInterstitialTime, so it does not delay the
    // interstitials that go through a gate.
    if (!m_noAd && m_tutorialStep == TutorialTools::allDone)
        host().callVoid("showInterstitial", "(ZILjava/lang/String;)V", {flag, kind, page});
}

void ADSdk::checkNoAdState()
{
    // The value comes from the local mirror, so this belongs after the fetch at the start: before
    // it the key gives 0 and m_noAd becomes false.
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
    // m_noAd changes only after the server took the value. The answer may come late, so the lambda
    // asks getInstance() again instead of holding this instance. If "noAD" was never fetched, the
    // lambda does not run, and neither does `done`.
    UserDefaultNetDataCenter::setDataForKey("noAD", engine::Value(true), [done](bool success) {
        if (success) {
            getInstance().m_noAd = true;
            getInstance().closeHomeAd();
            engine::CustomEvents::get().dispatch("EVENT_anyIap");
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
    // This is the host's own view, which can differ from m_noAd.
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
