/*
 * Creates the one ADSdk on first use and starts it with the stored time of the last interstitial,
 * where an empty text counts as 0.
 */
#include "Classes/Platform/ADSdk.h"

#include "engine/files/Preferences.h"

#include <cstdlib>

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
