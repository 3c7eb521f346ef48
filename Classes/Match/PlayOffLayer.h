#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"

// Offers the match for the next rank level.
class PlayOffLayer : public BaseLayer {
public:
    static PlayOffLayer* create() { return engine::make<PlayOffLayer>(); }
    bool init() override;

private:
    void close();
    void playCallBack();

    // One press pays for one match.
    bool isAsking = false;
    BackKeyEntry backKey;
};
