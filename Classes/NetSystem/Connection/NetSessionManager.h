#pragma once

#include <string>

// Brings a lost connection back once something is to be sent: the first time without a word, the
// next time after asking the player, and so on in turn. What he doesn't wait for never asks him: it
// tries again whenever it is late.
class NetSessionManager {
public:
    // What waits leaves again when the account is logged in again. While the player is asked, or
    // the login is on its way, nothing more happens.
    static void reconnectToSend(int code, const std::string& where);
    static bool isReconnecting();
    static void reportClosed(const std::string& where);
    // For another account
    static void reset();
};
