#include "Classes/Economy/IAPUtils.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/IapDiamondsModel.h"
#include "Classes/Events/SpecialActivityModel.h"
#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_userDefault.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "engine/base/Log.h"
#include "engine/data/Json.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Events.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <random>

namespace {

std::unique_ptr<IAPUtils> instance;

const char* const packFile = "IapInfo_AND.json";

const char* const seasonsForMoney[] = {"MidAutumn", "Halloween", "Christmas2018", "Halloween2019"};

// On the device: the products whose delivery began, and each delivery's number.
const char* const unfinishedKey = "UnFinishedDistributePacks";
std::string numberKey(const std::string& sku)
{
    return "UnFinishedDistributePacks_" + sku;
}
// On the server: the number of the last one that arrived.
std::string arrivedKey(const std::string& sku)
{
    return "delivered_" + sku;
}

const std::map<std::string, IAPItem::Kind> kinds = {{"IAPCoin", IAPItem::coins},
                                                    {"IAPDiamond", IAPItem::diamonds},
                                                    {"IAPTicket", IAPItem::tickets},
                                                    {"IAPEquip", IAPItem::equip},
                                                    {"IAPNoAds", IAPItem::noAds}};

std::optional<IAPItem> readItem(const engine::Json& row)
{
    const auto kind = kinds.find(row["type"].asString());
    if (kind == kinds.end())
        return std::nullopt;
    const IAPItem item{kind->second, row["amount"].asInt(), row["equipType"].asInt(),
                       row["equipId"].asInt(), row["ownedDiamonds"].asInt()};
    const bool counted = item.kind <= IAPItem::tickets;
    const bool readable = counted ? item.amount > 0
                                  : item.kind != IAPItem::equip ||
                                        (row["equipType"].isNumber() && row["equipId"].isNumber());
    return readable ? std::optional(item) : std::nullopt;
}

std::vector<std::string> unfinished()
{
    std::vector<std::string> skus = split(engine::preferences().getString(unfinishedKey), ",");
    std::erase(skus, "");
    return skus;
}

void setUnfinished(const std::vector<std::string>& skus)
{
    std::string text;
    for (const std::string& sku : skus)
        text += (text.empty() ? "" : ",") + sku;
    engine::preferences().setString(unfinishedKey, text);
    engine::preferences().flush();
}

// Another player may use the phone before the store's purchase is settled.
std::string ownMark()
{
    return std::to_string(HttpDataManager::getUniqueUserId()) + "-";
}

bool isAnothers(const std::string& sku)
{
    const std::string number = engine::preferences().getString(numberKey(sku));
    return !number.empty() && !number.starts_with(ownMark());
}

// The number under which the product is delivered, until that is settled.
std::string beginDelivery(const std::string& sku)
{
    engine::Preferences& kept = engine::preferences();
    if (const std::string number = kept.getString(numberKey(sku)); !number.empty())
        return number;
    std::random_device random;
    const std::string number =
        ownMark() + std::to_string(random()) + "-" + std::to_string(random());
    kept.setString(numberKey(sku), number);
    std::vector<std::string> skus = unfinished();
    std::erase(skus, sku);
    skus.push_back(sku);
    setUnfinished(skus);
    return number;
}

void forget(const std::string& sku)
{
    engine::preferences().remove(numberKey(sku));
    std::vector<std::string> skus = unfinished();
    std::erase(skus, sku);
    setUnfinished(skus);
}

bool wasBegun(const std::string& sku)
{
    return !engine::preferences().getString(numberKey(sku)).empty();
}

} // namespace

Equip IAPItem::getEquip() const
{
    Equip item;
    item.init(EquipType(equipType), equipId);
    return item;
}

int IAPItem::getDiamondsForOwned() const
{
    return kind == equip && ownedDiamonds > 0 && getEquip().isOwned() ? ownedDiamonds : 0;
}

void IAPItem::distributeStuff(const std::string& reason, int times) const
{
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    switch (kind) {
    case coins:
        data.addCoin_network(amount, reason, {});
        break;
    case diamonds:
        data.addDaimond_network(times * amount, reason, {});
        break;
    case tickets:
        data.addTicket_network(amount, reason, {});
        break;
    case equip: {
        const Equip item = getEquip();
        if (const int instead = getDiamondsForOwned())
            data.addDaimond_network(instead, reason, {});
        const int wearer = Global::In().isPlayerMale() ? 1 : 2;
        if (item.getSex() != 0 && item.getSex() != wearer)
            item.own_network({});
        else
            item.ownThenUse_network([item](bool success) {
                if (success)
                    CommonUtils::makePlayerWearEquip_raw_local(item);
            });
        break;
    }
    case noAds:
        ADSdk::getInstance().setNoAd({});
        break;
    }
}

IAPUtils& IAPUtils::getInstance()
{
    if (!instance)
        instance = std::make_unique<IAPUtils>();
    return *instance;
}

void IAPUtils::destroyInstance()
{
    instance.reset();
}

void IAPUtils::initIAP()
{
    const auto json = engine::Json::parse(engine::files().readText(packFile));
    if (!json) {
        engine::log("%s can't be read: nothing can be bought", packFile);
        return;
    }
    for (const engine::Json& row : json->elements()) {
        IAPPacks pack{row["name"].asString(), row["purchasedSaveKey"].asString(), {}};
        for (const engine::Json& each : row["items"].elements())
            if (const auto item = readItem(each))
                pack.items.push_back(*item);
        // Half a pack would be worse than none.
        if (pack.items.size() == row["items"].size() && !pack.items.empty())
            packs.emplace(row["iap"].asString(), std::move(pack));
        else
            engine::log("the pack %s holds what can't be read", pack.name.c_str());
    }
    // Those of the seasons stay after their time: the store may still owe them.
    for (const char* season : seasonsForMoney) {
        const auto activity = NameSpace_SpecialActivity::readSpecialActivity(season);
        const auto& offer = activity.speicalActiviyLayer.speicalActiviyUI;
        if (offer.buyType == "Iap")
            packs.emplace(offer.currentPrice_android, activity.getPack());
    }
}

