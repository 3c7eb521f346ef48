#pragma once

class PlayGroundNode;

// Shows, one after the other, what waits for the player when he comes to the main menu. It ends
// when he leaves the menu.
class CheckPopUpItemMgr {
public:
    // Not on the way to a match, nor while the sign-in is about to open.
    static bool mayBegin();
    static void checkPopOrder(PlayGroundNode* ground);
};
