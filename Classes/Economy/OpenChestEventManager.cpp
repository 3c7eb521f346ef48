#include "Classes/Economy/OpenChestEventManager.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"

namespace {

constexpr int notification = 11;
constexpr int firstWording = 315, lastWording = 316;

} // namespace

void OpenChestEventManager::addLocalNotification(int seconds)
{
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        6, aboutPlayer({{6, "chest"}, {7, "addPush"}}), 0);
    ADSdk::getInstance().addLocalNotification(
        notification, seconds,
        getStringWithId(CommonUtils::getRandomInt(firstWording, lastWording)), "");
}

void OpenChestEventManager::removeLocalNotification()
{
    ADSdk::getInstance().removeLocalNotification(notification);
}
