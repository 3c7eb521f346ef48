#pragma once

#include "engine/render/Renderer.h"
#include "engine/scene/Node.h"

namespace engine {

// A node that shows a picture. It is never null: a missing picture gives an empty one, and an
// unknown name on an existing sprite keeps the old picture. Its size is the picture's at once, its
// anchor the middle.
class Sprite : public Node {
public:
    static Sprite* create() { return make<Sprite>(); }
    // A frame's name or a picture's path
    static Sprite* create(const std::string& picture);
    static Sprite* create(SpriteFrame* frame);
    static Sprite* create(Texture* texture);
    bool init() override;

    bool setPicture(const std::string& picture);
    void setFrame(SpriteFrame* frame);
    void setTexture(Texture* texture);
    SpriteFrame* getFrame() const { return frame.get(); }
    void setFlippedX(bool flipped) { flippedX = flipped; }
    void setFlippedY(bool flipped) { flippedY = flipped; }
    void setShader(Shader* shader) { this->shader = shader; }
    void setBlend(Blend blend) { this->blend = blend; }
    // Draws at this size instead of the picture's own, slices kept.
    void setForcedSize(Size size);

    void draw(Renderer& renderer, const Transform& toWorld, float opacity) override;

private:
    Ptr<SpriteFrame> frame;
    Ptr<Shader> shader;
    Blend blend = Blend::normal;
    bool flippedX = false, flippedY = false, forced = false;
};

// Grows and shrinks its picture as a bar or a ring.
class ProgressTimer : public Node {
public:
    enum class Kind { bar, radial };
    static ProgressTimer* create(Sprite* sprite);
    void setKind(Kind kind);
    // Where a bar starts (shares), and how far it changes in each direction (0 or 1).
    void setMidpoint(Vec2 share);
    void setBarChangeRate(Vec2 rate);
    void setPercentage(float percent);
    float getPercentage() const { return percent; }
    void draw(Renderer& renderer, const Transform& toWorld, float opacity) override;

private:
    Ptr<Sprite> sprite;
    Kind kind = Kind::bar;
    Vec2 midpoint{0, 0.5f}, changeRate{1, 0};
    float percent = 0;
};

// A fading band behind its own moving position. The picture's top is at the band's end, its bottom
// at the moving place. After a jump, reset() it before the next frame.
class MotionStreak : public Node {
public:
    static MotionStreak* create(float fadeSeconds, float minimumSegment, float width, Color color,
                                const std::string& picture);
    void reset() { points.clear(); }
    void update(float seconds) override;
    void draw(Renderer& renderer, const Transform& toWorld, float opacity) override;
    void setBlend(Blend blend) { this->blend = blend; }

private:
    struct Point {
        Vec2 place;
        float life;
    };
    std::vector<Point> points;
    Ptr<SpriteFrame> frame;
    float fadeSeconds = 1, minimumSegment = 1, width = 1;
    Blend blend = Blend::normal;
};

// Lines and shapes of plain colour. A rectangle is drawn as a line of the line width, a polygon is
// filled.
class DrawNode : public Node {
public:
    static DrawNode* create() { return make<DrawNode>(); }
    void setLineWidth(float width) { lineWidth = width; }
    void dot(Vec2 place, float radius, Color color);
    void segment(Vec2 from, Vec2 to, float radius, Color color);
    void rectangle(Vec2 corner, Vec2 opposite, Color color);
    void polygon(const std::vector<Vec2>& corners, Color color);
    void clear() { vertices.clear(); }
    void draw(Renderer& renderer, const Transform& toWorld, float opacity) override;

private:
    void triangle(Vec2 a, Vec2 b, Vec2 c, Color color);
    // Their colours are not multiplied yet.
    std::vector<Vertex> vertices;
    float lineWidth = 1;
};

// Shows its children only where the stencil is (or is not).
class ClippingNode : public Node {
public:
    static ClippingNode* create(Node* stencil);
    void setInverted(bool inverted) { this->inverted = inverted; }
    // From 1 on the stencil's whole shape counts, whatever its alpha.
    void setAlphaThreshold(float alpha) { threshold = alpha; }
    void onEnter() override;
    void onExit() override;
    void cleanup() override;
    void visit(Renderer& renderer, const Transform& parentToWorld, float parentOpacity) override;

private:
    Ptr<Node> stencil;
    bool inverted = false;
    float threshold = 1;
};

// Draws nodes into a picture of its own.
class RenderTexture : public Node {
public:
    static RenderTexture* create(float width, float height);
    void begin();
    void render(Node* node);
    void end();
    // Stands on its head until it is flipped.
    Sprite* getSprite() const { return sprite.get(); }
    // As PNG in the writable folder.
    bool saveToFile(const std::string& name);

private:
    Ptr<Texture> texture;
    Ptr<Sprite> sprite;
};

} // namespace engine
