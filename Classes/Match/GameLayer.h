#pragma once

#include "engine/scene/Layer.h"

// The match.
// NOT_BUILT_YET: its scene is empty.
class GameLayer : public engine::Layer {
public:
    static GameLayer* create() { return engine::make<GameLayer>(); }
};
