#pragma once

#include "Classes/NetSystem/Login/SocialAccountUserInfo.h"

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

enum class kPurchaseResult { delivered = 0, error = 1, cancelled = 2 };

// One product of "ResourcesV300/ItemData.json".
struct Itemdata {
    std::string id, productid, name, desc;
    int Price = 0;
};

// The game's one way to the host around it: ads, store, analytics, login, sharing, the device. A
// host that lacks a method is normal: the call does nothing and gives false, 0 or "". One callback
// of each kind is pending; the host's answer may come late or never, so a callback must know by
// itself whether its screen still lives. Main thread only.
class ADSdk {
public:
    static ADSdk& getInstance();
    // Drops every pending callback, but the login's.
    static void destroyInstance();

    // Ads and rewarded videos, in ADSdk_Ads.cpp. Nothing is advertised during the guided steps.
    void showBanner();
    void hideBanner();
    void hideNativeAd();
    // Where it stands, in design units; sizes below 1 are shares of the window. The body is in
    // Scenes/Common/NativeAd.cpp.
    bool showNativeWithInterstitial(bool flag, const std::string& page, int x, int y, float width,
                                    float height);
    // If the gate lets it through, and some time after the one before. Counted under the counter's
    // preference, if it has a name.
    void showInterstitial(const std::string& page, const std::string& gate,
                          const std::string& counter);
    // At once; the host knows what flag and kind mean.
    void showInterstitial(bool flag, int kind, const std::string& page);
    void closeHomeAd();
    void showExitAd();
    bool getNoAdState();
    // Whether the account is free of ads. The server knows; the host hears of it once.
    void checkNoAdState();
    void setNoAd(const std::function<void(bool success)>& done);
    bool getAdType();
    bool hasVideo(const std::string& page);
    // The callback runs once, when the video was watched to its end.
    void playVideoWithCallBack(std::function<void()> callback, const std::string& page);
    void playVideo();
    int getVideoState();
    int getVideoRate();

    // Store, in ADSdk_Store.cpp. The callback runs when the player has what he bought, or not.
    void purchaseSku(const std::string& sku, std::function<void(kPurchaseResult)> callback);
    // The host's answer: a product that was paid, or "" and others when it was not. A restored one
    // is what the store still keeps from an earlier purchase.
    void purchaseReported(const std::string& storeProductId, bool restored);
    void restore();
    // No host of this game reaches that store.
    void buySkuOppoInd(const std::string& /*order*/, const std::string& /*sku*/, int /*price*/,
                       const std::string& /*name*/, const std::string& /*description*/,
                       bool /*consumable*/)
    {
    }
    void requestSendStuffOfLastPurchase();
    void consumePurchase(const std::string& sku);
    void consumePurchaseCN(const std::string& sku);
    std::string getPrice(const std::string& sku);
    std::string getCurrencyCode(const std::string& sku);
    // Between the game's product ids and the store's; "" for an unknown one.
    const std::vector<Itemdata>& getItemData();
    std::string getIdOfCNVersion(const std::string& sku);
    std::string getSkuOfCNVersion(const std::string& storeProductId);

    // Analytics, in ADSdk_Analytics.cpp
    void startLevel(const std::string& name);
    void failedLevel(const std::string& name);
    void finishedLevel(const std::string& name);
    void setLevel(int level);
    void sendEvent(const std::string& name);
    void sendEvent(const std::string& name, const std::string& key, const std::string& value);
    void sendEventMap(const std::string& name, const std::map<std::string, std::string>& values);
    // Reaches the host on a later turn of the frame loop.
    void eventAnalyisSumParms(const std::string& name, const std::string& json, int value);
    void sendAdjustEvent(const std::string& token);

    // Login, sharing, pages outside the game, in ADSdk_Social.cpp
    void loginWithCallBack(int accountType,
                           std::function<void(bool, SocialAccountUserInfo)> callback);
    void shareWithCallBack(int kind, int value, std::function<void(bool)> callback);
    void shareToPlatform(int platform, const std::string& text, std::function<void(bool)> callback);
    // The callback runs when the player comes back from the page.
    void followWithCallBack(const std::string& url, std::function<void(bool)> callback);
    void openUrl(const std::string& url);
    // The page of the newest version
    void goToDownloadNewVersion();
    void followWeChat();
    void showLeaderBoard();
    void submitScore(int score);
    void useRedemptionCodeWithCallBack(const std::string& code, std::function<void(bool)> callback);
    void useRedemptionCode(const std::string& code);
    void sendSuggestion(const std::string& text);
    void rate(const std::string& text);
    bool hasMoreGame();
    void showMoreGame();
    bool hasIcon();
    void showIcon();
    void onExit();
    void callUpDialog(int id);
    void showOstrelTask();

    // The device and its settings, in ADSdk_Device.cpp
    std::string getCountryCode();
    // Static, as it is asked before the preferences are open, which the instance reads.
    static std::string getAndroidPackageName();
    std::string getImei();
    std::string getAndroidId();
    std::string getPlatformToken() { return "android"; }
    // The host can only cancel one: nothing is scheduled.
    void addLocalNotification(int /*id*/, int /*seconds*/, const std::string& /*text*/,
                              const std::string& /*title*/)
    {
    }
    void removeLocalNotification(int id);
    bool isPushOpen();
    void openPush();
    bool isNetworkConnected();
    bool hasNetworkPermission();
    void openNetworkSetting();
    bool isAgreePrivacyPolicy();
    void setAgreePrivacyPolicy();
    void showUserProtocolDetail();
    void showPrivacyPolicyDetail();

    // Switches that the host reads from afar
    bool isLotteryEnalbe();
    bool getSwitchCn(const std::string& key);
    int getOnlinePara(const std::string& key);
    std::string getOnlineData(const std::string& key);
    int getRateState();

    // When the last interstitial was let through, in seconds since 1970.
    std::int64_t m_lastInterstitialTime;
    bool m_noAd = false;
    std::string m_pendingSku;
    std::function<void(kPurchaseResult)> m_purchaseCallBack;
    std::function<void()> m_videoCallBack;
    std::function<void(bool)> m_shareCallBack;
    std::function<void(bool)> m_followCallBack;
    std::function<void(bool)> m_redemptionCallBack;
    // The store account's name, once the host reported it.
    std::string m_thirdPartyUserName;
    static std::function<void(bool, SocialAccountUserInfo)> m_loginCallBack;

private:
    ADSdk();
    bool checkInterstitialTime();
    std::vector<Itemdata> items;
    static std::unique_ptr<ADSdk> sInstance;
};
