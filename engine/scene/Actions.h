#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

#include <functional>
#include <vector>

namespace engine {

class Node;

// Something that a node does over time. One object runs on one node at a time. Steps of no length
// finish in the same frame, in order; a step may remove its node or stop every action.
class Action : public Ref {
public:
    virtual void start(Node* node) { target = node; }
    // Takes the time and gives back what it did not need; negative while it still runs.
    virtual float step(float seconds) = 0;
    // Called when it ends, is stopped, or its node goes.
    virtual void stop() { target = nullptr; }
    Node* getTarget() const { return target; }
    int tag = -1;

protected:
    Node* target = nullptr;
};

using ActionPtr = Ptr<Action>;

ActionPtr delay(float seconds);
ActionPtr call(std::function<void()> function);
ActionPtr sequence(std::vector<ActionPtr> steps);
ActionPtr together(std::vector<ActionPtr> parts);
ActionPtr repeat(ActionPtr action, int times);
ActionPtr repeatForever(ActionPtr action);

ActionPtr moveTo(float seconds, Vec2 place);
ActionPtr moveBy(float seconds, Vec2 way);
ActionPtr place(Vec2 place);
ActionPtr scaleTo(float seconds, float scale);
ActionPtr scaleTo(float seconds, float x, float y);
ActionPtr rotateBy(float seconds, float degrees);
ActionPtr rotateTo(float seconds, float degrees);
ActionPtr fadeIn(float seconds);
ActionPtr fadeOut(float seconds);
ActionPtr fadeTo(float seconds, int opacity);
ActionPtr blink(float seconds, int times);
ActionPtr show();
ActionPtr hide();
ActionPtr removeSelf();
// For anything that runs from one number to another: progress timers, counting texts.
ActionPtr tween(float seconds, float from, float to, std::function<void(float)> apply);

// Wrap one of the timed actions above.
ActionPtr easeIn(ActionPtr action, float rate);
ActionPtr easeSineIn(ActionPtr action);
ActionPtr easeSineOut(ActionPtr action);
ActionPtr easeSineInOut(ActionPtr action);
ActionPtr easeBackIn(ActionPtr action);
ActionPtr easeBackOut(ActionPtr action);
ActionPtr easeElasticOut(ActionPtr action, float period = 0.3f);

// The curves by themselves, by name, for timelines: "linear", "hold", "sine-in", "sine-out",
// "sine-in-out", "back-in", "back-out", "back-in-out", "elastic-out", "quad-in", "quad-out",
// "quad-in-out". Null for a name that is none.
using Easing = float (*)(float);
Easing easingNamed(const char* name);

} // namespace engine
