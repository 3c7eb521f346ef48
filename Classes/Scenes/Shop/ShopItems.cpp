#include "Classes/Scenes/Shop/ShopItems.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/DispatchMessageManager.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Goals/OstrelTaskUtils.h"
#include "Classes/Scenes/NewDay.h"
#include "engine/scene/Actions.h"

using namespace engine;

namespace {

struct CoinsOffer {
    int coins, diamonds;
    int labelId;     // a text, or
    int morePercent; // how much more it gives than the smallest
    float pile;      // how large it looks
};
// By EN_BUY_COINS_TYPE
constexpr CoinsOffer coinsOffers[] = {{0, 0, 0, 0, 1},
                                      {3000, 120, 297, 0, 1.1f},
                                      {21000, 800, 0, 5, 1.4f},
                                      {55000, 2000, 299, 0, 1.7f}};

constexpr int bestValue = 299;

} // namespace

void ShopItem::onEnter()
{
    CsbNode_abstract::onEnter();
    DispatchMessageManager::registListenerForMessage_MainLayer(this, [this](int message) {
        if (message == DispatchMessageManager::refresh)
            showWhetherPayable();
    });
}

void ShopItem::setPrice(const std::string& text, int amount, int UserInfo::*currency)
{
    priceText = nodeNamed<Text>(this, text);
    price = amount;
    priceCurrency = currency;
    priceText->setString(std::to_string(amount));
    showWhetherPayable();
}

void ShopItem::showWhetherPayable()
{
    constexpr Color white{255, 255, 255}, tooDear{255, 120, 104};
    if (priceText)
        priceText->setTextColor(
            GameDataBaseManager::getInstance().getUserInfo().*priceCurrency < price ? tooDear
                                                                                    : white);
}

void ShopItem::setText(const std::string& name, const std::string& words)
{
    nodeNamed<Text>(this, name)->setString(words);
}

void ShopItem::show(const std::string& name, bool visible)
{
    nodeNamed(this, name)->setVisible(visible);
}

void ShopItem::onBuy(const std::string& button, std::function<void()> buy)
{
    auto* widget = nodeNamed<Button>(this, button);
    enableButtonScaleAct(widget, 0.1f);
    widget->addClickListener([this, buy = std::move(buy)](Ref*) {
        if (buying || NewDay::comesFirst())
            return;
        const Ptr<ShopItem> alive(this);
        buying = true;
        SoundUtils::playSfx_buyButtonClicked();
        buy();
    });
}

void BuyCoinsShopItem::initAfterLoadFromCsb(EN_BUY_COINS_TYPE type, ShopProtocol* shop)
{
    const CoinsOffer offer = coinsOffers[type];
    nodeNamed(this, "coins")->setScale(offer.pile);
    if (type == free) {
        showFreeCoins();
        return;
    }
    show("DotRed", offer.labelId == bestValue);
    setText("TopPercentageText", offer.labelId ? getStringWithId(offer.labelId)
                                               : "+" + std::to_string(offer.morePercent) + "%");
    setText("CountOfCoinsText", "+" + std::to_string(offer.coins));
    setPrice("CountOfDiamondsText", offer.diamonds, &UserInfo::DiamondsNum);
    onBuy("buyBtn", [this, offer, shop] { buyButtonClicked(offer.coins, offer.diamonds, shop); });
}

void BuyCoinsShopItem::buyButtonClicked(int coins, int price, ShopProtocol* shop)
{
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    if (data.getUserInfo().DiamondsNum < price) {
        letBuyAgain();
        shop->menuShopLayerShouldPopOutMoreDiamondsTips();
        return;
    }
    WWebSocketUtils::sendTogether(
        "BuyCoinsShopItem_buyButtonClicked",
        [&] {
            data.addDaimond_network(-price, "buy_shop_coin", {});
            data.addCoin_network(coins, "diamonsPurchase", {});
        },
        keepThenShow(
            this,
            [coins](bool success) {
                if (success)
                    CommonUtils::playGetGoldCoinsAnim(coins, {});
                CommonUtils::notifyMenuLayerChangedCoreData();
            },
            // A hasty finger buys once.
            [](BuyCoinsShopItem& item, bool success) {
                item.runAction(
                    sequence({delay(success ? 1 : 0), call([&item] { item.letBuyAgain(); })}));
            }));
}

void BuyCoinsShopItem::showFreeCoins()
{
    for (const char* name : {"PanelOfCoinInfo", "PanelOfBuyBtn", "DotRed"})
        show(name, false);
    for (const char* name : {"FREE_background", "PanelOfGetFreeCoinBtn"})
        show(name);
    setText("TopPercentageText", getStringWithId(324));
    auto* button = nodeNamed<Button>(this, "getFreeCoinBtn");
    enableButtonScaleAct(button, 0.1f);
    const bool partners = OstrelTaskUtils::checkRestrictiveCondition_shouldShowEntryUI();
    button->setEnabled(partners || TaskCommonUtils::isUnlockedDailyTaskSystem());
    button->addClickListener([partners](Ref*) {
        SoundUtils::playSfx_buyButtonClicked();
        if (partners)
            OstrelTaskUtils::showOstrelTaskSystem_showTaskList(
                EN_OSTREL_TASK_ENTRY_POINT::permanent);
        else
            DispatchMessageManager::dispatchMessage_MainLayer(
                DispatchMessageManager::openDailyTask);
    });
}

void BuyDiamondsShopItem::initAfterLoadFromCsb(EN_BUY_DIAMONDS_TYPE type)
{
    const IapDiamondsModel& pack = FactoryOfIapDiamondsModel::getAll()[type];
    setText("DescriptionText", pack.getLabel());
    setText("DiamondsCountText", "+" + std::to_string(pack.amount));
    setText("buyBtnText", Global::getPrice(pack.sku));
    nodeNamed<Sprite>(this, "BackgroundDiamondsIcon")->setPicture(pack.getPictureName());
    show("DotRed", pack.labelId == bestValue);
    showWhetherDoubled(pack);
    NewDay::whenBegun(this, [this, pack] { showWhetherDoubled(pack); });
    onBuy("buyBtn", [this, pack] { buyButtonClicked(pack); });
}

void BuyDiamondsShopItem::showWhetherDoubled(const IapDiamondsModel& pack)
{
    show("Node_Christmas2019", pack.shouldShowChristmas2019DoubleGems());
}

void BuyDiamondsShopItem::buyButtonClicked(const IapDiamondsModel& pack)
{
    CommonUtils::purchaseSkuWithCallback(
        pack.sku, keepThenShow(
                      this,
                      [amount = pack.getAmountNow()](kPurchaseResult result) {
                          if (result != kPurchaseResult::delivered)
                              return;
                          CommonUtils::playGetDiamondsAnim(amount, {});
                          CommonUtils::notifyMenuLayerChangedCoreData();
                      },
                      [pack](BuyDiamondsShopItem& item, kPurchaseResult) {
                          item.showWhetherDoubled(pack);
                          item.letBuyAgain();
                      }));
}
