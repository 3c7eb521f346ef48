#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"

// Covers the screen while two phones wait for each other. It takes touches and the back key, and
// belongs to the screen that waits: it goes with it.
class NetVersusLoadingSpinner : public BaseLayer {
public:
    static NetVersusLoadingSpinner* create() { return engine::make<NetVersusLoadingSpinner>(); }
    bool init() override;

private:
    BackKeyEntry backKey;
};
