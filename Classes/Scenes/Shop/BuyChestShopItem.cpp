#include "Classes/Scenes/Shop/BuyChestShopItem.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/Settings.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/ChestVideoFreeDataManager.h"
#include "Classes/Economy/OpenChestAwardDistributeManager.h"
#include "Classes/Economy/TicketChestUtil.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/NewDay.h"
#include "engine/base/Events.h"

using namespace engine;
using FreeChests = ChestVideoFreeDataManager;

namespace {

constexpr int fineGearChest = 6, fineGearPrice = 180;
constexpr int ticketChestName = 33, allTakenToday = 444, highQuality = 302;
const char* const videoFile = "ANIMATIONS/ANIMATION/ANM_Icon_Video.csb";

// How many see the offer, take it, and watch to the end.
void reportVideo(const std::string& step)
{
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        7,
        aboutPlayer({{8, "video"},
                     {9, "chest"},
                     {10, step},
                     {160, std::to_string(Global::In().getDaysFromCreateAccount())}}),
        0);
}

} // namespace

BuyChestShopItem::~BuyChestShopItem()
{
    ShopSystemTimer::getInstance().removeDelegate(this);
    NotificationCentre::get().removeObserver(this);
}

void BuyChestShopItem::initAfterLoadFromCsb(EN_BUY_CHEST_TYPE type, ShopProtocol* shop)
{
    for (const char* name : {"Panel_buyWithWatchVideoBtn", "Panel_buyWithCoins",
                             "Panel_buyWithDiamondsBtn", "DotPurple", "DotRed"})
        show(name, false);
    nodeNamed<Sprite>(this, "BackgroundIconSprite")
        ->setPicture("shop_chest_" + std::to_string(type == freeVideo ? 1 : type) + ".png");
    switch (type) {
    case freeVideo:
        showFreeVideo();
        break;
    case tickets:
        showTickets(shop);
        break;
    case fineGear:
        showFineGear(shop);
        break;
    }
}

void BuyChestShopItem::showFreeVideo()
{
    show("DotPurple");
    show("Panel_buyWithWatchVideoBtn");
    videoIcon = playTimeline(nodeNamed(this, "NodeVideoContainer"), videoFile, "Video_OFF", true);
    onBuy("buyWithWatchVideoBtn", [this] { freeVideoButtonClicked(); });
    // The next video may take a moment to be there.
    NotificationCentre::get().addObserver(this, "AdClosed",
                                          [this](Ref*) { shopSystemTimer_refresh(); });
    ShopSystemTimer::getInstance().setDelegate(this);
    shopSystemTimer_refresh();
}

void BuyChestShopItem::shopSystemTimer_refresh()
{
    const FreeChests& chests = FreeChests::getInstance();
    const FreeChests::State state = chests.getState();
    const bool left = state != FreeChests::allTaken;
    show("CoinIcon", left);
    show("ChestTxt", left);
    if (left) {
        const ChestVideoFreeModel& next = chests.getNext();
        auto* icon = nodeNamed<Sprite>(this, "CoinIcon");
        icon->setPicture(next.picture.name);
        icon->setScale(next.picture.scale);
        setText("ChestTxt", "+" + std::to_string(next.rewardMaximum));
    }
    setText("DescriptionTxt",
            state == FreeChests::ready ? getStringWithId(324)
            : left ? CommonUtils::getLocalizedTimeStringWithTimeInSeconds(chests.getSecondsLeft())
                   : getStringWithId(allTakenToday));
    setVideoReady(state == FreeChests::ready &&
                  ADSdk::getInstance().hasVideo(FreeChests::videoPlace));
}

void BuyChestShopItem::setVideoReady(bool ready)
{
    auto* button = nodeNamed<Button>(this, "buyWithWatchVideoBtn");
    button->setEnabled(ready);
    if (ready == videoReady)
        return;
    videoReady = ready;
    videoIcon->play(ready ? "Ready_Loop" : "Video_OFF", true);
    if (ready)
        reportVideo("exposure");
}

