#pragma once

#include "tools/sounds/Recipe.h"

constexpr int sampleRate = 48000;

struct Stereo {
    std::vector<float> left, right;
    void resize(size_t frames)
    {
        left.resize(frames);
        right.resize(frames);
    }
    size_t size() const { return left.size(); }
};

// Renders a recipe. The same recipe always gives the same samples.
Stereo synthesise(const Recipe& recipe);
