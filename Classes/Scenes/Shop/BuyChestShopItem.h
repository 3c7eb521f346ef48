#pragma once

#include "Classes/Economy/ShopSystemTimer.h"
#include "Classes/Scenes/Shop/ShopItems.h"

class LoadEffect;

// Chests that open at once: the day's free ones for a video, tickets, and fine gear.
class BuyChestShopItem : public ShopItem, public ShopSystemTimerProtocol {
public:
    enum EN_BUY_CHEST_TYPE { freeVideo = 0, tickets = 2, fineGear = 4 };
    static BuyChestShopItem* create() { return engine::make<BuyChestShopItem>(); }
    ~BuyChestShopItem() override;
    void initAfterLoadFromCsb(EN_BUY_CHEST_TYPE type, ShopProtocol* shop);

    void shopSystemTimer_refresh() override;

private:
    void showFreeVideo();
    void showTickets(ShopProtocol* shop);
    void showFineGear(ShopProtocol* shop);
    void freeVideoButtonClicked();
    void showTicketsPrice();
    void diamondsChestButtonClicked(ShopProtocol* shop);
    void setVideoReady(bool ready);

    engine::Ptr<engine::Timeline> videoIcon;
    bool videoReady = false;
};
