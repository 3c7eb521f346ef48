#include "Classes/Scenes/Shop/SellPopUps.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Character/Dress.h"
#include "Classes/Core/Answer.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/Settings.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Economy/IAPUtils.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/MainMenu/FlyToCounter.h"
#include "Classes/Scenes/Shop/SellPopUpManager.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr int secondsOfDay = 86400;
constexpr float closesAfter = 0.7f;

const char* const starterPack = "p3_rkkd5528390.startergift.099";
const char* const firstDaysStarterPack = "p3_rkkd5528390.startergift4.099";
const char* const noAds = "p3_rkkd5528390.noads.299";
const char* const championPack = "p3_rkkd5528390.championpack.799";
const char* const worthOfChampionPack = "p3_rkkd5528390.gems850.999";

// What the starter pack holds, by IAPItem::Kind.
struct Good {
    const char *text, *picture;
};
constexpr Good goods[] = {{"coinNumText", "Icon-Golds.png"},
                          {"diamondNumText", "diamondCOIN.png"},
                          {"ticketNumText", "Ticket Icon.png"}};

std::vector<Equip> championSuit()
{
    std::vector<Equip> suit;
    for (const IAPItem& item : IAPUtils::getInstance().getItems(championPack))
        if (item.kind == IAPItem::equip)
            suit.push_back(item.getEquip());
    return suit;
}

} // namespace

void showPlayerIn(Node* place, const std::vector<Equip>& clothes)
{
    if (!Global::In().m_player)
        return;
    CharacterData player = *Global::In().m_player;
    player.worn(EquipType::Skin).init(EquipType::Skin, outfit::none);
    for (const Equip& part : clothes)
        if (part.getSex() == 0 || part.getSex() == (player.isMale ? 1 : 2))
            player.worn(part.getEquipType()) = part;
    auto* figure = PlayerAnimate::create();
    figure->addShadow();
    place->addChild(figure);
    player.setAnimate(figure->getSkeleton());
    figure->displayAnimation(GameAnimationType::idle, true);
}

SellPopUp* SellPopUpManager::createSellPopUpLimitAndAddToParentWithLocalZorder(
    Node* parent, int z, const std::function<void(bool)>& closed)
{
    SellPopUp* offer = SellPopUpLimit::create();
    offer->setCloseCallback(closed);
    parent->addChild(offer, z);
    return offer;
}

SellPopUp* SellPopUpManager::createSellPopUpNoAdsAndAddToParentWithLocalZorder(
    Node* parent, int z, const std::function<void()>& closed)
{
    SellPopUp* offer = SellPopUpNoAds::create();
    offer->setCloseCallback([closed](bool) { answer(closed); });
    parent->addChild(offer, z);
    return offer;
}

bool SellPopUp::open(const char* sceneFile, const char* name)
{
    if (!Layer::init())
        return false;
    this->name = name;
    initRootNode(sceneFile, true);
    playTimeline(getRootNode(), sceneFile, "On");
    SoundUtils::playSfx_popUp();
    backKey.push(Global::In().m_keyBackControl.get(), name, [this] { closeCallBack(); });
    onTap("CloseBtn", [this] { closeCallBack(); });
    onTap("BuyBtn", [this] { buyCallBack(); });
    reportAt(Moment::opened);
    ADSdk::getInstance().sendAdjustEvent(getSetting("offerShown:" + getProduct()));
    return true;
}

void SellPopUp::setText(const char* name, const std::string& words)
{
    nodeNamed<Text>(getRootNode(), name)->setString(words);
}

void SellPopUp::reportAt(Moment moment) const
{
    if (moment == Moment::opened || moment == Moment::closed)
        report(moment == Moment::opened ? "click" : "close");
}

void SellPopUp::report(const char* action) const
{
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        10, aboutPlayer({{15, name}, {16, action}}), 0);
}

void SellPopUp::buyCallBack()
{
    if (bought || std::exchange(asking, true))
        return;
    reportAt(Moment::buyPressed);
    CommonUtils::purchaseSkuWithCallback(
        getProduct(), keepThenShow(
                          this,
                          [](kPurchaseResult result) {
                              if (result == kPurchaseResult::delivered)
                                  CommonUtils::notifyMenuLayerChangedCoreData();
                          },
                          [](SellPopUp& offer, kPurchaseResult result) {
                              offer.asking = false;
                              if (result != kPurchaseResult::delivered)
                                  return;
                              offer.bought = true;
                              offer.reportAt(Moment::bought);
                              SoundUtils::playSfx_getRewardsButtonClicked();
                              offer.purchaseSucceeded();
                              offer.runAction(sequence(
                                  {delay(closesAfter), call([&offer] { offer.closeCallBack(); })}));
                          }));
}

