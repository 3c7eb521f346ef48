#pragma once

// The same account logged in on another device.
class NetExceptionHandler_forceLogout {
public:
    // The server says so, and closes the connection.
    static bool getIsForcedLogoutByOthersLogedIn();
    static void setIsForcedLogoutByOthersLogedIn(bool isIt);
    // Forgets the social account, tells the player, and leads him to the login.
    static void handleException_forceLogoutByOthersLoggedIn();
};
