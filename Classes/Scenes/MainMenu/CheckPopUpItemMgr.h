#pragma once

#include "Classes/Scenes/MainMenu/PlayGroundNode.h"

// Shows, one after the other, what waits for the player when he comes to the main menu.
// NOT_BUILT_YET: all but the celebration of a promotion.
class CheckPopUpItemMgr {
public:
    static void checkPopOrder(PlayGroundNode* ground)
    {
        if (ground)
            ground->checkAndPlayUpgradeRankLevelAnim({});
    }
};
