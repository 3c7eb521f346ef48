#pragma once

#include <functional>
#include <string>

// Collects requests, so that they leave together and succeed or fail together.
// NOT_BUILT_YET: the connection to the game's server; every batch fails.
class WWebSocketUtils {
public:
    // Ends the connection and drops what waits for answers: for another account, and for a game
    // without a server.
    static void cleanSomeDataWhenRelogin() {}
    static void closeSocketWhenGoToPlayOfflineMode() {}

    static void startCollect(const std::string& /*batch*/) {}
    static void endCollect(const std::function<void(bool success)>& done, int /*style*/,
                           bool /*withMessageId*/, bool /*spinner*/)
    {
        if (done)
            done(false);
    }

    // What `ask` asks for leaves in one message. `done` hears whether all of it succeeded.
    static void sendTogether(const std::string& batch, const std::function<void()>& ask,
                             const std::function<void(bool success)>& done)
    {
        startCollect(batch);
        ask();
        endCollect(done, 2, true, true);
    }
};
