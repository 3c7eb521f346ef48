#pragma once

#include "engine/scene/Actions.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// The movements of a scene file: named ranges of frames, 60 a second times the speeds. It runs on a
// node as an action, finds its nodes by name below that node, and may be kept and run again. One
// timeline runs on one node at a time.
class Timeline : public Action {
public:
    // Each call makes a new one, which holds frame 0. A missing file is logged and gives an empty
    // timeline, never null.
    static Timeline* create(const std::string& sceneFile);
    Timeline();
    ~Timeline() override;

    // Before or after run. Replaces what is playing, and restarts the same name. An unknown name
    // changes no picture: played once it ends in the next step, looped it never does.
    void play(const std::string& animation, bool loop);
    void gotoFrameAndPlay(int start, bool loop = true);
    void gotoFrameAndPlay(int start, int end, bool loop);
    // Shows the frame at once, and holds it.
    void gotoFrameAndPause(int frame);
    void pause() { playing = false; }
    void resume() { playing = true; }
    bool isPlaying() const { return playing; }
    float getCurrentFrame() const { return frame; }
    int getDuration() const;
    bool hasAnimation(const std::string& name) const;
    // In the file's order
    std::vector<std::string> getAnimationNames() const;
    // First and last frame of an animation; {0, 0} for an unknown one.
    std::pair<int, int> getAnimationRange(const std::string& name) const;
    void setTimeSpeed(float speed) { timeSpeed = speed; }

    // After the last frame was applied, at the end of every pass. May play on, replace itself or
    // remove the node.
    void setLastFrameCallback(std::function<void()> reached) { onLastFrame = std::move(reached); }
    // The event's name, when playing passes its frame
    void setFrameEventCallback(std::function<void(const std::string&)> event)
    {
        onFrameEvent = std::move(event);
    }

    void start(Node* node) override;
    float step(float seconds) override;
    void stop() override;

    struct Data;

private:
    struct Binding;
    // Shows a frame anew, whatever was held.
    void show(float frame);
    void apply(float frame);
    bool tellEvents(int serial);
    void bind();
    std::shared_ptr<const Data> data;
    std::vector<Binding> bindings;
    std::function<void()> onLastFrame;
    std::function<void(const std::string&)> onFrameEvent;
    // Events up to this frame were told in this pass.
    float eventsTold = -0.5f;
    float frame = 0, timeSpeed = 1;
    int first = 0, last = 0, playSerial = 0;
    bool playing = false, loop = false, unknown = false;
};

} // namespace engine
