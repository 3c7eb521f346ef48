#pragma once

#include "Classes/Core/BaseLayer.h"

// The main menu of a game with a server.
// NOT_BUILT_YET: that menu; no login leads to it.
class MainLayer5 : public BaseLayer {
public:
    static MainLayer5* create(int panel) { return engine::make<MainLayer5>(panel); }
    bool init(int /*panel*/) { return Layer::init(); }
    void checkDisplaySurface5_network() {}

private:
    using Layer::init;
};
