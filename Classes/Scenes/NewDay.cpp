#include "Classes/Scenes/NewDay.h"

#include "Classes/Core/DispatchMessageManager.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Events/LevelActivityDataManager.h"
#include "Classes/Goals/TaskCenter.h"
#include "Classes/Goals/TaskNormalDataManager.h"
#include "Classes/NetSystem/Connection/NetTimeSys.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "engine/base/Events.h"
#include "engine/base/Scheduler.h"

#include <utility>

using namespace engine;

namespace {

constexpr const char *timerKey = "NewDay", *batch = "beginDay", *begunEvent = "EVENT_dayBegun";
constexpr int secondsAfterARefusal = 60;

bool asking = false;
int secondsToRest = 0;

// Only upon an answer, which has just set the clock.
void begin()
{
    if (!NewDay::isDue() || WWebSocketUtils::isWaitingFor(batch))
        return;
    WWebSocketUtils::sendTogether(
        batch,
        [] {
            Global::In().initDays({});
            // What the start of the game does after that.
            if (TaskCenter* tasks = Global::In().m_taskCenter.get())
                tasks->initTask_network({});
            if (TaskNormalDataManager* tasks = TaskNormalDataManager::getInstance())
                tasks->refreshTaskNormalWhenOneNewDayBegins();
            LevelActivityDataManager::getInstance().checkAndLoadCoreData_network({});
        },
        [](bool success) {
            if (!success) {
                secondsToRest = secondsAfterARefusal;
                return;
            }
            CustomEvents::get().dispatch(begunEvent);
            DispatchMessageManager::dispatchMessage_UserDataChangedCallback();
        },
        {.spinner = false});
}

void ask(bool playerWaits)
{
    asking = true;
    NetTimeSys::askForTime(playerWaits ? "dayBeforePrice" : "day",
                           [](int code, const std::string&) {
                               asking = false;
                               if (code == 0)
                                   begin();
                           },
                           {.spinner = playerWaits, .withMessageId = false});
}

void look(float)
{
    if (secondsToRest > 0)
        --secondsToRest;
    else if (!asking && NewDay::isDue() && !WWebSocketUtils::isWaitingFor(batch))
        ask(false);
}

} // namespace

void NewDay::watch()
{
    Scheduler::get().schedule({.key = timerKey, .interval = 1}, look);
}

void NewDay::stop()
{
    Scheduler::get().unschedule(timerKey);
    asking = false;
    secondsToRest = 0;
}

bool NewDay::isDue()
{
    const std::string begun = getBegun();
    return !begun.empty() && beginsDay(begun, getDayString());
}

bool NewDay::comesFirst()
{
    if (!isDue())
        return false;
    ask(true);
    return true;
}

void NewDay::whenBegun(Owner* listener, std::function<void()> begun)
{
    CustomEvents::get().add(
        begunEvent, [begun = std::move(begun)](const CustomEvent&) { begun(); }, listener);
}

std::string NewDay::getBegun()
{
    return UserDefaultNetDataCenter::getDataForKey("DailyTaskDay", Value("")).asString();
}
