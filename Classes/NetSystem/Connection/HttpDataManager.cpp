#include "Classes/NetSystem/Connection/HttpDataManager.h"

#include "Classes/Core/VersionCodes.h"

#include <memory>

namespace {
std::unique_ptr<HttpUserInfo> account;
} // namespace

HttpUserInfo& HttpDataManager::getHttpUserInfoModel()
{
    if (!account)
        account = std::make_unique<HttpUserInfo>();
    return *account;
}

void HttpDataManager::resetWhenSwitchAccount()
{
    account.reset();
}

void HttpDataManager::setHttpCallbackData(const HttpCallbackData& data)
{
    getHttpUserInfoModel().httpCallbackData = data;
}

std::string HttpDataManager::getAdressString()
{
    return getHttpUserInfoModel().httpCallbackData.address;
}

std::string HttpDataManager::getCountryCode()
{
    return getHttpUserInfoModel().httpCallbackData.countryCode;
}

bool HttpDataManager::isCountryCodeChina()
{
    return getCountryCode() == "cn";
}

HttpUserInfo::EN_ACCOUNT_TYPE HttpDataManager::getCidAccordingToCountryCode()
{
    return isCountryCodeChina() ? HttpUserInfo::weChat : HttpUserInfo::facebook;
}

bool HttpDataManager::shouldPopUpUpdateVersionLayer()
{
    return getHttpUserInfoModel().httpCallbackData.netCodeVersion > netCodeVersion;
}

void HttpDataManager::setCidAndAccount(HttpUserInfo::EN_ACCOUNT_TYPE cid,
                                       const std::string& accountName)
{
    getHttpUserInfoModel().cid = cid;
    getHttpUserInfoModel().platformAccount = accountName;
}

void HttpDataManager::setNameAndImageUrl(const std::string& name, const std::string& imageUrl)
{
    getHttpUserInfoModel().name = name;
    getHttpUserInfoModel().imageUrl = imageUrl;
}

void HttpDataManager::setImageTexture(engine::Ref* texture)
{
    getHttpUserInfoModel().imageTexture = texture;
}

HttpUserInfo::EN_ACCOUNT_TYPE HttpDataManager::getCid()
{
    return getHttpUserInfoModel().cid;
}

std::string HttpDataManager::getPlatformAccountString()
{
    return getHttpUserInfoModel().platformAccount;
}

void HttpDataManager::setUniqueUserId(int ID)
{
    getHttpUserInfoModel().uniqueUserId = ID;
}

int HttpDataManager::getUniqueUserId()
{
    return getHttpUserInfoModel().uniqueUserId;
}
