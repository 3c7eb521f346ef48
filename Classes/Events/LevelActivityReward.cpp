#include "Classes/Events/LevelActivityReward.h"

#include "Classes/Character/SharedTools.h"
#include "Classes/Core/Answer.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/Notices.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/Events/LevelActivityConfigDataMgr.h"
#include "Classes/Events/LevelPhysicalPowerByQv.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/Platform/FacebookAnalytics.h"

namespace {

constexpr int levelEvent = 58, activityParameter = 77, levelParameter = 79, resultParameter = 80;
constexpr const char* batch = "LevelActivityLevelDetails_getRewards";

bool isItem(int reward)
{
    return reward >= SeasonLevel::firstItem && reward <= SeasonLevel::lastItem;
}

Equip itemOf(const SeasonLevel& level)
{
    Equip item;
    item.init(EquipType(level.RewardType - SeasonLevel::firstItem), level.RewardValue);
    return item;
}

// Tells the player what was granted, once it was.
std::function<void(bool, bool)> thenTell(std::function<void(int amount)> Notices::*what, int amount)
{
    return [what, amount](bool success, bool enough) {
        if (success && enough)
            answer(notices.*what, amount);
    };
}

void grant(const SeasonLevel& level)
{
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    const std::string reason = LevelActivityConfigDataMgr::getLevelActivityName();
    const int amount = level.RewardValue;
    switch (level.RewardType) {
    case SeasonLevel::coins:
        data.addCoin_network(amount, reason, thenTell(&Notices::coinsWon, amount));
        break;
    case SeasonLevel::diamonds:
        data.addDaimond_network(amount, reason, thenTell(&Notices::diamondsWon, amount));
        break;
    case SeasonLevel::tickets:
        data.addTicket_network(amount, reason, thenTell(&Notices::ticketsWon, amount));
        break;
    case SeasonLevel::stamina:
        LevelPhysicalPowerByQv::addPhysicalPower(amount,
                                                 thenTell(&Notices::seasonStaminaWon, amount));
        break;
    case SeasonLevel::chest:
        CommonUtils::popUpLayerChestOpeningAndDistributeAwards_network(amount, {}, {}, false);
        break;
    default:
        SharedTools::getEquip(itemOf(level).getEquipType(), amount, {});
    }
}

} // namespace

std::string LevelActivityReward::getPicture(const SeasonLevel& level)
{
    switch (level.RewardType) {
    case SeasonLevel::coins:
        return "Icon-Golds.png";
    case SeasonLevel::diamonds:
        return "diamondCOIN.png";
    case SeasonLevel::tickets:
        return "Ticket Icon.png";
    case SeasonLevel::stamina:
        return LevelActivityConfigDataMgr::getLevelActiviyModel().physicalPowerModel.mainSpriteName;
    case SeasonLevel::chest:
        return OpenChestDataManager::getChestFileName(level.RewardValue);
    default:
        return isItem(level.RewardType) ? itemOf(level).getPictureName() : "";
    }
}

std::string LevelActivityReward::getAmountText(const SeasonLevel& level)
{
    const bool counts =
        level.RewardType >= SeasonLevel::coins && level.RewardType < SeasonLevel::chest;
    return counts ? "+" + getNumString(level.RewardValue) : "";
}

void LevelActivityReward::collect(const SeasonLevel& level,
                                  const std::function<void(bool success)>& done)
{
    const bool isKnown = level.RewardType >= SeasonLevel::coins &&
                         (level.RewardType <= SeasonLevel::chest || isItem(level.RewardType));
    if (!isKnown || level.FinishState == SeasonLevel::collected ||
        WWebSocketUtils::isWaitingFor(batch)) {
        answer(done, false);
        return;
    }
    const std::string activity = LevelActivityConfigDataMgr::getLevelActivityName();
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        levelEvent,
        {{activityParameter, activity},
         {levelParameter,
          std::to_string(LevelActivityDataManager::getInstance().getCurrentLevelIndex())},
         {resultParameter, "success"}},
        0);
    SoundControl::sharedCenter().myPlayEffect(
        level.RewardType == SeasonLevel::chest ? "ChestReward-Special" : "coin");
    WWebSocketUtils::sendTogether(
        batch,
        [&] {
            LevelActivityDataManager::getInstance().getNormalRewards_network(level.Level, {});
            grant(level);
        },
        [done](bool success) {
            if (success)
                CommonUtils::notifyMenuLayerChangedCoreData();
            answer(done, success);
        });
}
