#include "Classes/Economy/PhysicalPowerSystemUtils.h"

#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Economy/PhysicalPowerSystemManager.h"
#include "Classes/Platform/ADSdk.h"

namespace {
constexpr int notification = 10, fullText = 561;
} // namespace

void PhysicalPowerSystemUtils::addLocalNotification()
{
    const auto& manager = PhysicalPowerSystemManager::getInstance();
    if (manager.isMaxPower())
        return;
    const int seconds = stamina::secondsUntilFull(
        manager.getCurrentPowerValue(), manager.getMaxPowerValue(),
        PhysicalPowerSystemTimer::getStart(), PhysicalPowerSystemTimer::getNow());
    ADSdk::getInstance().addLocalNotification(notification, seconds, getStringWithId(fullText), "");
}

void PhysicalPowerSystemUtils::removeLocalNotification()
{
    ADSdk::getInstance().removeLocalNotification(notification);
}
