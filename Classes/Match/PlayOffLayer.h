#pragma once

#include "Classes/Core/BaseLayer.h"
#include "Classes/Core/KeyBackControl.h"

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
