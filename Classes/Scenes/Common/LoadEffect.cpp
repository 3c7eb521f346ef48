#include "Classes/Scenes/Common/LoadEffect.h"

#include "Classes/Core/MultiLanguageUtils.h"
#include "engine/scenefile/SceneFile.h"

LoadEffect* LoadEffect::create(const std::string& path)
{
    return engine::make<LoadEffect>(path);
}

LoadEffect* LoadEffect::createAnimate(const std::string& name)
{
    return create("ANIMATIONS/ANIMATION/" + name);
}

LoadEffect* LoadEffect::createEffect(const std::string& name)
{
    return create("VFX/VFX/" + name);
}

bool LoadEffect::init(const std::string& path)
{
    root = engine::loadScene(path);
    if (!root)
        return false;
    addChild(root);
    setContentSize(root->getContentSize());
    setAnchorPoint({0.5f, 0.5f});
    timeline = engine::Timeline::create(path);
    root->runAction(timeline);
    timeline->gotoFrameAndPause(0);
    timeline->setLastFrameCallback([this] { lastFrame(); });
    handelWithFile(root);
    return true;
}

LoadEffect::~LoadEffect()
{
    // Somebody may have kept the timeline.
    if (timeline)
        timeline->setLastFrameCallback(nullptr);
}

void LoadEffect::start(const std::string& name, bool loop)
{
    current = name;
    timeline->play(name, loop);
}

void LoadEffect::play(const std::string& name)
{
    waiting.clear();
    start(name, false);
}

void LoadEffect::playLoop(const std::string& name)
{
    waiting.clear();
    start(name, true);
}

void LoadEffect::playThenLoop(const std::string& first, const std::string& then)
{
    play(first);
    pushFrames(then, true);
}

void LoadEffect::playThenDelete(const std::string& name)
{
    leavesAtEnd = true;
    play(name);
}

void LoadEffect::playThenDelete(int startFrame, bool loop)
{
    leavesAtEnd = true;
    waiting.clear();
    timeline->gotoFrameAndPlay(startFrame, loop);
}

void LoadEffect::stopAt(int frame)
{
    waiting.clear();
    current.clear();
    timeline->gotoFrameAndPause(frame);
}

void LoadEffect::pushFrames(const std::string& name, bool loop)
{
    waiting.push_back({loop, name});
}

void LoadEffect::setEffectColor(engine::Color color)
{
    setColorOfNode(root, color);
}

void LoadEffect::lastFrame()
{
    if (!waiting.empty()) {
        const FrameToPlay next = waiting.front();
        waiting.pop_front();
        start(next.name, next.loop);
        return;
    }
    // The callback may take this effect away, or replace itself.
    const engine::Ptr<LoadEffect> alive(this);
    if (const auto callback = onEnd)
        callback();
    if (leavesAtEnd)
        removeFromParent();
}

void setColorOfNode(engine::Node* node, engine::Color color)
{
    for (engine::Node* child : node->getChildren()) {
        setColorOfNode(child, color);
        child->setColor(color);
    }
}
