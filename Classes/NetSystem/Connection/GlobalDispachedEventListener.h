#pragma once

// Hears when a notice of the network is gone, so that the next one may show.
class GlobalDispachedEventListener {
public:
    // Makes sure that it listens: the login ends all listeners.
    static void listen();
};
