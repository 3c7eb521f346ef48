#include "Classes/Start/HostCallbacks.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/IAPUtils.h"
#include "Classes/Economy/InterstitialAdsManager.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/Platform/ADSdk.h"
#include "engine/base/Events.h"
#include "engine/base/MainThread.h"

#include <utility>

using engine::runOnMainThread;

namespace {
void notify(const char* name)
{
    engine::NotificationCentre::get().post(name);
}

// Calls a copy: what runs may put another callback in its place.
template <class... Arguments>
void fire(std::function<void(Arguments...)> callback,
          const std::type_identity_t<Arguments>&... arguments)
{
    if (callback)
        callback(arguments...);
}
} // namespace

namespace hostCallbacks {

void onNetStateChanged(std::string state)
{
    runOnMainThread([state = std::move(state)] {
        notify(state == "wifi" || state == "mobile" ? "networkOn" : "networkOff");
    });
}

void WatchedVedio()
{
    runOnMainThread([] {
        const auto callback = std::exchange(ADSdk::getInstance().m_videoCallBack, nullptr);
        if (!callback)
            return;
        TaskCommonUtils::updateNormalDailyTaskProgress_watchVideoCompleted();
        callback();
    });
}

void QueryRestoreFinished()
{
    runOnMainThread([] { IAPUtils::getInstance().distributeRestoreSku(); });
}

void RequestSendStuffOfLastPurchaseFinished()
{
    runOnMainThread([] { notify("RequestSendStuffOfLastPurchaseFinished"); });
}

void SendStuff(std::string storeProductId, bool restored)
{
    runOnMainThread([storeProductId = std::move(storeProductId), restored] {
        ADSdk::getInstance().purchaseReported(storeProductId, restored);
    });
}

void AdShowed()
{
    runOnMainThread([] {
        InterstitialAdsManager::increaseAdsShowTimes(1);
        notify("AdShowed");
    });
}

void AdClosed()
{
    runOnMainThread([] { notify("AdClosed"); });
}

void shareResult(bool success)
{
    runOnMainThread([=] { fire(ADSdk::getInstance().m_shareCallBack, success); });
}

void RedemptionCodeResult(bool success, std::string storeProductId)
{
    runOnMainThread([success, storeProductId = std::move(storeProductId)] {
        // Taken once: the host may say it again, and a code pays.
        ADSdk& sdk = ADSdk::getInstance();
        const auto callback = std::exchange(sdk.m_redemptionCallBack, nullptr);
        if (!callback)
            return;
        sdk.m_pendingSku = sdk.getSkuOfCNVersion(storeProductId);
        callback(success);
    });
}

void getTaskReward(std::string kind, int amount)
{
    runOnMainThread([kind = std::move(kind), amount] {
        const bool coins = kind == "coins";
        const auto show = [coins, amount](bool success, bool) {
            if (success)
                (coins ? CommonUtils::playGetGoldCoinsAnim
                       : CommonUtils::playGetDiamondsAnim)(amount, {});
            CommonUtils::notifyMenuLayerChangedCoreData();
        };
        GameDataBaseManager& data = GameDataBaseManager::getInstance();
        if (coins)
            data.addCoin_network(amount, "Ostrel", show);
        else
            data.addDaimond_network(amount, "Ostrel", show);
    });
}

void getLoginResult(std::string result)
{
    runOnMainThread([result = std::move(result)] {
        SocialAccountUserInfo account;
        const bool success = !result.empty() && account.encryption(result);
        fire(ADSdk::m_loginCallBack, success, account);
    });
}

void uploadThirdPartyUserName(std::string name)
{
    runOnMainThread([name = std::move(name)] { ADSdk::getInstance().m_thirdPartyUserName = name; });
}

} // namespace hostCallbacks
