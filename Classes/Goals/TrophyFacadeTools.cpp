#include "Classes/Goals/TrophyFacadeTools.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/Core/Notices.h"
#include "Classes/Core/SystemOpenConditionMgr.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Goals/TrophyDataManager.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_UserTrophy.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/FacebookAnalytics.h"

#include <algorithm>

namespace {

// The second is of the time since which what lies in chests counts.
const char *const itemsToCount = "oldPlayerShouldUploadAchiveOnce", *const chestItemsCounted =
                                                                        "ChestItemsCounted";

// The items that a new player has don't count.
struct ItemTrophy {
    EquipType kind;
    int type, given;
};
constexpr ItemTrophy itemTrophies[] = {
    {EquipType::Head, TrophyFacadeTools::heads, 1},
    {EquipType::Socks, TrophyFacadeTools::socks, 1},
    {EquipType::Shoes, TrophyFacadeTools::shoes, 1},
    {EquipType::Pants, TrophyFacadeTools::pants, 2},
    {EquipType::Shirt, TrophyFacadeTools::shirts, 1},
    {EquipType::Racket, TrophyFacadeTools::rackets, 1},
    {EquipType::Skin, TrophyFacadeTools::skins, 1},
};

int countOwned(EquipType kind)
{
    const auto items = GameDataBaseManager::getInstance().getItems(kind).user;
    return int(std::ranges::count_if(items, [](const auto& item) { return item.second.OwnState; }));
}

void tellNewStages(const UserTrophy& trophy, int countBefore)
{
    for (int i = trophy.mStage; i < UserTrophy::stageCount; ++i) {
        const UserTrophy::Stage& stage = trophy.stages.at(std::size_t(i));
        if (countBefore < stage.targetCount && trophy.isReached(i))
            answer(notices.trophyReached, TrophyProgress{i, stage.rewardScore, trophy.getName()});
    }
}

void reportCollected(int type, int stage)
{
    constexpr int event = 131, typeParameter = 149, stageParameter = 150;
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        event,
        aboutPlayer(
            {{typeParameter, std::to_string(type)}, {stageParameter, std::to_string(stage)}}),
        0);
}

} // namespace

bool TrophyFacadeTools::isTrophySystemOpen()
{
    return SystemOpenConditionMgr::isOpened_TrophySystem();
}

void TrophyFacadeTools::deltaAddCount_network(int type, int delta, const Done& done)
{
    if (const UserTrophy* trophy = TrophyDataManager::getInstance().getUserTrophyWithType(type))
        deltaAdd_network(std::to_string(type) + "deltaAddCount" + std::to_string(delta), *trophy,
                         delta, 0, done);
    else
        answer(done, false);
}

void TrophyFacadeTools::setCountWithMaxValue(int type, int value, const Done& done)
{
    const UserTrophy* trophy = TrophyDataManager::getInstance().getUserTrophyWithType(type);
    if (!trophy)
        answer(done, false);
    else if (trophy->mCount < value)
        deltaAddCount_network(type, value - trophy->mCount, done);
}

void TrophyFacadeTools::deltaAddStage_network(int type, const Done& done)
{
    UserTrophy* trophy = TrophyDataManager::getInstance().getUserTrophyWithType(type);
    // A second tap must not take a stage that isn't reached.
    if (!trophy || !isTrophySystemOpen() || !trophy->isReadyToCollect() ||
        trophy->isBeingCollected) {
        answer(done, false);
        return;
    }
    trophy->isBeingCollected = true;
    deltaAdd_network(
        "collectRewardBtn", *trophy, 0, 1, [type, stage = trophy->mStage, done](bool success) {
            if (UserTrophy* asked = TrophyDataManager::getInstance().getUserTrophyWithType(type))
                asked->isBeingCollected = false;
            if (success)
                reportCollected(type, stage);
            answer(done, success);
        });
}

void TrophyFacadeTools::deltaAdd_network(const std::string& event, const UserTrophy& trophy,
                                         int count, int stage, const Done& done)
{
    if (!isTrophySystemOpen() || trophy.isFinished()) {
        answer(done, true);
        return;
    }
    SocketSendMsgUtils_UserTrophy::sendMsg_UserTrophy_deltaAdd(
        event, trophy.ID, count, stage, [type = trophy.ID, count, stage, done](bool success) {
            TrophyDataManager& data = TrophyDataManager::getInstance();
            // They may have been loaded anew since.
            UserTrophy* changed = data.getUserTrophyWithType(type);
            if (success && changed) {
                const int before = changed->mCount;
                data.change(*changed, count, stage);
                tellNewStages(*changed, before);
            }
            answer(done, success);
        });
}

void TrophyFacadeTools::oldPlayerUploadOnce(const Done& done)
{
    if (!isTrophySystemOpen() ||
        (!UserDefaultNetDataCenter::getDataForKey(itemsToCount, engine::Value(true)).asBool() &&
         UserDefaultNetDataCenter::getDataForKey(chestItemsCounted).asBool())) {
        answer(done, true);
        return;
    }
    WWebSocketUtils::sendTogether(
        "TrophyFacadeTools::oldPlayerUploadOnce",
        [] {
            UserDefaultNetDataCenter::setDataForKey(
                {{itemsToCount, engine::Value(false)}, {chestItemsCounted, engine::Value(true)}},
                {});
            for (const ItemTrophy& row : itemTrophies)
                setCountWithMaxValue(row.type, countOwned(row.kind) - row.given, {});
            const UserInfo player = GameDataBaseManager::getInstance().getUserInfo();
            setCountWithMaxValue(playerLevel, player.Level, {});
            setCountWithMaxValue(rank, getRankLvl(player.RanksNum), {});
        },
        [done](bool) { answer(done, true); });
}
