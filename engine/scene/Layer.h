#pragma once

#include "engine/scene/Node.h"

namespace engine {

// A node as large as the window, with hooks for fingers and keys. It has one touch slot, for single
// touches or for many.
class Layer : public Node {
public:
    static Layer* create() { return make<Layer>(); }
    bool init() override;

    virtual bool onTouchBegan(const Touch&) { return true; }
    virtual void onTouchMoved(const Touch&) {}
    virtual void onTouchEnded(const Touch&) {}
    virtual void onTouchCancelled(const Touch&) {}
    virtual void onTouchesBegan(const std::vector<Touch>&) {}
    virtual void onTouchesMoved(const std::vector<Touch>&) {}
    virtual void onTouchesEnded(const std::vector<Touch>&) {}
    virtual void onTouchesCancelled(const std::vector<Touch>&) {}
    virtual void onKeyPressed(Key, KeyEvent&) {}
    virtual void onKeyReleased(Key, KeyEvent&) {}

    // The whole window belongs to it.
    bool hit(Vec2) const override { return true; }
};

// A layer filled with one colour; its size may be set.
class ColorLayer : public Layer {
public:
    static ColorLayer* create(Color color);
    void draw(Renderer& renderer, const Transform& toWorld, float opacity) override;
};

class Scene : public Node {
public:
    static Scene* create() { return make<Scene>(); }
    bool init() override;
    // Never used twice: a remembered scene is compared by this, not by its address.
    int getSerial() const { return serial; }

private:
    int serial = 0;
};

} // namespace engine
