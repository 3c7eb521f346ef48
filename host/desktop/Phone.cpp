#include "host/desktop/Phone.h"

#include "Classes/Core/Settings.h"
#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "Classes/NetSystem/Login/SocialAccountUserInfo.h"
#include "Classes/Start/HostCallbacks.h"
#include "engine/base/Log.h"
#include "engine/data/Json.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "host/desktop/Options.h"

#include <filesystem>
#include <random>

using namespace engine;

namespace {

const std::string& text(const HostArguments& arguments, std::size_t index)
{
    static const std::string none;
    const auto* found =
        index < arguments.size() ? std::get_if<std::string>(&arguments[index]) : nullptr;
    return found ? *found : none;
}

// Advertising, statistics, notifications and other apps' doors: a desktop has none of them, and the
// game goes on without an answer.
const char* const unansweredMethods[] = {
    "addLocalNotification",
    "callUpDialog",
    "ccjPingWithIp",
    "ccjStopPing",
    "closeHomeAd",
    "countEvent",
    "countEventMap",
    "eventAnalyisSumParms",
    "failLevel",
    "finishLevel",
    "followWeChat",
    "getAdType",
    "getCurrencyCode",
    "getOnlineData",
    "getOnlinePara",
    "getPrice",
    "getRateState",
    "getVideoRate",
    "getVideoState",
    "hasIcon",
    "hasMorGame",
    "hideBanner",
    "hideNativeAd",
    "isLotteryEnalbe",
    "moreGame",
    "noAd",
    "openNetworkSetting",
    "openPush",
    "playVideo",
    "rate",
    "sendEventMap",
    "sendSuggestion",
    "setLevel",
    "setNoAd",
    "showBanner",
    "showIcon",
    "showInterstitial",
    "showLeaderboard",
    "showOstrelTask",
    "showPauseAd",
    "showPrivacyPolicyDetail",
    "showUserProtocolDetail",
    "startLevel",
    "submitScore",
    "trackEvent",
};

bool isDeviceId(const std::string& text)
{
    return text.size() == 32 && text.find_first_not_of("0123456789abcdef") == text.npos;
}

// Made once and kept beside the player's data: a new folder is a new device. A damaged one is made
// whole by what the server knows, as a new one would begin a new player.
std::string deviceId(const std::string& folder, const std::string& known)
{
    const std::string path = folder + "/device-id";
    const auto kept = files().readBytes(path);
    if (kept && isDeviceId(*kept))
        return *kept;
    std::string id = known;
    if (!kept || !isDeviceId(known)) {
        std::random_device random;
        char text[33];
        std::snprintf(text, sizeof text, "%08x%08x%08x%08x", random(), random(), random(),
                      random());
        id = text;
    }
    if (kept) {
        files().copy(path, path + ".damaged");
        log("%s was damaged: %s", path.c_str(),
            id == known ? "the player is known by his account" : "a new player begins");
    }
    files().write(path, id);
    return id;
}

// What a network tells about the player of that name.
std::string socialAccount(const std::string& name)
{
    const std::string picture = "http://" + getSetting("serverHost") + "/avatar.png";
    return Json::object()
        .append("name", name.substr(0, 12))
        .append("picture", picture)
        .append("openId", name)
        .write();
}

// A store that keeps what was paid until the game has handed it out, also when the game ends before
// that. Without --grants nobody pays.
void openStore(StandInHost& phone, const Options& options)
{
    const auto kept = [path = options.data + "/store-purchases"](const std::string& product) {
        return path + "." + product;
    };
    phone.answer("buyStuff", [kept, grants = options.grants](const HostArguments& arguments) {
        // An empty product is what a store reports when the player turned back.
        std::string product = grants ? text(arguments, 1) : "";
        // Nor does it sell again what it still keeps.
        if (files().exists(kept(product)))
            product.clear();
        if (!product.empty())
            files().write(kept(product), "paid");
        StandInHost::fire([product] { hostCallbacks::SendStuff(product, false); });
        return HostValue();
    });
    for (const char* consume : {"consumePurchase", "consumePurchaseCN"})
        phone.answer(consume, [kept](const HostArguments& arguments) {
            std::filesystem::remove(kept(text(arguments, 0)));
            return HostValue();
        });
    phone.answer("restore", [start = kept("")](const HostArguments&) {
        const std::filesystem::path first(start);
        for (const auto& file : std::filesystem::directory_iterator(first.parent_path()))
            if (const std::string path = file.path().string(); path.starts_with(start))
                StandInHost::fire([product = path.substr(start.size())] {
                    hostCallbacks::SendStuff(product, true);
                });
        StandInHost::fire(hostCallbacks::QueryRestoreFinished);
        return HostValue();
    });
}

} // namespace

