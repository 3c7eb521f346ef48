#pragma once

#include <string>

// Decides whether an interstitial may be shown: never to who is free of ads, in the lessons, or
// before he has won some matches; and on the way back from a panel only so often a day.
class InterstitialAdsManager {
public:
    enum EN_CURRENT_SHOWING_PANEL { profile = 0, task = 1, setting = 2 };

    // Says no, or reports that one is coming at this place. ADSdk::showInterstitial asks.
    static bool checkIfCanShowInterstitial(const std::string& place);
    // The panel that is left for the main menu
    static void checkAndShowInterstitial_fromCurrentShowingSceneToMainScene(int panel);

    // What was shown in this run, and how often the offer without ads was closed today.
    static void increaseAdsShowTimes(int times) { adsShowTimes += times; }
    static int getAdsShowTimes() { return adsShowTimes; }
    static void clearStaticValue() { adsShowTimes = 0; }
    static void increaseNumOfCloseSellPopUpNoAds();
    static void resetNumOfCloseSellPopUpNoAds();

private:
    static inline int adsShowTimes = 0;
};
