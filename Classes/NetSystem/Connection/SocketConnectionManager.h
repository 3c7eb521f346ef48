#pragma once

#include <functional>
#include <string>

// Opens the connection to the game's server.
// NOT_BUILT_YET: that connection; every attempt fails.
class SocketConnectionManager {
public:
    enum State { open = 0, exists = 1, failed = 2 };

    static void connectWithIpAndPort(const std::string& /*address*/,
                                     const std::function<void(int state)>& done)
    {
        done(failed);
    }
};
