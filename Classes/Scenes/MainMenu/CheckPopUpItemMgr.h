#pragma once

class PlayGroundNode;

// Shows, one after the other, what waits for the player when he comes to the main menu.
// NOT_BUILT_YET: that chain; nothing pops up.
class CheckPopUpItemMgr {
public:
    static void checkPopOrder(PlayGroundNode*) {}
};
