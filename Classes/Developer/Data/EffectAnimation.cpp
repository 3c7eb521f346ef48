#include "Classes/Developer/Data/EffectAnimation.h"

#include "engine/scenefile/SceneFile.h"
#include "engine/scenefile/Timeline.h"

bool EffectAnimation::init(const std::string& name)
{
    file = name;
    root = engine::loadScene(file);
    if (!root)
        return false;
    addChild(root);
    return true;
}

void EffectAnimation::playAnimation(bool loop, float speed, const std::function<void()>& ended)
{
    playFromTo(0, engine::Timeline::create(file)->getDuration(), speed, loop, ended);
}

void EffectAnimation::playFromTo(int first, int last, float speed, bool loop,
                                 const std::function<void()>& ended)
{
    engine::Timeline* timeline = engine::Timeline::create(file);
    timeline->setLastFrameCallback(ended);
    timeline->setTimeSpeed(speed);
    root->stopAllActions();
    root->runAction(timeline);
    timeline->gotoFrameAndPlay(first, last, loop);
}
