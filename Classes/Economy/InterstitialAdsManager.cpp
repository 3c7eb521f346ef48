#include "Classes/Economy/InterstitialAdsManager.h"

#include "Classes/Core/Global.h"
#include "Classes/Goals/TutorialTools.h"
#include "Classes/NetSystem/Connection/OnlineParamCenter.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "engine/base/Log.h"
#include "engine/files/Preferences.h"

namespace {

struct Panel {
    const char* place;
    const char* shownToday;
    int OnlineParam::*mostADay;
};
// By EN_CURRENT_SHOWING_PANEL
const Panel panels[] = {
    {"profile", "numOfShowInterstitialFromProfileToMain", &OnlineParam::profile},
    {"achievement", "numOfShowInterstitialFromTaskToMain", &OnlineParam::achievement},
    {"setting", "numOfShowInterstitialFromSettingToMain", &OnlineParam::setting},
};

const char* const offersClosed = "numOfCloseSellPopUpNoAds";

void report(const std::string& place)
{
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        7,
        aboutPlayer({{8, "interstitial"},
                     {9, place},
                     {10, "show"},
                     {160, std::to_string(Global::In().getDaysFromCreateAccount())}}),
        0);
}

} // namespace

bool InterstitialAdsManager::checkIfCanShowInterstitial(const std::string& place)
{
    const bool noAds = ADSdk::getInstance().m_noAd, taught = !FirstMatch::isRunning();
    engine::log("ADSdk::checkIfCanShowInterstitial %d %d", noAds, taught);
    if (noAds || !taught)
        return false;
    const int wins = UserDefaultNetDataCenter::getDataForKey("winMatchV3X").asInt();
    const int needed =
        OnlineParamCenter::getInstance().getOnlineParam().interstitialEnableFromMatchWinCnt;
    engine::log("ADSdk::checkIfCanShowInterstitial %d %d", wins, needed);
    if (wins < needed)
        return false;
    report(place);
    return true;
}

void InterstitialAdsManager::checkAndShowInterstitial_fromCurrentShowingSceneToMainScene(int panel)
{
    if (panel < profile || panel > setting)
        return;
    const Panel& left = panels[panel];
    const int most = OnlineParamCenter::getInstance().getOnlineParam().*left.mostADay;
    if (engine::preferences().getInt(left.shownToday) < most)
        ADSdk::getInstance().showInterstitial(left.place, left.place, left.shownToday);
}

void InterstitialAdsManager::increaseNumOfCloseSellPopUpNoAds()
{
    engine::preferences().setInt(offersClosed, engine::preferences().getInt(offersClosed) + 1);
    engine::preferences().flush();
}

void InterstitialAdsManager::resetNumOfCloseSellPopUpNoAds()
{
    engine::preferences().setInt(offersClosed, 0);
    engine::preferences().flush();
}
