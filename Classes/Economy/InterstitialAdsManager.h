#pragma once

#include <string>

// Decides whether an interstitial may be shown.
// NOT_BUILT_YET: the gate and its counters; no interstitial is ever asked for.
class InterstitialAdsManager {
public:
    static bool checkIfCanShowInterstitial(const std::string& /*gate*/) { return false; }
    static void increaseAdsShowTimes(int) {}
    static void resetNumOfCloseSellPopUpNoAds() {}
    // The number of the panel that is left for the main menu
    static void checkAndShowInterstitial_fromCurrentShowingSceneToMainScene(int) {}
};
