#include "Classes/Economy/OppoIndIapManager.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Platform/ADSdk.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Json.h"
#include "engine/files/Files.h"

#include <ctime>

namespace {

const OppoIndPayInfo* find(const std::string& sku)
{
    const auto& products = OppoIndIapManager::getOppoIndPayInfoMap();
    const auto found = products.find(sku);
    if (found != products.end())
        return &found->second;
    engine::log("the store has no %s", sku.c_str());
    return nullptr;
}

} // namespace

const std::map<std::string, OppoIndPayInfo>& OppoIndIapManager::getOppoIndPayInfoMap()
{
    static std::map<std::string, OppoIndPayInfo> products;
    if (!products.empty())
        return products;
    const auto json =
        engine::Json::parse(engine::files().readText("ResourcesV300/OppoIndIap.json"));
    if (!json)
        return products;
    if (!json->isArray())
        engine::log("getOppoIndPayInfoMap: no list of products");
    for (const engine::Json& row : json->elements()) {
        const OppoIndPayInfo usual;
        products[row["attachString"].asString()] = {row["attachString"].asString(),
                                                    int(stringToLL(row["priceAmount"].asString())),
                                                    row["productNameString"].asString(),
                                                    row["productDescString"].asString(),
                                                    row["priceLable"].asString(usual.priceLable),
                                                    row["consumable"].asBool()};
    }
    return products;
}

void OppoIndIapManager::buyStuffWithSkuString(const std::string& sku)
{
    if (const OppoIndPayInfo* info = find(sku))
        ADSdk::getInstance().buySkuOppoInd(getOrderString(sku), info->attachString,
                                           info->priceAmount, info->productNameString,
                                           info->productDescString, info->consumable);
}

std::string OppoIndIapManager::getPrice(const std::string& sku)
{
    const OppoIndPayInfo* info = find(sku);
    return info ? info->priceLable + std::to_string(info->priceAmount) : "";
}

std::string OppoIndIapManager::getOrderString(const std::string& sku)
{
    return sku + "|" + getCurrentDateString() + "|cr" +
           std::to_string(CommonUtils::getRandomInt(0, 99999)) + "|";
}

std::string OppoIndIapManager::getCurrentDateString()
{
    const std::tm time = engine::localCalendar(Global::getTimeNowSecondsSince1970_COMMON());
    char text[32];
    return std::string(text, std::strftime(text, sizeof text, "%Y%m%d%H%M%S", &time));
}
