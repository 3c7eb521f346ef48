#include "Classes/Economy/ShopSystemTimer.h"

#include "Classes/Economy/ChestVideoFreeDataManager.h"
#include "engine/base/Events.h"
#include "engine/base/Scheduler.h"

#include <memory>

namespace {
std::unique_ptr<ShopSystemTimer> instance;
const char* const timerKey = "ShopSystemTimer";
} // namespace

ShopSystemTimer& ShopSystemTimer::getInstance()
{
    if (!instance)
        instance = std::make_unique<ShopSystemTimer>();
    return *instance;
}

void ShopSystemTimer::destroyInstance()
{
    instance.reset();
}

ShopSystemTimer::~ShopSystemTimer()
{
    pauseScheduler();
}

void ShopSystemTimer::startOrResumeScheduler()
{
    marked = false;
    updateTimer();
    engine::Scheduler::get().schedule({.key = timerKey, .interval = 1},
                                      [this](float) { updateTimer(); });
}

void ShopSystemTimer::pauseScheduler()
{
    engine::Scheduler::get().unschedule(timerKey);
}

void ShopSystemTimer::updateTimer()
{
    const bool ready =
        ChestVideoFreeDataManager::getInstance().getState() == ChestVideoFreeDataManager::ready;
    if (delegate) {
        delegate->shopSystemTimer_refresh();
    } else if (bool mark = ready; mark && !marked) {
        engine::CustomEvents::get().dispatch("EVENT_checkExclamtionOnShopButton", &mark);
    }
    marked = ready;
}
