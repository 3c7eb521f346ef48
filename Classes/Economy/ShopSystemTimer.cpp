#include "Classes/Economy/ShopSystemTimer.h"

#include "Classes/Economy/ChestVideoFreeDataManager.h"
#include "engine/scene/Director.h"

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
    engine::Director& director = engine::Director::get();
    director.scheduler().schedule(director.self(), {.key = timerKey, .interval = 1},
                                  [this](float) { updateTimer(); });
}

void ShopSystemTimer::pauseScheduler()
{
    engine::Director& director = engine::Director::get();
    director.scheduler().unschedule(director.self(), timerKey);
}

void ShopSystemTimer::updateTimer()
{
    const bool ready =
        ChestVideoFreeDataManager::getInstance().getState() == ChestVideoFreeDataManager::ready;
    if (delegate) {
        delegate->shopSystemTimer_refresh();
    } else if (bool mark = ready; mark && !marked) {
        engine::Director::get().events().dispatch("EVENT_checkExclamtionOnShopButton", &mark);
    }
    marked = ready;
}
