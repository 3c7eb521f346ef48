#pragma once

#include "Classes/Scenes/Common/BaseLayer.h"
#include "Classes/Scenes/Common/Tips.h"
#include "Classes/Scenes/Shop/ShopItems.h"
#include "engine/ui/Scrolling.h"

// Leads to a section of the shop, and is lit while that section is in sight.
class MenuShopButton : public CsbNode_abstract {
public:
    static MenuShopButton* create() { return engine::make<MenuShopButton>(); }
    void initAfterLoadFromCsb(int captionId, std::function<void()> clicked);
    void setIsHighLighted(bool lit);
};

// The shop, a panel of the main menu: one row of cards with coins, diamonds and chests.
class MenuShop : public BaseLayer, public ShopProtocol {
public:
    // Where it opens.
    enum EN_SCROLL_POSITION_WHEN_ENTER_SHOP { special = 0, coins = 1, diamonds = 2, tickets = 3 };
    static MenuShop* create(EN_SCROLL_POSITION_WHEN_ENTER_SHOP position)
    {
        return engine::make<MenuShop>(position);
    }
    bool init(EN_SCROLL_POSITION_WHEN_ENTER_SHOP position, bool sellsForMoney = true);
    void onEnter() override;

    void menuShopLayerShouldPopOutMoreDiamondsTips() override;
    void menuShopLayerShouldPopOutMoreCoinsTips() override;

private:
    using Layer::init;
    void fillList();
    void scrollTo(int section, bool animated);
    void light(int section);
    void lightSectionInSight(int scrollEvent);
    void showAdsState();
    // He is short of it: here is more.
    void leadTo(int section, int textId);

    bool sellsForMoney = true;
    int firstCards[4] = {};
    engine::ListView* list = nullptr;
    bool movedByButton = false;
    Tips* tips = nullptr; // a child
};

// Hears that the player is short of something that this shop doesn't sell.
class MainLayerUIRefreshProtocol {
public:
    virtual ~MainLayerUIRefreshProtocol() = default;
    virtual void showMoreDiamondsTips() = 0;
    virtual void showMoreCoinsTips() = 0;
};

// The same shop without what costs money or a video.
class MenuShop_purePackage : public MenuShop {
public:
    static MenuShop_purePackage* create(MainLayerUIRefreshProtocol* menu)
    {
        auto* shop = engine::make<MenuShop_purePackage>(coins, false);
        shop->menu = menu;
        return shop;
    }
    void menuShopLayerShouldPopOutMoreDiamondsTips() override
    {
        if (menu)
            menu->showMoreDiamondsTips();
    }
    void menuShopLayerShouldPopOutMoreCoinsTips() override
    {
        if (menu)
            menu->showMoreCoinsTips();
    }

private:
    MainLayerUIRefreshProtocol* menu = nullptr; // outlives it
};
