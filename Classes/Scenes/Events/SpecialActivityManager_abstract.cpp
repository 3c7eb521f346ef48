#include "Classes/Scenes/Events/SpecialActivityManager_abstract.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/GameUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Events/SpecialActivityCommonUtils.h"
#include "Classes/Scenes/Events/SpecialActivity_abstractBaseLayer.h"
#include "Classes/Scenes/Events/SpecialActivity_abstractMailLayer.h"
#include "Classes/Scenes/Shop/IapNewSystemUtil.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Director.h"

#include <algorithm>

using namespace NameSpace_SpecialActivity;
using Keys = UserDefaultNetDataCenter;

namespace {

constexpr int above = 99, firstLevelWithMail = 4;

const SpecialActiviyModel& model()
{
    return SpecialActivityCommonUtils::getSpecialActiviyModel();
}

std::string mailKey()
{
    return "countOfGetRewardsFrom" + model().name + "Mail";
}

void countOneMore(const std::string& key)
{
    Keys::setDataForKey(key, engine::Value(Keys::getDataForKey(key).asInt() + 1), {});
}

void add(engine::Node* screen, engine::Node* parent = nullptr)
{
    if (!parent)
        parent = engine::Director::get().getRunningScene();
    if (parent)
        parent->addChild(screen, above);
}

} // namespace

bool SpecialActivityManager_abstract::isSpecialActivityWithInTimeRange()
{
    const int now = Global::getTimeNowSecondsSince1970_COMMON();
    return model().wTimeRange.startTime <= now && now <= model().wTimeRange.endTime;
}

bool SpecialActivityManager_abstract::isBoughtSpecialActivityPackage()
{
    return Keys::getDataForKey(model().getPack().purchasedSaveKey).asInt() > 0;
}

bool SpecialActivityManager_abstract::isOwnedAllEquipsInPackage()
{
    return std::ranges::all_of(model().getPack().items, [](const IAPItem& item) {
        return item.kind != IAPItem::equip || item.getEquip().isOwned();
    });
}

bool SpecialActivityManager_abstract::shouldShowSpecialActivityPackage_localLogic(Scene scene)
{
    return !isBoughtSpecialActivityPackage() && scene == model().specialActiviyChest.showInScene &&
           isSpecialActivityWithInTimeRange() && !isOwnedAllEquipsInPackage();
}

void SpecialActivityManager_abstract::showSpecialActivityPackage(
    engine::Node* parent, const std::function<void(bool)>& closed, std::optional<engine::Vec2> from)
{
    add(SpecialActivity_abstractBaseLayer::create(model(), closed, from), parent);
}

void SpecialActivityManager_abstract::buy_network(const Done& done)
{
    const SpeicalActiviyUI& offer = model().speicalActiviyLayer.speicalActiviyUI;
    if (offer.buyType == "Iap") {
        // The store's delivery brings the goods, whatever becomes of the game.
        CommonUtils::purchaseSkuWithCallback(
            offer.currentPrice_android,
            [done](kPurchaseResult result) { answer(done, result == kPurchaseResult::delivered); });
        return;
    }
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    const bool forDiamonds = offer.buyType == "Diamonds";
    const int price = GameUtils::string2int(offer.currentPrice_android);
    if ((!forDiamonds && offer.buyType != "Coins") || price <= 0) {
        answer(done, false);
        return;
    }
    const UserInfo player = data.getUserInfo();
    if ((forDiamonds ? player.DiamondsNum : player.CoinsNum) < price) {
        answer(done, false);
        if (forDiamonds)
            IapNewSystemUtil::popUpTipsWhenNotEnoughDiamonds_withCountOfDiamondsToConsume(price,
                                                                                          nullptr);
        else
            IapNewSystemUtil::popUpTipsWhenNotEnoughCoins_withCountOfCoinsToConsume(price, nullptr);
        return;
    }
    const IAPPacks pack = model().getPack();
    WWebSocketUtils::sendTogether(
        "SpecialActivity_distribute",
        [&] {
            if (forDiamonds)
                data.addDaimond_network(-price, pack.name, {});
            else
                data.addCoin_network(-price, pack.name, {});
            countOneMore(pack.purchasedSaveKey);
            for (const IAPItem& item : pack.items)
                item.distributeStuff(pack.name);
        },
        done);
}

bool SpecialActivityManager_abstract::shouldPopOutMail()
{
    return model().specialActivityMail.shouldPopOut && isSpecialActivityWithInTimeRange() &&
           GameDataBaseManager::getInstance().getUserLevel() >= firstLevelWithMail &&
           Keys::getDataForKey(mailKey()).asInt() == 0;
}

void SpecialActivityManager_abstract::openSpecialActiviyMail(const std::function<void()>& closed)
{
    add(SpecialActivity_abstractMailLayer::create(model().specialActivityMail, closed));
}

void SpecialActivityManager_abstract::takeMail_network(const Done& done)
{
    const RewardCurrency& reward = model().specialActivityMail.rewardCurrency;
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    WWebSocketUtils::sendTogether(
        mailKey(),
        [&] {
            countOneMore(mailKey());
            if (reward.count <= 0)
                return;
            if (reward.rewardCurrencyType == "Coins")
                data.addCoin_network(reward.count, reward.analysis, {});
            else if (reward.rewardCurrencyType == "Diamonds")
                data.addDaimond_network(reward.count, reward.analysis, {});
            else if (reward.rewardCurrencyType == "Tickets")
                data.addTicket_network(reward.count, reward.analysis, {});
        },
        [done, key = mailKey()](bool success) {
            if (success) {
                engine::preferences().setInt(key, engine::preferences().getInt(key) + 1);
                engine::preferences().flush();
            }
            answer(done, success);
        });
}
