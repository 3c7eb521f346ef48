#include "Classes/NetSystem/Connection/NetTimerCenter.h"

#include "Classes/NetSystem/Connection/NetTimeSys.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "engine/base/Clock.h"
#include "engine/base/Scheduler.h"

#include <memory>

namespace {

constexpr const char* timerKey = "NetTimerCenter";
constexpr float secondsBetweenQuestions = 180;
constexpr double earliest = 999;

std::unique_ptr<NetTimerCenter> instance;

} // namespace

NetTimerCenter& NetTimerCenter::getInstance()
{
    if (!instance)
        instance = std::make_unique<NetTimerCenter>();
    return *instance;
}

void NetTimerCenter::destroyInstance()
{
    instance.reset();
}

NetTimerCenter::~NetTimerCenter()
{
    engine::Scheduler::get().unschedule(timerKey);
}

double NetTimerCenter::getTimeSince1970InSeconds()
{
    return instance && instance->isStartedTimer ? instance->timeSince1970InSeconds
                                                : engine::secondsSince1970();
}

void NetTimerCenter::startTimerLocally()
{
    if (isStartedTimer)
        return;
    timeSince1970InSeconds = engine::secondsSince1970();
    startOrResumeScheduler();
}

void NetTimerCenter::startOrResumeTimerWithTimeFromNet(double seconds)
{
    if (seconds < earliest)
        return;
    secondsSinceTimeRequest = 0;
    timeSince1970InSeconds = seconds - 1;
    startOrResumeScheduler();
}

void NetTimerCenter::catchUp(double seconds)
{
    if (instance && seconds > 0)
        instance->timeSince1970InSeconds += seconds;
}

void NetTimerCenter::startOrResumeScheduler()
{
    if (isStartedTimer)
        return;
    isStartedTimer = true;
    engine::Scheduler::get().schedule({.key = timerKey, .interval = 1},
                                      [](float seconds) { getInstance().updateTimer(seconds); });
}

void NetTimerCenter::updateTimer(float seconds)
{
    timeSince1970InSeconds += seconds;
    secondsSinceTimeRequest += seconds;
    if (secondsSinceTimeRequest > secondsBetweenQuestions) {
        secondsSinceTimeRequest = 0;
        // Any answer sets the clock.
        NetTimeSys::askForTime("req_time", {});
    }
    WWebSocketUtils::updateByOutSide(seconds);
}