void BuyChestShopItem::freeVideoButtonClicked()
{
    letBuyAgain(); // a video that isn't watched to its end never answers
    if (FreeChests::getInstance().getState() != FreeChests::ready ||
        !ADSdk::getInstance().hasVideo(FreeChests::videoPlace)) {
        shopSystemTimer_refresh();
        return;
    }
    reportVideo("click");
    ADSdk::getInstance().sendAdjustEvent(getSetting("shopVideoToken"));
    ADSdk::getInstance().playVideoWithCallBack(
        [refresh = whileAlive(this, [](auto& item) { item.shopSystemTimer_refresh(); })] {
            reportVideo("close");
            FreeChests::getInstance().takeNext_network([refresh](bool) {
                CommonUtils::notifyMenuLayerChangedCoreData();
                refresh();
            });
        },
        FreeChests::videoPlace);
}

void BuyChestShopItem::showTickets(ShopProtocol* shop)
{
    show("Panel_buyWithCoins");
    setText("DescriptionTxt", getStringWithId(ticketChestName));
    const auto [least, most] =
        TicketChestUtil::ticketsCountCanGetWithChestId(TicketChestUtil::chestId);
    nodeNamed<Sprite>(this, "CoinIcon")->setPicture("smallICON_ticket.png");
    setText("ChestTxt", "+" + std::to_string(least) + "~" + std::to_string(most));
    showTicketsPrice();
    NewDay::whenBegun(this, [this] { showTicketsPrice(); });
    const auto tellShop = [this, shop](void (ShopProtocol::*tell)()) {
        return [this, shop, tell] {
            letBuyAgain();
            (shop->*tell)();
        };
    };
    onBuy("buyWithCoinsBtn", [this, tellShop] {
        TicketChestUtil::buyTicketChest(
            tellShop(&ShopProtocol::menuShopLayerShouldPopOutMoreCoinsTips),
            tellShop(&ShopProtocol::menuShopLayerShouldPopOutMoreDiamondsTips),
            whileAlive(this, [](BuyChestShopItem& item, bool) {
                item.showTicketsPrice();
                item.letBuyAgain();
            }));
    });
}

void BuyChestShopItem::showTicketsPrice()
{
    const TicketChestUtil::Price price = TicketChestUtil::getPrice();
    auto* icon = nodeNamed<Sprite>(this, "buyBtnIcon_coins");
    icon->setPicture(price.inDiamonds ? "diamondCOIN.png" : "Icon-Coin-small.png");
    icon->setScale(price.inDiamonds ? 0.7f : 0.8f);
    setPrice("pointNumTxt_coins", price.amount,
             price.inDiamonds ? &UserInfo::DiamondsNum : &UserInfo::CoinsNum);
}

void BuyChestShopItem::showFineGear(ShopProtocol* shop)
{
    show("DotRed");
    show("Panel_buyWithDiamondsBtn");
    setText("DescriptionTxt", getStringWithId(highQuality));
    nodeNamed<Sprite>(this, "CoinIcon")->setPicture("smallICON_equipment04.png");
    setText("ChestTxt", "100%");
    setPrice("pointNumTxt_diamonds", fineGearPrice, &UserInfo::DiamondsNum);
    onBuy("buyWithDiamondsBtn", [this, shop] { diamondsChestButtonClicked(shop); });
}

void BuyChestShopItem::diamondsChestButtonClicked(ShopProtocol* shop)
{
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    if (data.getUserInfo().DiamondsNum < fineGearPrice) {
        letBuyAgain();
        shop->menuShopLayerShouldPopOutMoreDiamondsTips();
        return;
    }
    WWebSocketUtils::sendTogether(
        "diamondsChestButtonClicked",
        [&] {
            data.addDaimond_network(-fineGearPrice, "buy_shop_chest", {});
            OpenChestAwardDistributeManager::
                distributeAwardsAndPopOutOpenChestLayerWithChestId_network(fineGearChest, {});
        },
        whileAlive(this, [](BuyChestShopItem& item, bool) {
            CommonUtils::notifyMenuLayerChangedCoreData();
            item.letBuyAgain();
        }));
}
