#pragma once

#include "engine/base/Geometry.h"

#include <deque>
#include <functional>

namespace engine {
class Node;
} // namespace engine

// Shows notices of one kind one after another, on whatever screen the player is. Each waits until
// it has a place that covers nothing.
class TipQueue {
public:
    // Makes the notice when its turn comes; null shows none.
    using Make = std::function<engine::Node*()>;

    // The key names the queue's timer. Each kind has its own.
    TipQueue(const char* timerKey, float secondsBetween, engine::Size tipSize)
        : timerKey(timerKey), secondsBetween(secondsBetween), tipSize(tipSize)
    {
    }

    void add(Make make);
    void clear();

private:
    void showNext();
    void stop();

    const char* timerKey;
    float secondsBetween;
    engine::Size tipSize;
    std::deque<Make> waiting;
};
