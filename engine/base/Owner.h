#pragma once

#include "engine/base/Ref.h"

namespace engine {

// Something with a life on the screen, as a node: its timers rest and its listeners end with it.
class Owner : public Ref {
public:
    // In the running scene.
    bool isRunning() const { return running; }

protected:
    bool running = false;
    // Whether the input, the scheduler or an event knows it: most never meet them.
    bool registered = false;
    friend class Scheduler;
    friend class CustomEvents;
};

} // namespace engine
