/*
 * Sends the login request for a guest or a social account and, when the server agrees, makes its
 * reply the state of the game. A social login first gets the account from the host's SDK, then
 * goes through the same request as a guest's. The network and the account kept in the preferences
 * let a later start take up the same account without asking the host. autoLoginWithSavedAccount
 * only sets the current account; a login call has to follow to send the request.
 */
#include "Classes/NetSystem/Login/UserLoginUtils.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Settings.h"
#include "Classes/Core/VersionCodes.h"
#include "Classes/NetSystem/Connection/HttpGetImg.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Login/NetDataCenter.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_abstract.h"
#include "Classes/Platform/ADSdk.h"
#include "engine/base/Events.h"
#include "engine/files/Preferences.h"

namespace NetModelSpace {

struct UserLoginParameter {
    // The :: is needed: within the struct the plain name means the member itself, which would then
    // start from its own unset value.
    int dbVersion = dataVersion, netCodeVersion = ::netCodeVersion, cid = 0;
    std::string imei, extraInfo, plat_account, platform_token;
    int login_type = 0, osType = 1;
    MODEL_FIELDS(dbVersion, netCodeVersion, cid, imei, extraInfo, plat_account, platform_token,
                 login_type, osType)
};

} // namespace NetModelSpace

namespace {

// The second key is the one SocialAccountUserInfo::encryption writes to; the two must stay equal.
constexpr const char *savedType = "thirdPartyType", *savedAccount = "social_user_info";

// Runs before the caller's `succeeded`, which therefore already finds the new user set and offline
// mode off.
void accept(const NetModelSpace::UserLogin& login, const HttpUserInfo& account, LoginType type)
{
    HttpDataManager::setUniqueUserId(login.basicUserInfo.ID);
    Global::In().setOffLineMode(false);
    // Only a plain login takes its message id from the reply; a relogin or a binding leaves the
    // numbering alone.
    if (type == LoginType::login)
        WWebSocketUtils::initMsgIdWhenLoginSucceed(login.initMsgId);
    // A guest's cid is saved too, which keeps autoLoginWithSavedAccount from taking up an older
    // social account.
    engine::preferences().setInt(savedType, account.cid);
    NetDataCenter::setUserLogin(login);
}

// Keeps the picture where the game looks for it.
void useAccount(HttpUserInfo::EN_ACCOUNT_TYPE network, const SocialAccountUserInfo& account)
{
    HttpDataManager::setCidAndAccount(network, account.openId);
    HttpDataManager::setNameAndImageUrl(account.name, account.picture);
    HttpGetImg::getHttpImgWithSaveName(account.picture, account.openId, {});
}

// An early version saved one account for everybody.
void forgetWronglySavedAccount()
{
    constexpr const char* done = "hasFixPlumwickBug";
    engine::Preferences& preferences = engine::preferences();
    if (preferences.getBool(done, false))
        return;
    // Set before the check, so the comparison is made once, whatever it finds.
    preferences.setBool(done, true);
    SocialAccountUserInfo saved;
    if (saved.parseFromString(preferences.getString(savedAccount)) &&
        saved.openId == getSetting("wronglySavedAccount"))
        preferences.setString(savedAccount, "");
}

} // namespace

void UserLoginUtils_common::login(const HttpUserInfo& account, LoginType type,
                                  LoginSucceeded succeeded, LoginFailed failed)
{
    NetModelSpace::UserLoginParameter question;
    question.cid = account.cid;
    question.imei = ADSdk::getInstance().getImei();
    question.extraInfo = ADSdk::getInstance().getAndroidId();
    question.plat_account = account.platformAccount;
    question.platform_token = ADSdk::getInstance().getPlatformToken();
    question.login_type = int(type);

    // These count over the whole run, so each attempt gets an event name of its own: guestLogin1,
    // guestLogin2, and beside them thirdPartyLogin1.
    static int guests = 0, others = 0;
    const std::string event = account.cid == HttpUserInfo::guest
                                  ? "guestLogin" + std::to_string(++guests)
                                  : "thirdPartyLogin" + std::to_string(++others);
    SocketSendMsgUtils_abstract::ask<NetModelSpace::UserLogin>(
        "201", event, question,
        [account, type, succeeded, failed](bool success, const NetModelSpace::UserLogin& reply) {
            if (success) {
                accept(reply, account, type);
                answer(succeeded);
            } else {
                answer(failed, "error ==> guestLoginFailed!");
            }
        },
        // The login screen asks by itself whether to try again.
        {.handleErrors = type != LoginType::login, .withMessageId = false});
}

void UserLoginUtils_common::thirdPartyLogin(HttpUserInfo::EN_ACCOUNT_TYPE network, LoginType type,
                                            LoginSucceeded succeeded, LoginFailed failed)
{
    ADSdk::getInstance().loginWithCallBack(
        network, [=](bool success, const SocialAccountUserInfo& social) {
            // A success without an id counts as a failure, since the id is what goes to the server
            // as plat_account.
            if (!success || social.openId.empty()) {
                answer(failed, "no social account");
                return;
            }
            // This is a copy. The current account changes only in useAccount, once the server has
            // accepted, so a failed login or binding leaves it as it was.
            HttpUserInfo account = HttpDataManager::getHttpUserInfoModel();
            account.cid = network;
            account.platformAccount = social.openId;
            login(
                account, type,
                [=] {
                    useAccount(network, social);
                    // Dispatched after useAccount, so listeners find the new account in place.
                    engine::CustomEvents::get().dispatch("BindThirdPartyAccount");
                    answer(succeeded);
                },
                failed);
        });
}

bool UserLoginUtils_autoLogin::autoLoginWithSavedAccount()
{
    // Has to come first, or the account to be forgotten would be taken up below.
    forgetWronglySavedAccount();
    const int network = engine::preferences().getInt(savedType, HttpUserInfo::guest);
    SocialAccountUserInfo account;
    // A saved network other than the country's stops the automatic login but stays in the
    // preferences, so it can serve again when the country matches.
    if (network == HttpUserInfo::guest ||
        network != HttpDataManager::getCidAccordingToCountryCode() ||
        !account.parseFromString(engine::preferences().getString(savedAccount)))
        return false;
    useAccount(HttpUserInfo::EN_ACCOUNT_TYPE(network), account);
    return true;
}

void UserLoginUtils_autoLogin::clearLoginedUserThirdPartyInfo()
{
    // The guest type alone would stop autoLoginWithSavedAccount; the account is cleared as well,
    // so that its name and picture don't stay behind.
    engine::preferences().setInt(savedType, HttpUserInfo::guest);
    engine::preferences().setString(savedAccount, "");
}

void UserLoginUtils_autoLogin::autoLoginWhenLostConnectionWithCallback(LoginSucceeded succeeded,
                                                                       LoginFailed failed)
{
    WWebSocketUtils::connectWithIpAndPort(
        HttpDataManager::getAdressString(), [succeeded, failed](bool open) {
            if (open)
                reloginWhenOldUserUpdateToNetsystemVersion(succeeded, failed);
            else
                answer(failed, "Error:AutoLoginFailed");
        });
}

// Logs in whatever account HttpDataManager holds at this moment. It doesn't connect by itself, so
// after a lost connection it is called only once the socket is open.
void UserLoginUtils_autoLogin::reloginWhenOldUserUpdateToNetsystemVersion(LoginSucceeded succeeded,
                                                                          LoginFailed failed)
{
    UserLoginUtils_common::login(HttpDataManager::getHttpUserInfoModel(), LoginType::relogin,
                                 std::move(succeeded), std::move(failed));
}
