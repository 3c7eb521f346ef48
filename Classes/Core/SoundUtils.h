#pragma once

#include "Classes/Core/SoundControl.h"

// What the menus' gestures sound like.
class SoundUtils {
public:
    static void playSfx_commonButtonClicked() { play("button"); }
    static void playSfx_closeButtonClicked() { play("button"); }
    static void playSfx_buyButtonClicked() { play("buy"); }
    static void playSfx_getRewardsButtonClicked() { play("coin"); }
    static void playSfx_talentCellSelected() { play("Inject"); }
    static void playSfx_Selected() { play("buttonNormal"); }
    static void playSfx_panelChange() { play("Panel_change"); }
    static void playSfx_popUp() { play("popUp"); }
    static void playSfx_whoosh() { play("popUp"); }
    static void playSfx_levelUp() { play("levelup2"); }

private:
    static void play(const char* name) { SoundControl::sharedCenter().myPlayEffect(name); }
};
