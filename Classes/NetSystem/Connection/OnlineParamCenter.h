#pragma once

#include "engine/data/Json.h"

#include <array>
#include <string>

// What the server tunes: ads, the rate prompt, free chests, how players are shown.
struct OnlineParam {
    // "normal" and "noGold" let the match offer the rate prompt.
    std::string rateSwitch = "off";
    int interval = 60; // seconds between two interstitials, at least
    // How often an interstitial may show at each place
    int pause = 0, profile = 1, achievement = 1, setting = 1, success = 2, fail = 2, home = 1;
    int openChest = 5;    // reward videos that the chest screen offers
    int summaryChest = 2; // how often the match's end offers its reward video
    std::array<int, 5> shopChest = {0, 5, 30, 120, 240}; // minutes between free video chests
    int RetryVideoMax = 1;
    int showRateMatchWinCnt = 7;
    int interstitialEnableFromMatchWinCnt = 7;
    // Off: every player is a "Guest_" without a picture.
    bool displayNameAndAvatar = false;
};

// Holds them for the life of the process; every answer overwrites what it names.
class OnlineParamCenter {
public:
    static OnlineParamCenter& getInstance()
    {
        static OnlineParamCenter center;
        return center;
    }
    const OnlineParam& getOnlineParam() const { return param; }
    void initParams(const engine::Json& values);

private:
    OnlineParam param;
};
