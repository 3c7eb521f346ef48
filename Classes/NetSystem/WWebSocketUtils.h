#pragma once

#include <functional>
#include <string>

// Collects requests, so that they leave together and succeed or fail together.
// NOT_BUILT_YET: the connection to the game's server; every batch fails.
class WWebSocketUtils {
public:
    static void startCollect(const std::string& /*batch*/) {}
    static void endCollect(const std::function<void(bool success)>& done, int /*style*/,
                           bool /*withMessageId*/, bool /*spinner*/)
    {
        if (done)
            done(false);
    }
};
