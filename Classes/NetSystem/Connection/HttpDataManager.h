#pragma once

#include "engine/base/Ref.h"

#include <string>

// What the service of server addresses answers.
struct HttpCallbackData {
    std::string address;
    std::string countryCode = "unknown";
    int netCodeVersion = -12345;
};

// The account that plays.
struct HttpUserInfo {
    // Sent at the login.
    enum EN_ACCOUNT_TYPE { guest = 0, facebook = 1, weChat = 2 };

    EN_ACCOUNT_TYPE cid = guest;
    engine::Ptr<engine::Ref> imageTexture; // an engine::Texture
    std::string imageUrl, name;            // of a social account
    HttpCallbackData httpCallbackData;
    std::string platformAccount = "EmptyGuest";
    // The server's; every message's checksum holds it.
    int uniqueUserId = -5566;
};

// Keeps the account from the login to the next one. Main thread only.
class HttpDataManager {
public:
    static HttpUserInfo& getHttpUserInfoModel();
    static void resetWhenSwitchAccount();

    static void setHttpCallbackData(const HttpCallbackData& data);
    static std::string getAdressString();
    static std::string getCountryCode();
    static bool isCountryCodeChina();
    // The social login that this country is offered.
    static HttpUserInfo::EN_ACCOUNT_TYPE getCidAccordingToCountryCode();
    // The server speaks a newer language than this build.
    static bool shouldPopUpUpdateVersionLayer();

    static void setCidAndAccount(HttpUserInfo::EN_ACCOUNT_TYPE cid, const std::string& account);
    static void setNameAndImageUrl(const std::string& name, const std::string& imageUrl);
    static void setImageTexture(engine::Ref* texture);
    static HttpUserInfo::EN_ACCOUNT_TYPE getCid();
    static std::string getPlatformAccountString();
    static void setUniqueUserId(int ID);
    static int getUniqueUserId();
};
