#pragma once

#include "engine/scene/Layer.h"

#include <box2d/b2_world.h>

namespace engine {
class DrawNode;
class Text;
} // namespace engine

// Draws a physics world as it stands, in px. It only looks: the world goes on as it would without.
class DrawBox2d : public engine::Layer {
public:
    struct Settings {
        bool drawShapes = true, drawJoints = true;
        bool drawAABBs = false, drawPairs = false, drawCOMs = false;
        bool drawStats = false, drawProfile = false;
        bool pause = false; // is written there, no more
    };

    // The world outlives it.
    static DrawBox2d* create(b2World& world) { return engine::make<DrawBox2d>(world); }
    bool init(b2World& world);
    void update(float seconds) override;
    void Step(const Settings& settings);

    Settings settings;

private:
    using Layer::init;
    std::string describe(const Settings& settings);
    b2World* world = nullptr;
    engine::DrawNode* shapes = nullptr; // children
    engine::Text* numbers = nullptr;
    // Of all that Step() has seen
    b2Profile total{}, longest{};
    int steps = 0;
};
