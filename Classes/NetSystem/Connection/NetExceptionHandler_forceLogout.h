#pragma once

// The same account logged in on another device.
class NetExceptionHandler_forceLogout {
public:
    // The server says so, and closes the connection. It stays so until the next login.
    static bool getIsForcedLogoutByOthersLogedIn();
    static void setIsForcedLogoutByOthersLogedIn(bool isIt);
    // Forgets the social account, tells the player unless he reads it already, and leads him to the
    // login.
    static void handleException_forceLogoutByOthersLoggedIn();
};
