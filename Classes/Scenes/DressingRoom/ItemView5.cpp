#include "Classes/Scenes/DressingRoom/ItemView5.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Goals/TrophyFacadeTools.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "engine/base/TextPattern.h"

#include <array>

namespace {

constexpr int outfitText = 410, specialOutfitText = 596, blueVitalityText = 835;
constexpr int specialUnlock = 6;
constexpr int upgradesTrophy = 16, upgradeEvent = 34;

struct StoreItem {
    EquipType kind;
    int ID;
    const char* product;
};
constexpr StoreItem storeItems[] = {
    {EquipType::Shirt, 22, "p3_rkkd5528390.championshirt.299"},
    {EquipType::Pants, 27, "p3_rkkd5528390.championshort.199"},
    {EquipType::Pants, 28, "p3_rkkd5528390.championskirt.199"},
    {EquipType::Socks, 12, "p3_rkkd5528390.championsock.099"},
    {EquipType::Shoes, 14, "p3_rkkd5528390.championshoes.199"},
};

// "" for what the store doesn't sell.
std::string productOf(const Equip& item)
{
    for (const StoreItem& sold : storeItems)
        if (sold.kind == item.getEquipType() && sold.ID == item.getEquipID())
            return sold.product;
    return "";
}

std::string percent(float value)
{
    return gainText(value) + "%";
}

void reportUpgrade(const Equip& item)
{
    static constexpr auto kinds =
        std::to_array<const char*>({"racket", "head", "shirt", "shorts", "socks", "shoes", "skin"});
    static_assert(kinds.size() == itemKindCount);
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        upgradeEvent,
        aboutPlayer({{42, std::to_string(item.getEquipLevel())},
                     {40, kinds.at(static_cast<std::size_t>(item.getEquipType()))},
                     {41, std::to_string(item.getQuality())}}),
        0);
}

} // namespace

bool ItemView5::init(const Equip& shown)
{
    item = shown;
    return GearCell::init("EquipItem.csb");
}

GearLooks ItemView5::getLooks() const
{
    GearLooks looks;
    looks.picture = item.getPictureName();
    looks.name = item.getMutiLanguageName();
    looks.quality = item.getQuality();
    looks.level = item.getEquipLevel();
    looks.maxLevel = item.getEquipType() == EquipType::Skin ? 0 : item.getMaxLevel();
    looks.unlockType = item.getUnlockType();
    looks.unlockValue = item.getUnlockValue();
    looks.currency = static_cast<Price>(item.getBuyType());
    looks.price = static_cast<int>(item.getBuyValue());
    if (looks.currency == Price::store)
        looks.storePrice = Global::getPrice(productOf(item));
    looks.owned = item.isOwned();
    looks.used = item.getUseState();
    looks.unlocked = item.isUnlocked();
    looks.seen = item.getActiveState();
    looks.canUpgrade = item.canUpgrade();
    return looks;
}

GearUpgrade ItemView5::getUpgrade() const
{
    const GameDataBaseManager& data = GameDataBaseManager::getInstance();
    const auto next =
        data.getItemLevel(item.getEquipType(), item.getEquipID(), item.getEquipLevel() + 1);
    return {.before = percent(item.getTalentValue()),
            .after = percent(next.TalentValue),
            .playerLevel = item.getUpgradeLvl(),
            .pieces = item.getUpgradeBlock(),
            .ownPieces = data.getUserInfo().BlocksNum,
            .piecesPicture = "smallICON_equipment.png",
            .currency = static_cast<Price>(item.geUpgradeCurrencyType()),
            .price = item.getUpgradeCurrencyValue()};
}

std::string ItemView5::getDescription() const
{
    if (item.getEquipType() == EquipType::Skin)
        return getStringWithId(item.getUnlockType() == specialUnlock       ? specialOutfitText
                               : item.getEquipID() == outfit::blueVitality ? blueVitalityText
                                                                           : outfitText);
    const int type = item.getTalentType();
    return getStringWithId(CommonUtils::getLocalizedTalentTypeStringId(type)) + ": " +
           engine::fillText(
               getStringWithId(CommonUtils::getLocalizedTalentTypeDescriptionStringId(type)),
               percent(item.getTalentValue()));
}

void ItemView5::use(const Done& done)
{
    CommonUtils::makePlayerWearEquip_network(item, done);
}

void ItemView5::buy(const Done& done)
{
    if (static_cast<Price>(item.getBuyType()) == Price::store) {
        buyFromStore(done);
        return;
    }
    WWebSocketUtils::sendTogether(
        "EquipView_itemBuyCallBack",
        [this] {
            pay(static_cast<int>(item.getBuyValue()), static_cast<Price>(item.getBuyType()),
                "buy_equipment");
            item.ownThenUse_network([item = item](bool success) {
                if (success)
                    CommonUtils::makePlayerWearEquip_raw_local(item);
            });
        },
        done);
}

// Whoever grants purchases gives him the item.
void ItemView5::buyFromStore(const Done& done) const
{
    const std::string product = productOf(item);
    if (product.empty()) {
        done(false);
        return;
    }
    CommonUtils::purchaseSkuWithCallback(product, [item = item, done](kPurchaseResult result) {
        if (result == kPurchaseResult::delivered && item.isOwned())
            CommonUtils::makePlayerWearEquip_network(item, done);
        else
            done(false);
    });
}

void ItemView5::upgrade(const Done& done)
{
    WWebSocketUtils::sendTogether(
        "MenuEquiponUpgradeClickedCallBack",
        [this] {
            GameDataBaseManager::getInstance().addBlock_network(-item.getUpgradeBlock(), "upgrade",
                                                                {});
            TrophyFacadeTools::deltaAddCount_network(upgradesTrophy, 1, {});
            pay(item.getUpgradeCurrencyValue(), static_cast<Price>(item.geUpgradeCurrencyType()),
                "upgrade_equipment");
            item.upgrade_network([item = item](bool success) {
                if (!success)
                    return;
                Global::In().m_player->refreshTalentEffect();
                reportUpgrade(item);
            });
        },
        done);
}
