#include "Classes/Economy/OpenChestTimer.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "engine/base/Scheduler.h"

namespace {

constexpr const char* timerKey = "OpenChestTimer";

} // namespace

OpenChestTimer::~OpenChestTimer()
{
    pauseScheduler();
}

void OpenChestTimer::addDelegate(OpenChestTimerProtocol* delegate)
{
    delegates.insert(delegate);
    startOrResumeScheduler();
}

void OpenChestTimer::removeDelegate(OpenChestTimerProtocol* delegate)
{
    delegates.erase(delegate);
    if (delegates.empty())
        pauseScheduler();
}

std::string OpenChestTimer::getTimeStringWithLeftedTimeInSeconds(int seconds)
{
    return CommonUtils::getLocalizedTimeStringWithTimeInSeconds(seconds);
}

void OpenChestTimer::startOrResumeScheduler()
{
    engine::Scheduler::get().schedule({.key = timerKey, .interval = 1},
                                      [this](float) { updateTimer(); });
}

void OpenChestTimer::pauseScheduler()
{
    engine::Scheduler::get().unschedule(timerKey);
}

void OpenChestTimer::updateTimer()
{
    const UserChestInfoModel* slot = OpenChestDataManager::getInstance().getUnlockingModel();
    if (!slot)
        pauseScheduler();
    // Some may leave or come during the calls.
    for (OpenChestTimerProtocol* delegate : std::set(delegates))
        if (slot && delegates.count(delegate))
            delegate->refreshWithTimerString(
                getTimeStringWithLeftedTimeInSeconds(slot->getLeftedTimeInSecondsToUnlock()));
        else if (!slot && delegates.erase(delegate))
            delegate->unlockChestWithTimerFinished();
}
