#include "Classes/Economy/StoreProducts.h"

#include "Classes/Character/Equip.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/Settings.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Platform/ADSdk.h"
#include "engine/base/Events.h"
#include "engine/files/Preferences.h"

#include <algorithm>
#include <cmath>
#include <iterator>

namespace {

struct Product {
    const char* sku;
    const char* price;
    float dollars;
};

// The last numbers of some ids say another price than is asked.
const Product products[] = {
    {"p3_rkkd5528390.gems60.099", "$0.99", 0.99f},
    {"p3_rkkd5528390.gems130.199", "$1.99", 1.99f},
    {"p3_rkkd5528390.gems360.499", "$4.99", 4.99f},
    {"p3_rkkd5528390.gems850.999", "$9.99", 9.99f},
    {"p3_rkkd5528390.gems1600.1999", "$19.99", 19.99f},
    {"p3_rkkd5528390.gems4600.4999", "$49.99", 49.99f},
    {"p3_rkkd5528390.noads.299", "$2.99", 2.99f},
    {"p3_rkkd5528390.startergift.099", "$0.99", 0.99f},
    {"p3_rkkd5528390.startergift4.099", "$0.99", 0.99f},
    {"p3_rkkd5528390.championshirt.299", "$2.99", 2.99f},
    {"p3_rkkd5528390.championshort.199", "$1.99", 1.99f},
    {"p3_rkkd5528390.championskirt.199", "$1.99", 1.99f},
    {"p3_rkkd5528390.championsock.099", "$0.99", 6.99f},
    {"p3_rkkd5528390.championshoes.199", "$1.99", 0.99f},
    {"p3_rkkd5528361.challenge.299", "$2.99", 2.99f},
    {"p3_rkkd5528361.challenge2.199", "$1.99", 1.99f},
    {"p3_rkkd5528390.championpack.799", "$7.99", 7.99f},
    {"p3_rkkd5528390.moonfestpack.299", "$2.99", 2.99f},
    {"p3_rkkd5528361.startergift.399", "$3.99", 3.99f},
    {"p3_rkkd5528390.halloweenpack.699", "$2.99", 2.99f},
    {"p3_rkkd5528390.1redpack.099", "$13.99", 13.99f},
    {"p3_rkkd5528390.christmaspack.499", "$4.99", 4.99f},
    {"p3_rkkd5528361.weekly05.699", "$6.99", 6.99f},
};

std::string getCurrencySign()
{
    constexpr int text = 229;
    std::string sign = getStringWithId(text);
    if (const auto place = sign.find("%d"); place != std::string::npos)
        sign.erase(place, 2);
    return sign;
}

} // namespace

void storeProducts::initPurchase()
{
    engine::Preferences& kept = engine::preferences();
    // An earlier version kept a wrong price of this one.
    if (!kept.getBool("resetSKU_HALLOWEEN_PACKAGEOnce")) {
        kept.setBool("resetSKU_HALLOWEEN_PACKAGEOnce", true);
        kept.setString("p3_rkkd5528390.halloweenpack.699", "");
    }
    for (const Product& product : products)
        if (kept.getString(product.sku).empty())
            kept.setString(product.sku, product.price);
}

std::string storeProducts::getPrice(const std::string& sku)
{
    const auto& items = ADSdk::getInstance().getItemData();
    const auto found = std::ranges::find(items, sku, &Itemdata::id);
    if (found == items.end())
        return "";
    return getCurrencySign() + std::to_string(found->Price);
}

int storeProducts::getPriceInUSD(const std::string& sku)
{
    const auto found = std::ranges::find(products, sku, &Product::sku);
    return found == std::end(products) ? 0 : int(std::ceil(found->dollars));
}

void storeProducts::askHostForPrices()
{
    constexpr std::size_t known = 17;
    constexpr int euro = 317;
    ADSdk& host = ADSdk::getInstance();
    const std::string currency = host.getCurrencyCode(products[0].sku);
    const std::pair<const char*, std::string> signs[] = {
        {"EUR", getStringWithId(euro)}, {"HKD", "HK$"}, {"KRW", "KRW"}, {"JPY", getCurrencySign()},
        {"CNY", getCurrencySign()},     {"IDR", "Rp"},  {"USD", "$"}};
    const auto sign =
        std::ranges::find(signs, currency, &std::pair<const char*, std::string>::first);
    for (std::size_t i = 0; i < known; ++i)
        engine::preferences().setString(products[i].sku,
                                        (sign == std::end(signs) ? "" : sign->second) +
                                            host.getPrice(products[i].sku));
}

std::string storeProducts::getPriceInRupiah(const std::string& dollars)
{
    constexpr std::pair<const char*, int> prices[] = {
        {"0.99", 3999},  {"1.99", 7999},  {"2.99", 11999}, {"3.99", 15999},
        {"4.99", 19999}, {"6.99", 27999}, {"9.99", 39999}, {"19.99", 79999}};
    constexpr int highest = 199999;
    for (const auto& [price, rupiah] : prices)
        if (dollars == price)
            return "Rp" + std::to_string(rupiah);
    return "Rp" + std::to_string(highest);
}

void storeProducts::finishOldProduct(const std::string& sku)
{
    const auto tell = [] { engine::NotificationCentre::get().post("appStorePurchase"); };
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    ADSdk& host = ADSdk::getInstance();
    if (sku == "p3_rkkd5528361.coins16500.999") {
        constexpr int coins = 16500;
        host.m_pendingSku = sku;
        SoundControl::sharedCenter().myPlayEffect("coin");
        data.addCoin_network(coins, "iap", {});
        host.setNoAd({});
        tell();
    } else if (sku == "p3_rkkd5528361.weekly01.199") {
        constexpr int coins = 1000;
        const ItemInfo socks = data.getItems(EquipType::Socks);
        const auto champion = std::ranges::find_if(
            socks.base, [](const auto& item) { return item.second.Name == "Champion"; });
        if (champion == socks.base.end())
            return;
        Equip item;
        item.init(EquipType::Socks, champion->first);
        host.m_pendingSku = sku;
        SoundControl::sharedCenter().myPlayEffect("coin");
        if (!item.isUnlocked())
            data.addCoin_network(coins, "iap", {});
        engine::preferences().setInt("newItemType", int(EquipType::Socks));
        engine::preferences().setString("newItemName", item.getName());
        item.own_network([tell](bool success) {
            if (success)
                tell();
        });
    }
}

void storeProducts::sendPurchaseStart(const std::string& sku)
{
    ADSdk::getInstance().sendAdjustEvent(getSetting("purchaseStart:" + sku));
}
