#pragma once

#include "Classes/Developer/DeveloperRow.h"

class EffectAnimation;

// Plays any frames of any scene file, at any speed.
class DebugLayer_Effects : public DeveloperWindow {
public:
    static DebugLayer_Effects* create() { return engine::make<DebugLayer_Effects>(); }
    bool init() override;

private:
    void play(bool loop);
    EffectAnimation* effect = nullptr; // a descendant
};
