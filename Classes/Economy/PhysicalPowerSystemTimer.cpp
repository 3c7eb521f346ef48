#include "Classes/Economy/PhysicalPowerSystemTimer.h"

#include "Classes/Economy/StaminaRules.h"
#include "Classes/NetSystem/Connection/NetTimerCenter.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "engine/base/Scheduler.h"

#include <cstdlib>

using engine::Scheduler;

namespace {
constexpr const char* startKey = "StartUnlockTimeForPhysicalPower";
constexpr const char* timerKey = "PhysicalPowerSystemTimer";
constexpr float secondsBetweenLooks = 0.25f;
} // namespace

void PhysicalPowerSystemTimer::startOrResumeScheduler()
{
    Scheduler::get().schedule({.key = timerKey, .interval = secondsBetweenLooks},
                              [this](float) { look(); });
}

void PhysicalPowerSystemTimer::pauseScheduler()
{
    Scheduler::get().unschedule(timerKey);
}

std::int64_t PhysicalPowerSystemTimer::getStart()
{
    const std::string start =
        UserDefaultNetDataCenter::getDataForKey(startKey, engine::Value("-1")).asString();
    return start.empty() ? stamina::noPeriod : std::atoll(start.c_str());
}

std::int64_t PhysicalPowerSystemTimer::getNow()
{
    return std::int64_t(NetTimerCenter::getTimeSince1970InSeconds());
}

void PhysicalPowerSystemTimer::saveStart_network(std::int64_t start,
                                                 const std::function<void(bool)>& done)
{
    UserDefaultNetDataCenter::setDataForKey(startKey, engine::Value(std::to_string(start)), done,
                                            false);
}
