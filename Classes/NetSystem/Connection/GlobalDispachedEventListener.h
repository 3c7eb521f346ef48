#pragma once

#include "engine/scene/Events.h"

// Hears when a notice of the network is gone, so that the next one may show.
// NOT_BUILT_YET: the other kinds of notices, each with a name of its own.
class GlobalDispachedEventListener {
public:
    // Makes sure that it listens: the login ends all listeners.
    static GlobalDispachedEventListener& getInstance();

private:
    engine::CustomEventHandle common;
};
