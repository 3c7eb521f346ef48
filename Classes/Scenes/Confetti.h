#pragma once

#include "engine/scene/Node.h"

#include <vector>

// Paper that rains over the whole window, for somebody who won something great. It costs one draw
// call, takes no touch, and thins out by itself.
class Confetti : public engine::Node {
public:
    static Confetti* create(float seconds = 12) { return engine::make<Confetti>(seconds); }
    bool init(float seconds);
    void update(float seconds) override;
    void draw(engine::Renderer& renderer, const engine::Transform& toWorld, float opacity) override;

private:
    using Node::init;
    struct Piece {
        engine::Vec2 place;
        float speed, sway, turn, spin, size;
        engine::Color color;
    };
    void drop(Piece& piece, float height) const;

    std::vector<Piece> pieces;
    float time = 0, end = 0;
};
