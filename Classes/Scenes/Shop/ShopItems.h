#pragma once

#include "Classes/DataStore/PlayerRecord.h"
#include "Classes/Economy/IapDiamondsModel.h"
#include "Classes/Scenes/Common/CsbNode.h"
#include "engine/ui/Widgets.h"

// What an item of the shop needs of its shop: where the player gets what he can't pay with.
class ShopProtocol {
public:
    virtual ~ShopProtocol() = default;
    virtual void menuShopLayerShouldPopOutMoreDiamondsTips() = 0;
    virtual void menuShopLayerShouldPopOutMoreCoinsTips() = 0;
};

// One card in the shop's list. Its scene file has the looks; the kind, set once, the rest.
class ShopItem : public CsbNode_abstract {
public:
    void onEnter() override;

protected:
    void setText(const std::string& name, const std::string& words);
    void show(const std::string& name, bool visible = true);
    // In red as long as the player can't pay it.
    void setPrice(const std::string& text, int amount, int UserInfo::*currency);
    // Buys with one tap. Until the answer calls `letBuyAgain` the button is off.
    void onBuy(const std::string& button, std::function<void()> buy);
    void letBuyAgain() { buying = false; }

private:
    void showWhetherPayable();

    bool buying = false;
    engine::Text* priceText = nullptr; // a child, if the player pays in the game
    int price = 0;
    int UserInfo::*priceCurrency = nullptr;
};

// Coins for diamonds. The first kind is free: it leads to the daily tasks.
class BuyCoinsShopItem : public ShopItem {
public:
    enum EN_BUY_COINS_TYPE { free = 0, coins3000 = 1, coins21000 = 2, coins55000 = 3 };
    static BuyCoinsShopItem* create() { return engine::make<BuyCoinsShopItem>(); }
    void initAfterLoadFromCsb(EN_BUY_COINS_TYPE type, ShopProtocol* shop);

private:
    void showFreeCoins();
    void buyButtonClicked(int coins, int price, ShopProtocol* shop);
};

// Diamonds from the store.
class BuyDiamondsShopItem : public ShopItem {
public:
    static BuyDiamondsShopItem* create() { return engine::make<BuyDiamondsShopItem>(); }
    void initAfterLoadFromCsb(EN_BUY_DIAMONDS_TYPE type);
    // Whether this purchase would remove the ads
    void setVisisbilityOfNoAdsIcon(bool visible) { show("Icon_Noads", visible); }

private:
    void showWhetherDoubled(const IapDiamondsModel& pack);
    void buyButtonClicked(const IapDiamondsModel& pack);
};
