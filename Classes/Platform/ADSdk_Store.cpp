// The store, as ADSdk reaches it.

#include "Classes/Core/Answer.h"
#include "Classes/Core/Global.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/IAPUtils.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "engine/data/Json.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/host/HostCalls.h"

#include <algorithm>
#include <utility>

using engine::host;

namespace {

// The item file gives the store's word for "no connection" this id.
const char* const networkProblem = "netProblem";

// The product asked for is named in the report, but the price is that of the product the store
// reported. The two differ when something else was paid.
void reportPurchase(const std::string& asked, const std::string& got, const char* result)
{
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        9, aboutPlayer({{13, asked}, {14, result}}), Global::getPriceInUSD(got));
}

} // namespace

void ADSdk::purchaseSku(const std::string& sku, std::function<void(kPurchaseResult)> callback)
{
    const auto& items = getItemData();
    const auto item = std::ranges::find(items, sku, &Itemdata::id);
    // An unknown id is answered before any state changes, so a purchase already under way keeps
    // its id and callback.
    if (item == items.end()) {
        answer(callback, kPurchaseResult::error);
        return;
    }
    Global::sendAjustPurchaseStartEvent(sku);
    // The id and callback must be in place before buyStuff, because purchaseReported compares the
    // host's answer with them.
    m_pendingSku = sku;
    m_purchaseCallBack = std::move(callback);
    IAPUtils::getInstance().beginPurchase(sku);
    host().callVoid("buyStuff",
                    "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;I)V",
                    {sku, item->productid, item->name, item->desc, item->Price});
}

void ADSdk::purchaseReported(const std::string& storeProductId, bool restored)
{
    const std::string sku = getSkuOfCNVersion(storeProductId);
    // A restored product leaves the pending id and callback alone, so a purchase under way still
    // gets its own answer.
    if (restored) {
        IAPUtils::getInstance().pushRestoreSku(sku);
        return;
    }
    if (!storeProductId.empty())
        engine::preferences().setBool("hasMakePurchase", true);

    // Taken once: the host may say it again.
    const std::string asked = std::exchange(m_pendingSku, "");
    // Both slots are empty before the callback runs, so it can start another purchase without
    // having it wiped afterwards.
    const auto callback = std::exchange(m_purchaseCallBack, nullptr);
    // If "a" was asked for, "a" goes on to the delivery below, "b" or "" ends as cancelled, and
    // networkProblem ends as an error. Only that error skips turnBack and restore. A repeated
    // report finds `asked` empty and comes here too.
    if (asked.empty() || sku != asked) {
        const bool noNetwork = sku == networkProblem;
        reportPurchase(asked, sku, noNetwork ? "error" : "cancel");
        if (!noNetwork)
            IAPUtils::getInstance().turnBack(asked);
        answer(callback, noNetwork ? kPurchaseResult::error : kPurchaseResult::cancelled);
        // Something else was paid, or this before. The store knows whether the player has it.
        if (!noNetwork && (!sku.empty() || IAPUtils::whoIsOwed(asked) == IAPUtils::Owed::player))
            restore();
        return;
    }
    reportPurchase(asked, sku, "success");
    // The callback is copied, as the delivery may end after this method has returned. A failed
    // delivery is told as cancelled, not as an error.
    const auto granted = [callback](bool success) {
        answer(callback, success ? kPurchaseResult::delivered : kPurchaseResult::cancelled);
    };
    if (m_noAd) {
        IAPUtils::getInstance().distribute(sku, granted);
        return;
    }
    // Whoever buys anything is rid of the ads.
    WWebSocketUtils::sendTogether("purchaseCn",
                                  [&] {
                                      // The ad-free mark and the goods are collected in one batch,
                                      // so that the player does not get one without the other. The
                                      // buyer's callback hangs on distribute alone. The lambda
                                      // refers to locals, so it has to run before sendTogether
                                      // returns.
                                      setNoAd({});
                                      IAPUtils::getInstance().distribute(sku, granted);
                                  },
                                  {});
}

void ADSdk::restore()
{
    // The restore is announced first, so that products reported during the host call already meet
    // it.
    IAPUtils::getInstance().restoreBegins();
    host().callVoid("restore", "()V");
}
void ADSdk::requestSendStuffOfLastPurchase()
{
    host().callVoid("requestSendStuffOfLastPurchase", "()V");
}
void ADSdk::consumePurchase(const std::string& sku)
{
    host().callVoid("consumePurchase", "(Ljava/lang/String;)V", {sku});
}
void ADSdk::consumePurchaseCN(const std::string& sku)
{
    // Unlike consumePurchase, this sends the store's product id; an unknown sku is sent as "".
    host().callVoid("consumePurchaseCN", "(Ljava/lang/String;)V", {getIdOfCNVersion(sku)});
}
std::string ADSdk::getPrice(const std::string& sku)
{
    return host().callText("getPrice", "(Ljava/lang/String;)Ljava/lang/String;", {sku});
}
std::string ADSdk::getCurrencyCode(const std::string& sku)
{
    return host().callText("getCurrencyCode", "(Ljava/lang/String;)Ljava/lang/String;", {sku});
}

const std::vector<Itemdata>& ADSdk::getItemData()
{
    // Once filled, the list is not changed again, which keeps the iterator in purchaseSku valid.
    // While it is empty, each call reads the file anew, and until that succeeds every purchase
    // ends as an error.
    if (!items.empty())
        return items;
    const auto json = engine::Json::parse(engine::files().readText("ResourcesV300/ItemData.json"));
    if (!json)
        return items;
    for (const engine::Json& row : json->elements())
        items.push_back({row["id"].asString(), row["productid"].asString(), row["name"].asString(),
                         row["desc"].asString(), row["Price"].asInt()});
    return items;
}

std::string ADSdk::getIdOfCNVersion(const std::string& sku)
{
    for (const Itemdata& item : getItemData())
        if (item.id == sku)
            return item.productid;
    return "";
}

std::string ADSdk::getSkuOfCNVersion(const std::string& storeProductId)
{
    // The first match wins, so each productid should stand in one row only. If two rows shared
    // one, buying the second would be reported as the first, and purchaseReported would treat it
    // as a different product.
    for (const Itemdata& item : getItemData())
        if (item.productid == storeProductId)
            return item.id;
    return "";
}