void rememberAccount(const std::string& name)
{
    if (SocialAccountUserInfo().encryption(socialAccount(name)))
        preferences().setInt("thirdPartyType", HttpUserInfo::weChat);
}

std::unique_ptr<Host> makePhone(const Options& options, std::function<void()> exit,
                                std::function<void(const std::string&)> openPage,
                                const std::string& knownDevice)
{
    auto phone = std::make_unique<StandInHost>();
    for (const char* name : unansweredMethods)
        phone->answer(name, HostValue());
    phone->answer("isNetworkConnected", true);
    phone->answer("hasNetworkPermission", true);
    phone->answer("isPushOpen", true);
    phone->answer("isLotteryEnalbe", true);
    phone->answer("getCountryCode", std::string("cn"));
    phone->answer("getAndroidPackageName", std::string("badminton"));
    const std::string id = deviceId(options.data, knownDevice);
    phone->answer("getUniquePsuedoID", id);
    phone->answer("getAndroidId", id.substr(0, 16));
    phone->answer("exitGame", [exit](const HostArguments&) {
        exit();
        return HostValue();
    });
    phone->answer("openUrl", [openPage](const HostArguments& arguments) {
        openPage(text(arguments, 0));
        return HostValue();
    });

    const std::string consent = options.data + "/privacy-agreed";
    phone->answer("isAgreePrivacyPolicy",
                  [consent](const HostArguments&) { return HostValue(files().exists(consent)); });
    phone->answer("setAgreePrivacyPolicy", [consent](const HostArguments&) {
        files().write(consent, "yes");
        return HostValue();
    });

    const bool grants = options.grants;
    phone->answer("hasVideoWithPage", grants);
    // Every page and offer shows; only what would take advertising away stays off.
    phone->answer("getSwitchCn", [grants](const HostArguments& arguments) {
        return HostValue(grants && text(arguments, 0) != "removead");
    });
    phone->answer("playVideoWithPage", [grants](const HostArguments&) {
        if (grants)
            StandInHost::fire(hostCallbacks::WatchedVedio);
        StandInHost::fire(hostCallbacks::AdClosed);
        return HostValue();
    });
    openStore(*phone, options);
    phone->answer("requestSendStuffOfLastPurchase", [](const HostArguments&) {
        StandInHost::fire(hostCallbacks::RequestSendStuffOfLastPurchaseFinished);
        return HostValue();
    });

    // Every player has a social account, on each network.
    const std::string name = options.account.empty() ? id : options.account;
    for (const char* login :
         {"loginWithFacebook", "loginWithWeiXin", "ccjLoginWithThirdPartyAccount"})
        phone->answer(login, [name](const HostArguments&) {
            const std::string account = socialAccount(name);
            StandInHost::fire([account] { hostCallbacks::getLoginResult(account); });
            return HostValue();
        });
    // Without friends to share with, whoever waits for them learns that at once.
    for (const char* share : {"share", "shareToPlatform"})
        phone->answer(share, [grants](const HostArguments&) {
            StandInHost::fire([grants] { hostCallbacks::shareResult(grants); });
            return HostValue();
        });
    phone->answer("useRedemptionCode", [grants](const HostArguments& arguments) {
        const bool good = grants && text(arguments, 0) == "GIFT";
        StandInHost::fire([good] {
            hostCallbacks::RedemptionCodeResult(good, good ? "p3_rkkd5528390.gems60.099" : "");
        });
        return HostValue();
    });
    return phone;
}
