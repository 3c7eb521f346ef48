#pragma once

// Hears when a pop-up of the network is gone, so that the next one may show.
// NOT_BUILT_YET: the network's pop-ups; nobody waits for them.
class GlobalDispachedEventListener {
public:
    // Makes sure that it listens.
    static GlobalDispachedEventListener& getInstance()
    {
        static GlobalDispachedEventListener listener;
        return listener;
    }
};
