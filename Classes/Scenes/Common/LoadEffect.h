#pragma once

#include "engine/scene/Node.h"
#include "engine/scenefile/Timeline.h"

#include <deque>
#include <functional>
#include <string>

// One animation waiting to be played.
struct FrameToPlay {
    bool loop = false;
    std::string name;
};

// A scene file that plays its own animations: one after another, looped, or once and then gone. A
// waiting animation follows a looped one at the end of its pass.
class LoadEffect : public engine::Node {
public:
    // Null when there is no such file.
    static LoadEffect* create(const std::string& path);
    static LoadEffect* createAnimate(const std::string& name);
    static LoadEffect* createEffect(const std::string& name);
    bool init(const std::string& path);
    ~LoadEffect() override;

    // Each forgets what waited before.
    void play(const std::string& name);
    void playLoop(const std::string& name);
    void playThenLoop(const std::string& first, const std::string& then);
    void playThenDelete(const std::string& name);
    void playThenDelete(int startFrame, bool loop);
    void stopAt(int frame);

    void pushFrames(const std::string& name, bool loop);
    // Leaves its parent when its last animation ends.
    void deleteInEnd(bool leaves) { leavesAtEnd = leaves; }
    // Also at the end of each pass of a loop.
    void setEndCallBack(std::function<void()> ended) { onEnd = std::move(ended); }
    const std::string& getCurAnimation() const { return current; }

    void retainActionTimeLine() { timeline->retain(); }
    void releaseActionTimeLine() { timeline->release(); }
    engine::Timeline* getTimeline() const { return timeline.get(); }
    engine::Node* getRoot() const { return root; }
    void setEffectColor(engine::Color color);

private:
    void start(const std::string& name, bool loop);
    void lastFrame();

    engine::Node* root = nullptr; // a child
    engine::Ptr<engine::Timeline> timeline;
    std::string current;
    std::deque<FrameToPlay> waiting;
    std::function<void()> onEnd;
    bool leavesAtEnd = false;
};

// All that is below the node, but not the node itself.
void setColorOfNode(engine::Node* node, engine::Color color);
