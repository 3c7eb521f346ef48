#pragma once

#include "Classes/Scenes/MainMenu/PanelToCome.h"

// The game lobby: every way to play.
// NOT_BUILT_YET: that panel.
class MenuGameMode5 : public PanelToCome {
public:
    static MenuGameMode5* create() { return engine::make<MenuGameMode5>(); }

    // The ranked match, or first the one for promotion when a win would bring it.
    static void startMatch();
    // What leaving the coming match costs.
    static void setLoseRank();

private:
    // First a page that explains the stroke
    static void startLesson(int page);
    static int getNewRank();
};
