#pragma once

// Reacts to the codes with which the server refuses.
class NetExceptionHandler_errorCode {
public:
    // The game's own, for a login on another device.
    static constexpr int loggedOut = 1010;
    // Shows what the player has to know, unless the same notice is open. 0 is no error.
    static void handleException_withExceptionCode(int code);
    // The notice is gone, or the account that saw it.
    static void resetWhenPopUpConfirmLayerDealloc();
};
