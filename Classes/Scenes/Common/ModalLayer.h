#pragma once

#include "Classes/Scenes/Common/BaseLayer.h"

#include <string>

namespace engine {
class DrawNode;
}

// Takes every touch, so that nothing under it reacts, wherever the finger is. Dialogs put one under
// themselves; it may be transparent.
class ModalLayer : public engine::ColorLayer {
public:
    static ModalLayer* create(engine::Color color) { return engine::make<ModalLayer>(color); }
    virtual bool init(engine::Color color);
    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(const engine::Touch&) override { return true; }

private:
    using Layer::init;
    engine::TouchHandle listener;
};

// A dark veil with a hole. Touches inside a round hole reach the screen below.
class MaskLayer : public ModalLayer {
public:
    static MaskLayer* create() { return engine::make<MaskLayer>(); }
    bool init() override;
    void drawCircle(float radius, engine::Vec2 centre);
    // Looks only: every touch is still taken.
    void drawRectangle(engine::Size size, engine::Vec2 centre);
    // The veil; without it every touch is taken.
    void setVisible(bool visible) override;
    bool onTouchBegan(const engine::Touch& touch) override;

private:
    engine::Node* veil = nullptr;
    engine::DrawNode* stencil = nullptr;
    float radius = 0;
    engine::Vec2 centre;
};

// The spinner while an answer is awaited. Its owner removes it.
class Waiting : public BaseLayer {
public:
    static Waiting* create(bool flag = false) { return engine::make<Waiting>(flag); }
    bool init(bool flag);
    void deleteSelf() { removeFromParent(); }
    void closeCallBack() {}

private:
    using Layer::init;
};
