#pragma once

#include "engine/scene/Layer.h"

// The first screen: the game's mark on white for two seconds, then the login.
class SplashLayer : public engine::Layer {
public:
    static SplashLayer* create() { return engine::make<SplashLayer>(); }
    bool init() override;
    void delayTransition();
};
