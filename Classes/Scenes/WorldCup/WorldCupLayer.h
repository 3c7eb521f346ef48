#pragma once

#include "Classes/Core/BaseLayer.h"

// The world cup's screens, from the choice of a region to its prize. Each opening settles first what
// the last match left behind, so a match leads back to a new one.
class WorldCupLayer : public BaseLayer {
public:
    static WorldCupLayer* create() { return engine::make<WorldCupLayer>(); }
    // NOT_BUILT_YET: all that it shows.
    bool init() override { return Layer::init(); }
};
