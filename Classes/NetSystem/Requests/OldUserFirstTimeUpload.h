#pragma once

#include <functional>

// Sends what a player has from the time before the server, once: his preferences, his tournament
// and every row of his tables that a new player hasn't. Of money the account keeps what it has
// more.
class OldUserFirstTimeUpload {
public:
    // The account has a higher level than the save, which would throw it back.
    static bool isAccountFurther();
    // The account never asks for an old save again.
    static void skipUpload(const std::function<void(bool success)>& done);
    static void startUpload(const std::function<void(bool success)>& done);
};
