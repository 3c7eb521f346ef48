#include "Classes/Scenes/Shop/IapOptions.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/TicketChestUtil.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/NewDay.h"
#include "Classes/Scenes/Shop/IapNewSystemUtil.h"

using namespace engine;

namespace {

constexpr int coinsForATicket = 1000;

template <class Kind> Kind* loadOption(const std::string& file)
{
    const std::string path = "ANIMATIONS/T/" + file + ".csb";
    Node* loaded = loadScene(path);
    auto* option = dynamic_cast<Kind*>(loaded);
    if (!option)
        return Kind::create();
    handelWithFile(option);
    playTimeline(option, path, "StartAnim");
    return option;
}

UserInfo player()
{
    return GameDataBaseManager::getInstance().getUserInfo();
}

void reportBought(const std::string& what, const std::string& detail)
{
    constexpr int bought = 48, object = 64, more = 65;
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        bought, {{object, what}, {more, detail}}, 0);
}

} // namespace

void IapNew_abstract::initAfterLoadFromCsbFile(int index, PopUpConfirmButtonProtocol* delegate)
{
    this->index = index;
    popUp = delegate;
    auto* button = nodeNamed<Button>(this, "BuyBtn");
    enableButtonScaleAct(button, 0.1f);
    button->addClickListener([this, button](Ref*) {
        if (NewDay::comesFirst())
            return;
        const Ptr<IapNew_abstract> alive(this);
        button->setTouchEnabled(false); // one tap, one purchase
        buttonClicked_willDestroySelf();
    });
}

Size IapNew_abstract::getAppearanceSize()
{
    return nodeNamed(this, "PanelContainer")->getContentSize();
}

void IapNew_abstract::close()
{
    if (popUp)
        popUp->popUpConfirmButtonCallback_buttonClicked(index);
}

void IapNew_abstract::setText(const char* name, const std::string& words)
{
    nodeNamed<Text>(this, name)->setString(words);
}

void IapNew_abstract::showPrice(int amount, bool inDiamonds)
{
    setText("BuyBtnText", std::to_string(amount));
    auto* icon = nodeNamed<Sprite>(this, "BtnIcon");
    icon->setPicture(inDiamonds ? "diamondCOIN.png" : "Icon-Coin-small.png");
    icon->setScale(inDiamonds ? 0.7f : 0.8f);
}

IapCoinsLargePileNode* IapCoinsLargePileNode::load(int coins)
{
    auto* option = loadOption<IapCoinsLargePileNode>("IapCoinsLargePile");
    option->coins = coins;
    option->setText("TopLeftText", "+" + std::to_string(coins));
    option->showPrice(CommonUtils::getNeededDiamondsCountToBuyCoins(coins), true);
    return option;
}

void IapCoinsLargePileNode::buttonClicked_willDestroySelf()
{
    const int price = CommonUtils::getNeededDiamondsCountToBuyCoins(coins);
    if (player().DiamondsNum < price) {
        IapNewSystemUtil::popUpTipsWhenNotEnoughDiamonds_withCountOfDiamondsToConsume(price,
                                                                                      nullptr);
        close();
        return;
    }
    WWebSocketUtils::sendTogether(
        "IapCoinsLargePileNode_buttonClicked_willDestroySelf",
        [&] {
            GameDataBaseManager& data = GameDataBaseManager::getInstance();
            data.addDaimond_network(-price, "buy_shop_coin", {});
            data.addCoin_network(coins, "diamonsPurchase", {});
        },
        keepThenShow(
            this,
            [coins = coins](bool success) {
                if (!success)
                    return;
                reportBought("coin", "coin");
                CommonUtils::playGetGoldCoinsAnim(coins, {});
                CommonUtils::notifyMenuLayerChangedCoreData();
            },
            [](IapCoinsLargePileNode& option, bool) { option.close(); }));
}

void IapDiamonds_abstract::setIapDiamondsModel(const IapDiamondsModel& model)
{
    this->model = model;
    setText("TopLeftText", "+" + std::to_string(model.amount));
    setText("BuyBtnText", Global::getPrice(model.sku));
    nodeNamed<Sprite>(this, "PackIcon")->setPicture(model.getPictureName());
    const auto showWhetherDoubled = [this, model] {
        nodeNamed(this, "Node_Christmas2019")
            ->setVisible(model.shouldShowChristmas2019DoubleGems());
    };
    showWhetherDoubled();
    NewDay::whenBegun(this, showWhetherDoubled);
}

