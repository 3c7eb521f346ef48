#include "Classes/Economy/StoreProducts.h"

#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/Settings.h"
#include "Classes/Platform/ADSdk.h"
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

constexpr int currencySign = 229;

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
    std::string sign = getStringWithId(currencySign);
    if (const auto place = sign.find("%d"); place != std::string::npos)
        sign.erase(place, 2);
    return sign + std::to_string(found->Price);
}

int storeProducts::getPriceInUSD(const std::string& sku)
{
    const auto found = std::ranges::find(products, sku, &Product::sku);
    return found == std::end(products) ? 0 : int(std::ceil(found->dollars));
}

void storeProducts::sendPurchaseStart(const std::string& sku)
{
    if (const std::string token = getSetting("purchaseStart:" + sku); !token.empty())
        ADSdk::getInstance().sendAdjustEvent(token);
}
