#pragma once

#include "Classes/Scenes/WorldCup/WorldCupLayer.h"

class TitleTabs;

// The world cup as the older menu shows it: with a tab for the draw of flags, and a button that
// begins the player's career anew.
class OlderWorldCup : public WorldCupLayer {
public:
    static OlderWorldCup* create() { return engine::make<OlderWorldCup>(); }
    bool init() override;

private:
    void showLayer(CURTYPE type) override;
    void leave() override;
    void reset();

    TitleTabs* tabs = nullptr; // a child
};
