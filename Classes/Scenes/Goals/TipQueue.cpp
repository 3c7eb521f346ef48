#include "Classes/Scenes/Goals/TipQueue.h"

#include "Classes/Scenes/Goals/TipsPlace.h"
#include "engine/base/Scheduler.h"
#include "engine/scene/Director.h"

using namespace engine;

void TipQueue::add(Make make)
{
    waiting.push_back(std::move(make));
    Scheduler& scheduler = Scheduler::get();
    if (scheduler.isScheduled(timerKey))
        return;
    scheduler.schedule({.key = timerKey, .interval = secondsBetween},
                       [this](float) { showNext(); });
    showNext();
}

void TipQueue::clear()
{
    waiting.clear();
    stop();
}

void TipQueue::showNext()
{
    if (waiting.empty()) {
        stop();
        return;
    }
    Scene* scene = Director::get().getRunningScene();
    const std::optional<Vec2> place = findPlaceForTip(scene, tipSize);
    if (!place)
        return;
    Node* tip = waiting.front()();
    waiting.pop_front();
    if (!tip)
        return;
    tip->setAnchorPoint({0, 0}); // an effect's is its middle
    tip->setPosition(place->x - tipSize.width / 2, place->y - tipSize.height);
    scene->addChild(tip, progressTipsZ);
    keepTipClear(tip, tipSize);
}

void TipQueue::stop()
{
    Scheduler::get().unschedule(timerKey);
}
