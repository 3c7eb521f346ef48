#pragma once

class PlayGroundNode;

// Shows, one after the other, what waits for the player when he comes to the main menu. It ends
// when he leaves the menu.
class CheckPopUpItemMgr {
public:
    static void checkPopOrder(PlayGroundNode* ground);
};
