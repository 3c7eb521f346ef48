#pragma once

#include <functional>

// Sends what a player has from the time before the server, once: his preferences, his tournament
// and every row of his tables that a new player hasn't. Where his account is further, or has more,
// it keeps what it has; all else arrives.
class OldUserFirstTimeUpload {
public:
    static void startUpload(const std::function<void(bool success)>& done);
};
