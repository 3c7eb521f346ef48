#include "Classes/Economy/ChestVideoFreeDataManager.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/Global.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/ChestInfoModel.h"
#include "Classes/Economy/OpenChestAwardDistributeManager.h"
#include "Classes/NetSystem/Connection/OnlineParamCenter.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"

#include <algorithm>

namespace {

const char* const takenKey = "UserDefaults_CountOfWatchedVideoAds";
const char* const nextTimeKey = "UserDefaults_TargetTimeForWatchVideos";

std::unique_ptr<ChestVideoFreeDataManager> instance;

void showSureReward(ChestVideoFreeModel& model)
{
    const ChestInfoModel chest = ChestInfoModel::read(model.chestId);
    const std::pair<PropModel_abstract, CommonModels::ImageNameWithScale> rewards[] = {
        {chest.coins, {"Icon-Coin.png", 0.5f}},
        {chest.diamonds, {"diamondCOIN.png", 0.7f}},
        {chest.tickets, {"smallICON_ticket.png", 1}},
        {chest.equipPieces, {"equipmentsCOIN.png", 1}},
    };
    model.picture = rewards[0].second;
    for (const auto& [reward, picture] : rewards)
        if (reward.outPutChance >= 1) {
            model.rewardMaximum = reward.maximumOutPutCount;
            model.picture = picture;
            return;
        }
}

} // namespace

ChestVideoFreeDataManager& ChestVideoFreeDataManager::getInstance()
{
    if (!instance)
        instance = std::make_unique<ChestVideoFreeDataManager>();
    return *instance;
}

void ChestVideoFreeDataManager::destroyInstance()
{
    instance.reset();
}

ChestVideoFreeDataManager::ChestVideoFreeDataManager()
{
    auto row = GameDataBaseManager::getInstance().getQuery(
        "SELECT * FROM ChestVideoFree ORDER BY orderId ASC;");
    for (; !row.eof(); row.nextRow()) {
        ChestVideoFreeModel model;
        model.orderId = row.getIntField("orderId");
        model.chestId = row.getIntField("chestId", -1);
        showSureReward(model);
        chests.push_back(model);
    }
}

int ChestVideoFreeDataManager::getTakenToday() const
{
    return std::max(0, UserDefaultNetDataCenter::getDataForKey(takenKey).asInt());
}

ChestVideoFreeDataManager::State ChestVideoFreeDataManager::getState() const
{
    if (getTakenToday() >= int(chests.size()))
        return allTaken;
    return getSecondsLeft() > 0 ? waiting : ready;
}

int ChestVideoFreeDataManager::getSecondsLeft() const
{
    if (getTakenToday() == 0)
        return 0; // the first one of a day doesn't wait for yesterday's
    const int next =
        UserDefaultNetDataCenter::getDataForKey(nextTimeKey, engine::Value(-1)).asInt();
    return std::max(0, next - Global::getTimeNowSecondsSince1970_COMMON());
}

const ChestVideoFreeModel& ChestVideoFreeDataManager::getNext() const
{
    static const ChestVideoFreeModel none;
    const int taken = getTakenToday();
    return taken < int(chests.size()) ? chests[taken] : none;
}

int ChestVideoFreeDataManager::getChestFreeCdTime(int orderId)
{
    const auto& minutes = OnlineParamCenter::getInstance().getOnlineParam().shopChest;
    static const auto usual = OnlineParam().shopChest;
    const auto place = std::size_t(orderId);
    if (place >= minutes.size())
        return 60 * usual.back();
    return 60 * (minutes[place] < 0 ? usual[place] : minutes[place]);
}

void ChestVideoFreeDataManager::takeNext_network(const std::function<void(bool)>& done)
{
    if (taking || getState() != ready) {
        answer(done, false);
        return;
    }
    taking = true;
    const int taken = getTakenToday();
    WWebSocketUtils::sendTogether(
        "freeVideoButtonClicked",
        [&] {
            UserDefaultNetDataCenter::setDataForKey(takenKey, engine::Value(taken + 1), {});
            if (taken + 1 < int(chests.size())) {
                const int wait = getChestFreeCdTime(chests[taken + 1].orderId);
                UserDefaultNetDataCenter::setDataForKey(
                    nextTimeKey, engine::Value(Global::getTimeNowSecondsSince1970_COMMON() + wait),
                    {});
            }
            OpenChestAwardDistributeManager::
                distributeAwardsAndPopOutOpenChestLayerWithChestId_network(chests[taken].chestId,
                                                                           {});
        },
        [done](bool success) {
            getInstance().taking = false;
            answer(done, success);
        });
}
