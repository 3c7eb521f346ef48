#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"

// Offers the season's stamina for a video or for diamonds.
class LevelActivityBoughtViewQv : public BaseLayer {
public:
    // Over the running scene
    static void popUpBoughtView();
    static LevelActivityBoughtViewQv* create() { return engine::make<LevelActivityBoughtViewQv>(); }
    bool init() override;

private:
    void refreshUI();
    void watchVideo();
    void payDiamonds();
    void close();

    BackKeyEntry backKey;
    bool busy = false;
};