void SellPopUp::closeCallBack()
{
    const Ptr<SellPopUp> alive(this);
    stopAllActions();
    backKey.remove();
    reportAt(Moment::closed);
    if (partnersEntry)
        OstrelTaskUtils::checkConditionAndPopOutTips(*partnersEntry);
    removeFromParent();
    answer(std::exchange(onClosed, nullptr), bought);
}

bool SellPopUpLimit::init()
{
    if (!open("SellPopUps/SellPopUpLimit_new.csb", "starter_package3"))
        return false;
    partnersEntry = EN_OSTREL_TASK_ENTRY_POINT::starterPackage;
    schedule("countdown", 1, [this](float) { update(); });
    update();
    return true;
}

int SellPopUpLimit::getSecondsLeft()
{
    const std::int64_t start =
        stringToLL(UserDefaultNetDataCenter::getDataForKey("newStartPackageTime").asString());
    return int(std::clamp<std::int64_t>(
        start + secondsOfDay - Global::getTimeNowSecondsSince1970_COMMON(), -1, secondsOfDay));
}

void SellPopUpLimit::update()
{
    const int left = getSecondsLeft();
    nodeNamed(getRootNode(), "timePanel")->setVisible(left >= 0);
    setText("timeText", CommonUtils::getLocalizedTimeStringWithTimeInSeconds(std::max(0, left)));
    setText("priceTxt", Global::getPrice(getProduct()));
    for (const IAPItem& item : IAPUtils::getInstance().getItems(getProduct()))
        if (item.kind <= IAPItem::tickets)
            setText(goods[item.kind].text, "X " + std::to_string(item.amount));
}

void SellPopUpLimit::purchaseSucceeded()
{
    for (const Good& good : goods)
        flyToCounter(good.picture,
                     nodeNamed(getRootNode(), good.text)->convertToWorldSpace({0, 0}));
}

void SellPopUpLimit::reportAt(Moment moment) const
{
    SellPopUp::reportAt(moment);
    // On the first day the button's token is that of the purchase's start, which follows at once.
    if (moment == Moment::buyPressed && getProduct() == starterPack)
        ADSdk::getInstance().sendAdjustEvent(getSetting("starterBuyToken"));
}

std::string SellPopUpLimit::getProduct() const
{
    return getSecondsLeft() >= 0 ? firstDaysStarterPack : starterPack;
}

bool SellPopUpNoAds::init()
{
    if (!open("SellPopUps/SellPopUpNoAds_new.csb", "noAds"))
        return false;
    setText("priceTxt", Global::getPrice(noAds));
    return true;
}

std::string SellPopUpNoAds::getProduct() const
{
    return noAds;
}

bool ChampionPackageLayerV5::init()
{
    if (!open("ChampionPackageLayerV5.csb", "championpackage"))
        return false;
    partnersEntry = EN_OSTREL_TASK_ENTRY_POINT::championPackage;
    setText("oriPrice", Global::getPrice(worthOfChampionPack));
    setText("sellPrice", Global::getPrice(championPack));
    compensation = caculateDiamondsCnt();
    nodeNamed(getRootNode(), "ownedPanel")->setVisible(compensation > 0);
    setText("ownedDiamonds", "+" + std::to_string(compensation));
    showFigure();
    return true;
}

void ChampionPackageLayerV5::showFigure()
{
    const int wearer = Global::In().isPlayerMale() ? 1 : 2;
    for (const Equip& part : championSuit())
        if (part.getEquipType() == EquipType::Pants && part.getSex() == wearer)
            nodeNamed<Sprite>(getRootNode(), "part1")->setPicture(part.getPictureName());
    showPlayerIn(nodeNamed(getRootNode(), "playerNode"), championSuit());
}

bool ChampionPackageLayerV5::shouldShowChampionPackage_localLogic()
{
    return !UserDefaultNetDataCenter::getDataForKey("hasBoughtChampionPackage").asBool() &&
           !std::ranges::all_of(championSuit(), &Equip::isOwned);
}

int ChampionPackageLayerV5::caculateDiamondsCnt()
{
    int diamonds = 0;
    for (const IAPItem& item : IAPUtils::getInstance().getItems(championPack))
        diamonds += item.getDiamondsForOwned();
    return diamonds;
}

std::string ChampionPackageLayerV5::getProduct() const
{
    return championPack;
}

void ChampionPackageLayerV5::reportAt(Moment moment) const
{
    if (moment == Moment::buyPressed || moment == Moment::bought)
        report(moment == Moment::buyPressed ? "click" : "close");
}

void ChampionPackageLayerV5::purchaseSucceeded()
{
    if (compensation > 0)
        CommonUtils::playGetDiamondsAnim(compensation, {});
}