const std::vector<IAPItem>& IAPUtils::getItems(const std::string& sku) const
{
    static const std::vector<IAPItem> none;
    const auto found = packs.find(sku);
    return found == packs.end() ? none : found->second.items;
}

void IAPUtils::distribute(const std::string& sku, const Done& done)
{
    // The store sells nothing that it still keeps, so an earlier delivery of it is settled.
    forget(sku);
    deliver(sku, done);
}

void IAPUtils::deliver(const std::string& sku, const Done& done)
{
    const auto found = packs.find(sku);
    if (found == packs.end()) {
        engine::log("no pack for the product %s", sku.c_str());
        answer(done, false);
        return;
    }
    const IAPPacks& pack = found->second;
    const std::string number = beginDelivery(sku);
    const IapDiamondsModel* gems = FactoryOfIapDiamondsModel::findProduct(sku);
    const bool isDoubled = gems && gems->shouldShowChristmas2019DoubleGems();
    WWebSocketUtils::sendTogether(
        "distributeItems" + pack.name,
        [&] {
            SocketSendMsgUtils_userDefault::sendMsg_userDefaultSet(
                "delivered", WPair(arrivedKey(sku), engine::Value(number)), {}, true);
            if (!pack.purchasedSaveKey.empty())
                UserDefaultNetDataCenter::setDataForKey(pack.purchasedSaveKey, engine::Value(1),
                                                        {});
            for (const IAPItem& item : pack.items)
                item.distributeStuff(pack.name, isDoubled ? 2 : 1);
        },
        [sku, done, gems, isDoubled](bool success) {
            if (success) {
                if (isDoubled)
                    gems->setIsBoughtChristmas2019DoubleGems();
                settle(sku);
            }
            answer(done, success);
        });
}

void IAPUtils::restoreBegins()
{
    if (unanswered++ == 0)
        settledSince.clear();
}

void IAPUtils::settle(const std::string& sku)
{
    getInstance().settledSince.insert(sku);
    ADSdk::getInstance().consumePurchaseCN(sku);
    forget(sku);
}

void IAPUtils::pushRestoreSku(const std::string& sku)
{
    if (packs.contains(sku) && std::ranges::find(restored, sku) == restored.end())
        restored.push_back(sku);
}

void IAPUtils::distributeRestoreSku()
{
    unanswered = std::max(0, unanswered - 1);
    // Who asked is logged out, and what the store named was not understood.
    if (packs.empty())
        return;
    std::vector<std::string> skus = std::exchange(restored, {});
    if (restoring)
        return; // the store will report again what is left
    restoring = true;
    // What the store no longer keeps was settled just before the game ended.
    for (const std::string& sku : unfinished())
        if (std::ranges::find(skus, sku) == skus.end())
            forget(sku);
    std::erase_if(skus, [this](const std::string& sku) {
        return settledSince.contains(sku) || isAnothers(sku);
    });
    const auto finish = [this](bool success) {
        restoring = false;
        if (success)
            engine::NotificationCentre::get().post("restoreFinished");
        CommonUtils::notifyMenuLayerChangedCoreData();
    };
    const auto deliverAll = [this, finish](const std::vector<std::string>& missing) {
        WWebSocketUtils::sendTogether(
            "restoreDistribute",
            [&] {
                // It rids him of the ads late, too.
                if (!missing.empty() && !ADSdk::getInstance().m_noAd)
                    ADSdk::getInstance().setNoAd({});
                for (const std::string& sku : missing)
                    deliver(sku, {});
            },
            finish);
    };

    std::vector<WPair> begun;
    for (const std::string& sku : skus)
        if (wasBegun(sku))
            begun.emplace_back(arrivedKey(sku),
                               engine::Value(engine::preferences().getString(numberKey(sku))));
    if (begun.empty()) {
        deliverAll(skus);
        return;
    }
    SocketSendMsgUtils_userDefault::sendMsg_userDefaultGet(
        "delivered", begun,
        [skus, finish, deliverAll](bool success, const std::vector<WPair>& arrived) {
            if (!success) {
                finish(false);
                return;
            }
            std::vector<std::string> missing;
            for (const std::string& sku : skus) {
                const std::string number = engine::preferences().getString(numberKey(sku));
                const bool there = std::ranges::any_of(arrived, [&](const WPair& pair) {
                    return pair.key == arrivedKey(sku) && pair.value.asString() == number;
                });
                if (there) {
                    // What arrived just before the game ended has used up its doubling, too.
                    if (const auto* gems = FactoryOfIapDiamondsModel::findProduct(sku);
                        gems && gems->shouldShowChristmas2019DoubleGems())
                        gems->setIsBoughtChristmas2019DoubleGems();
                    settle(sku);
                } else if (!getInstance().settledSince.contains(sku))
                    missing.push_back(sku);
            }
            deliverAll(missing);
        });
}

void IAPUtils::checkNotFinished_callOnlyOnce()
{
    if (std::exchange(asked, true) && unfinished().empty())
        return;
    ADSdk::getInstance().restore();
}
