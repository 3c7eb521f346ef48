#include "Classes/Economy/TicketChestUtil.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/OpenChestAwardDistributeManager.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "engine/files/Preferences.h"

namespace {

const char* const boughtKey = "UserDefaults_CountOfBoughtOfTicketsChest";
constexpr int forCoinsEachDay = 5;

void countOne()
{
    engine::preferences().setInt(boughtKey, engine::preferences().getInt(boughtKey) + 1);
    engine::preferences().flush();
}

} // namespace

TicketChestUtil::Price TicketChestUtil::getPrice()
{
    if (engine::preferences().getInt(boughtKey) < forCoinsEachDay)
        return {false, coins};
    return {true, CommonUtils::getNeededDiamondsCountToBuyCoins(coins)};
}

std::pair<int, int> TicketChestUtil::ticketsCountCanGetWithChestId(int chestId)
{
    const auto tickets = OpenChestDataManager::getChestInfoModelWithId(chestId).tickets;
    return {tickets.minimumOutputCount, tickets.maximumOutPutCount};
}

void TicketChestUtil::buyTicketChest(const std::function<void()>& notEnoughCoins,
                                     const std::function<void()>& notEnoughDiamonds,
                                     const std::function<void(bool)>& done)
{
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    const Price price = getPrice();
    if (!data.getUserInfo().canPay(price.amount, price.inDiamonds)) {
        answer(price.inDiamonds ? notEnoughDiamonds : notEnoughCoins);
        return;
    }
    WWebSocketUtils::sendTogether(
        price.inDiamonds ? "buyTicketChest_diamond" : "buyTicketChest_coin",
        [&] {
            if (price.inDiamonds)
                data.addDaimond_network(-price.amount, "buy_shop_chest", {});
            else
                data.addCoin_network(-price.amount, "buy_shop_chest", {});
            OpenChestAwardDistributeManager::
                distributeAwardsAndPopOutOpenChestLayerWithChestId_network(chestId, {});
        },
        [done](bool success) {
            if (success)
                countOne();
            CommonUtils::notifyMenuLayerChangedCoreData();
            answer(done, success);
        });
}
