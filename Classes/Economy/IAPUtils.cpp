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
#include "engine/base/Events.h"
#include "engine/base/Log.h"
#include "engine/base/Scheduler.h"
#include "engine/data/Json.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <optional>
#include <random>

namespace {

std::unique_ptr<IAPUtils> instance;

const char* const packFile = "IapInfo_AND.json";

const char* const seasonsForMoney[] = {"MidAutumn", "Halloween", "Christmas2018", "Halloween2019"};

// On the device: the deliveries that began, and the number of each. A delivery has its product's
// name. With what came by a code goes the player's number, as no store keeps it for him.
const char* const unfinishedKey = "UnFinishedDistributePacks";
std::string numberKey(const std::string& delivery)
{
    return "UnFinishedDistributePacks_" + delivery;
}
std::string deliveryOfCode(const std::string& sku)
{
    return sku + "+" + std::to_string(HttpDataManager::getUniqueUserId());
}
bool isOfCode(const std::string& delivery)
{
    return delivery.find('+') != std::string::npos;
}
std::string productOf(const std::string& delivery)
{
    return delivery.substr(0, delivery.find('+'));
}
// Products that were delivered, and the store told so. No answer says that it has heard, and a new
// payment for one of them would pass for the old one: so the store is asked until it has let go.
const char* const toldKey = "DeliveredPurchases";
const char* const askTimer = "askStoreAgain";
// On the server: the number of the last one that arrived.
std::string arrivedKey(const std::string& delivery)
{
    return "delivered_" + delivery;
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

std::vector<std::string> listed(const char* key)
{
    std::vector<std::string> skus = split(engine::preferences().getString(key), ",");
    std::erase(skus, "");
    return skus;
}

std::vector<std::string> unfinished()
{
    return listed(unfinishedKey);
}

void list(const char* key, const std::string& sku, bool isIn)
{
    std::vector<std::string> skus = listed(key);
    std::erase(skus, sku);
    if (isIn)
        skus.push_back(sku);
    std::string text;
    for (const std::string& each : skus)
        text += (text.empty() ? "" : ",") + each;
    engine::preferences().setString(key, text);
    engine::preferences().flush();
}

// Beside the number may stand that the player has only gone to pay it.
const char* const atStore = " store";

std::string getNote(const std::string& sku)
{
    return engine::preferences().getString(numberKey(sku));
}

std::string getNumber(const std::string& sku)
{
    const std::string noted = getNote(sku);
    return noted.substr(0, noted.find(' '));
}

// Whose it is, and two random numbers
std::string drawNumber()
{
    std::random_device random;
    return std::to_string(HttpDataManager::getUniqueUserId()) + "-" + std::to_string(random()) +
           "-" + std::to_string(random());
}

bool isNoted(const std::string& sku)
{
    return !getNote(sku).empty();
}

bool isAnothers(const std::string& sku)
{
    const std::vector<std::string> number = split(getNumber(sku), "-");
    // Older versions noted two numbers, and not whose they were.
    return number.size() > 2 &&
           number.front() != std::to_string(HttpDataManager::getUniqueUserId());
}

// The number under which the product is delivered, until that is settled.
void note(const std::string& sku, const std::string& number)
{
    engine::preferences().setString(numberKey(sku), number);
    list(unfinishedKey, sku, true);
}

void forget(const std::string& sku)
{
    engine::preferences().remove(numberKey(sku));
    list(unfinishedKey, sku, false);
}

// The game or the line may have ended before the store heard that the player has it. What it still
// keeps of `settled` says nothing: it was asked before.
void tellAgain(std::vector<std::string>& kept, const std::set<std::string>& settled)
{
    for (const std::string& sku : listed(toldKey)) {
        if (settled.contains(sku))
            continue;
        // He is at the store for another one, and its report will tell whether he has paid.
        if (sku == ADSdk::getInstance().m_pendingSku && std::erase(kept, sku) > 0)
            continue;
        if (!isNoted(sku) && std::erase(kept, sku) > 0)
            ADSdk::getInstance().consumePurchaseCN(sku);
        else
            list(toldKey, sku, false);
    }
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

IAPUtils::~IAPUtils()
{
    engine::Scheduler::get().unschedule(askTimer);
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

IAPUtils::Owed IAPUtils::whoIsOwed(const std::string& sku)
{
    if (isAnothers(sku))
        return Owed::another;
    return isNoted(sku) && !getNote(sku).ends_with(atStore) ? Owed::player : Owed::nobody;
}

void IAPUtils::beginPurchase(const std::string& sku)
{
    // The store sells nothing that it still keeps.
    if (!isNoted(sku))
        note(sku, drawNumber() + atStore);
}

void IAPUtils::turnBack(const std::string& sku)
{
    if (getNote(sku).ends_with(atStore) && !isAnothers(sku))
        forget(sku);
}

void IAPUtils::distribute(const std::string& sku, const Done& done)
{
    // The store has reported it before, when it was asked for what it keeps.
    if (packs.contains(sku) && !isNoted(sku)) {
        answer(done, true);
        return;
    }
    // An earlier delivery of it is settled, or the store wouldn't have sold it.
    const bool isNew = getNote(sku).ends_with(atStore) && !isAnothers(sku);
    note(sku, isNew ? getNumber(sku) : drawNumber());
    deliver(sku, done);
}

void IAPUtils::distributeForCode(const std::string& sku, const Done& done)
{
    deliver(deliveryOfCode(sku), done);
}

void IAPUtils::deliver(const std::string& delivery, const Done& done)
{
    const std::string sku = productOf(delivery);
    const auto found = packs.find(sku);
    if (found == packs.end()) {
        engine::log("no pack for the product %s", sku.c_str());
        answer(done, false);
        return;
    }
    if (!isNoted(delivery))
        note(delivery, drawNumber());
    const IAPPacks& pack = found->second;
    const IapDiamondsModel* gems = FactoryOfIapDiamondsModel::findProduct(sku);
    const bool isDoubled = gems && gems->shouldShowChristmas2019DoubleGems();
    WWebSocketUtils::sendTogether(
        "distributeItems" + pack.name,
        [&] {
            SocketSendMsgUtils_userDefault::sendMsg_userDefaultSet(
                "delivered", WPair(arrivedKey(delivery), engine::Value(getNumber(delivery))), {},
                true);
            if (!pack.purchasedSaveKey.empty())
                UserDefaultNetDataCenter::setDataForKey(pack.purchasedSaveKey, engine::Value(1),
                                                        {});
            for (const IAPItem& item : pack.items)
                item.distributeStuff(pack.name, isDoubled ? 2 : 1);
        },
        [delivery, done, gems, isDoubled](bool success) {
            if (success) {
                if (isDoubled)
                    gems->setIsBoughtChristmas2019DoubleGems();
                settle(delivery);
            }
            answer(done, success);
        });
}

void IAPUtils::restoreBegins()
{
    // The server may still be asked about what an earlier answer named.
    if (unanswered++ == 0 && !restoring)
        settledSince.clear();
}

void IAPUtils::settle(const std::string& delivery)
{
    const std::string sku = productOf(delivery);
    getInstance().settledSince.insert(delivery);
    // Some stores keep a code's product, too. One that is noted there was paid.
    if (!isOfCode(delivery) || !isNoted(sku)) {
        getInstance().settledSince.insert(sku);
        list(toldKey, sku, true);
        ADSdk::getInstance().consumePurchaseCN(sku);
    }
    forget(delivery);

    IAPUtils& store = getInstance();
    store.timesAskedLater = 0;
    if (store.restoring || store.unanswered > 0)
        store.askAgain = true;
    else
        ADSdk::getInstance().restore();
}

void IAPUtils::askLater()
{
    engine::Scheduler::get().unschedule(askTimer);
    if (listed(toldKey).empty())
        return;
    const float seconds = std::exp2(float(timesAskedLater));
    engine::Scheduler::get().schedule({askTimer, seconds, 0}, [this](float) {
        ADSdk& sdk = ADSdk::getInstance();
        // What he is buying or redeeming must not be found before it is reported.
        if (!sdk.m_pendingSku.empty() || sdk.m_redemptionCallBack) {
            askLater();
            return;
        }
        ++timesAskedLater;
        sdk.restore();
    });
}

void IAPUtils::pushRestoreSku(const std::string& sku)
{
    if (packs.contains(sku) && std::ranges::find(restored, sku) == restored.end())
        restored.push_back(sku);
}

void IAPUtils::deliverWhatWaits(const Done& done)
{
    waiting.push_back(done);
    ADSdk::getInstance().restore();
}

void IAPUtils::distributeRestoreSku()
{
    unanswered = std::max(0, unanswered - 1);
    const auto tellWaiting = [this](bool success) {
        for (const Done& done : std::exchange(waiting, {}))
            answer(done, success);
    };
    // Who asked is logged out, and what the store named was not understood.
    if (packs.empty()) {
        tellWaiting(false);
        return;
    }
    std::vector<std::string> skus = std::exchange(restored, {});
    if (restoring) {
        askAgain = true; // the store will report again what is left
        return;
    }
    restoring = true;
    // Settled just before the game ended
    for (const std::string& delivery : unfinished())
        if (!isOfCode(delivery) && std::ranges::find(skus, delivery) == skus.end() &&
            delivery != ADSdk::getInstance().m_pendingSku)
            forget(delivery);
    tellAgain(skus, settledSince);
    std::erase_if(skus, [this](const std::string& sku) {
        return settledSince.contains(sku) || isAnothers(sku) ||
               (!isNoted(sku) && isNoted(deliveryOfCode(sku)));
    });
    for (const std::string& delivery : unfinished())
        if (isOfCode(delivery) && delivery == deliveryOfCode(productOf(delivery)))
            skus.push_back(delivery);
    const auto finish = [this, tellWaiting](bool success) {
        restoring = false;
        if (success)
            engine::NotificationCentre::get().post("restoreFinished");
        CommonUtils::notifyMenuLayerChangedCoreData();
        if (std::exchange(askAgain, false) && success) {
            ADSdk::getInstance().restore();
            return;
        }
        if (success)
            askLater();
        tellWaiting(success);
    };
    const auto deliverAll = [this, finish](const std::vector<std::string>& missing) {
        if (missing.empty()) {
            finish(true);
            return;
        }
        WWebSocketUtils::sendTogether(
            "restoreDistribute",
            [&] {
                // It rids him of the ads late, too.
                if (!ADSdk::getInstance().m_noAd)
                    ADSdk::getInstance().setNoAd({});
                for (const std::string& sku : missing)
                    deliver(sku, {});
            },
            finish);
    };

    std::vector<WPair> begun;
    for (const std::string& sku : skus)
        if (isNoted(sku))
            begun.emplace_back(arrivedKey(sku), engine::Value(getNumber(sku)));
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
                const std::string number = getNumber(sku);
                const bool there = std::ranges::any_of(arrived, [&](const WPair& pair) {
                    return pair.key == arrivedKey(sku) && pair.value.asString() == number;
                });
                if (there) {
                    // What arrived just before the game ended has used up its doubling, too.
                    if (const auto* gems = FactoryOfIapDiamondsModel::findProduct(productOf(sku));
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
    if (std::exchange(asked, true) && unfinished().empty() && listed(toldKey).empty())
        return;
    ADSdk::getInstance().restore();
}
