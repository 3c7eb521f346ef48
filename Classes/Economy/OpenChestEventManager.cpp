#include "Classes/Economy/OpenChestEventManager.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Match/CaculateTools.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"

namespace {

constexpr int notification = 11;
constexpr int firstWording = 315, lastWording = 316;

} // namespace

void OpenChestEventManager::addLocalNotification(int seconds)
{
    const UserInfo player = GameDataBaseManager::getInstance().getUserInfo();
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        6,
        {{1, std::to_string(player.Level)},
         {2, std::to_string(CaculateTools::getRankLvl(player.RanksNum))},
         {6, "chest"},
         {7, "addPush"}},
        0);
    ADSdk::getInstance().addLocalNotification(
        notification, seconds,
        getStringWithId(CommonUtils::getRandomInt(firstWording, lastWording)), "");
}

void OpenChestEventManager::removeLocalNotification()
{
    ADSdk::getInstance().removeLocalNotification(notification);
}
