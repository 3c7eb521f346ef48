#include "Classes/Scenes/Shop/IapNewSystemUtil.h"

#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/IapDiamondsModel.h"
#include "Classes/Scenes/Common/PopUpConfirmLayer.h"
#include "Classes/Scenes/Goals/OstrelTaskUtils.h"
#include "Classes/Scenes/Shop/IapOptions.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"

using Options = std::vector<PopUpConfirmNodeProtocol*>;

namespace {

constexpr int notEnoughCoins = 406, diamondsBuyCoins = 567;
constexpr int notEnoughTickets = 160, ticketsOpenTalents = 1860;
constexpr int notEnoughDiamonds = 408, diamondsBuyMore = 566;
constexpr int aboveScreens = 99, abovePopUps = 220;

UserInfo player()
{
    return GameDataBaseManager::getInstance().getUserInfo();
}

void logEnough(const char* operation, const char* currency)
{
    engine::log("IapNewSystemUtil::%s ==> user got enough %s", operation, currency);
}

PopUpConfirmLayer* open(int titleId, int tipId, const Options& options, engine::Node* parent,
                        int order)
{
    PopUpConfirmLayer* popUp = PopUpConfirmLayer::createWithNodeVector(titleId, -1, tipId, options);
    if (!parent) {
        parent = engine::Director::get().getRunningScene();
        if (!parent)
            return nullptr;
    } else {
        order = aboveScreens;
    }
    parent->addChild(popUp, order);
    return popUp;
}

} // namespace

void IapNewSystemUtil::popUpTipsWhenNotEnoughCoins_withCountOfCoinsToConsume(int price,
                                                                             engine::Node*)
{
    if (const int lacked = price - player().CoinsNum; lacked > 0)
        popUpTipsWhenNotEnoughCoins_withCountOfLackedCoins(lacked, nullptr);
    else
        logEnough(__func__, "coins");
}

void IapNewSystemUtil::popUpTipsWhenNotEnoughTickets_withCountOfTicketsToConsume(int price,
                                                                                 engine::Node*)
{
    if (const int lacked = price - player().TicketsNum; lacked > 0)
        popUpTipsWhenNotEnoughTickets_withCountOfLackedTickets(lacked, nullptr);
    else
        logEnough(__func__, "tickets");
}

void IapNewSystemUtil::popUpTipsWhenNotEnoughDiamonds_withCountOfDiamondsToConsume(int price,
                                                                                   engine::Node*)
{
    // The whole price: who buys diamonds wants some to be left.
    if (player().DiamondsNum < price)
        popUpTipsWhenNotEnoughDiamonds_withCountOfLackedDiamonds(price, nullptr);
    else
        logEnough(__func__, "diamonds");
}

void IapNewSystemUtil::popUpTipsWhenNotEnoughCoins_withCountOfLackedCoins(int coins,
                                                                          engine::Node* parent)
{
    if (auto* offer = open(notEnoughCoins, diamondsBuyCoins, {IapCoinsLargePileNode::load(coins)},
                           parent, aboveScreens))
        offer->setCallBackFunc([](int chosen) {
            if (chosen == 0)
                OstrelTaskUtils::checkConditionAndPopOutTips(
                    EN_OSTREL_TASK_ENTRY_POINT::notEnoughCoins);
        });
}

void IapNewSystemUtil::popUpTipsWhenNotEnoughTickets_withCountOfLackedTickets(int tickets,
                                                                              engine::Node* parent)
{
    open(notEnoughTickets, ticketsOpenTalents,
         {IapTalentsPileNode::load(tickets), IapTalentsChestNode::load()}, parent, aboveScreens);
}

void IapNewSystemUtil::popUpTipsWhenNotEnoughDiamonds_withCountOfLackedDiamonds(
    int diamonds, engine::Node* parent)
{
    const auto packs = FactoryOfIapDiamondsModel::getIapDiamondsModelVector(diamonds);
    Options options;
    if (packs.size() > 1)
        options.push_back(IapDiamondsSmallPileNode::load(packs.front()));
    options.push_back(IapDiamondsLargePileNode::load(packs.back()));
    open(notEnoughDiamonds, diamondsBuyMore, options, parent, abovePopUps);
}