void IapDiamonds_abstract::buttonClicked_willDestroySelf()
{
    CommonUtils::purchaseSkuWithCallback(
        model.sku, keepThenShow(
                       this,
                       [model = model, amount = model.getAmountNow()](kPurchaseResult result) {
                           if (result != kPurchaseResult::delivered)
                               return;
                           reportBought("gems", model.priceCode);
                           CommonUtils::playGetDiamondsAnim(amount, {});
                           CommonUtils::notifyMenuLayerChangedCoreData();
                       },
                       [](IapDiamonds_abstract& option, kPurchaseResult) { option.close(); }));
}

IapDiamondsSmallPileNode* IapDiamondsSmallPileNode::load(const IapDiamondsModel& model)
{
    auto* option = loadOption<IapDiamondsSmallPileNode>("IapDiamondsSmallPile");
    option->setIapDiamondsModel(model);
    return option;
}

IapDiamondsLargePileNode* IapDiamondsLargePileNode::load(const IapDiamondsModel& model)
{
    auto* option = loadOption<IapDiamondsLargePileNode>("IapDiamondsLargePile");
    option->setIapDiamondsModel(model);
    option->setText("DescText", model.getLabel());
    return option;
}

IapTalentsPileNode* IapTalentsPileNode::load(int tickets)
{
    auto* option = loadOption<IapTalentsPileNode>("IapTalentsPile");
    option->tickets = tickets;
    option->price = tickets * coinsForATicket;
    option->inDiamonds = player().CoinsNum < option->price;
    if (option->inDiamonds)
        option->price = CommonUtils::getNeededDiamondsCountToBuyCoins(option->price);
    option->setText("TopLeftText", "+" + std::to_string(tickets));
    option->showPrice(option->price, option->inDiamonds);
    return option;
}

void IapTalentsPileNode::buttonClicked_willDestroySelf()
{
    if (!player().canPay(price, inDiamonds)) {
        if (inDiamonds)
            IapNewSystemUtil::popUpTipsWhenNotEnoughDiamonds_withCountOfDiamondsToConsume(price,
                                                                                          nullptr);
        else
            IapNewSystemUtil::popUpTipsWhenNotEnoughCoins_withCountOfCoinsToConsume(price, nullptr);
        close();
        return;
    }
    WWebSocketUtils::sendTogether(
        inDiamonds ? "buyTicketsWithDiamonds_network" : "buyTicketsWithCoins_network",
        [&] {
            GameDataBaseManager& data = GameDataBaseManager::getInstance();
            if (inDiamonds)
                data.addDaimond_network(-price, "buy_ticket", {});
            else
                data.addCoin_network(-price, "buy_ticket", {});
            data.addTicket_network(tickets, "chest7", {});
        },
        keepThenShow(
            this,
            [tickets = tickets](bool success) {
                if (!success)
                    return;
                reportBought("tickets", "tickets");
                CommonUtils::playGetTicketsAnim(tickets, {});
                CommonUtils::notifyMenuLayerChangedCoreData();
            },
            [](IapTalentsPileNode& option, bool) { option.close(); }));
}

IapTalentsChestNode* IapTalentsChestNode::load()
{
    auto* option = loadOption<IapTalentsChestNode>("IapTalentsChest");
    const auto [least, most] =
        TicketChestUtil::ticketsCountCanGetWithChestId(TicketChestUtil::chestId);
    option->setText("TopLeftText", "+" + std::to_string(least) + "~" + std::to_string(most));
    const auto showTodaysPrice = [option] {
        const TicketChestUtil::Price price = TicketChestUtil::getPrice();
        option->showPrice(price.amount, price.inDiamonds);
    };
    showTodaysPrice();
    NewDay::whenBegun(option, showTodaysPrice);
    return option;
}

void IapTalentsChestNode::buttonClicked_willDestroySelf()
{
    const auto offer = [this](auto popUp) {
        return [this, popUp] {
            popUp(TicketChestUtil::getPrice().amount, nullptr);
            close();
        };
    };
    TicketChestUtil::buyTicketChest(
        offer(IapNewSystemUtil::popUpTipsWhenNotEnoughCoins_withCountOfCoinsToConsume),
        offer(IapNewSystemUtil::popUpTipsWhenNotEnoughDiamonds_withCountOfDiamondsToConsume),
        whileAlive(this, [](IapTalentsChestNode& option, bool) { option.close(); }));
}
