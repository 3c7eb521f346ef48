#pragma once

#include "Classes/Scenes/Common/LoadEffect.h"

// The machine that shoots shuttles in training. It takes aim first; the shuttle leaves when its
// animation says so.
class Robot : public LoadEffect {
public:
    static Robot* create(std::function<void()> shot);
    // The match asks for long shots only.
    void shoot(bool isShort);
};
