/*
 * Turns dots, lines, outlines and polygons into plain triangles, which are kept in the node's own
 * coordinates and moved to the world at each draw.
 */
#include "engine/render/Sprite.h"

namespace engine {

void DrawNode::triangle(Vec2 a, Vec2 b, Vec2 c, Color color)
{
    for (const Vec2 corner : {a, b, c})
        vertices.push_back({corner.x, corner.y, 0, 0, color.r, color.g, color.b, color.a});
}

void DrawNode::dot(Vec2 place, float radius, Color color)
{
    // Larger circles get more corners: a radius of 3 gives 12, 20 gives 40, and 100 stops at 96.
    const int corners = std::clamp(int(radius * 2), 12, 96);
    const auto at = [&](int i) {
        const float angle = float(i) * 2 * 3.14159265f / float(corners);
        return place + Vec2{std::cos(angle), std::sin(angle)} * radius;
    };
    for (int i = 0; i < corners; ++i)
        triangle(place, at(i), at(i + 1), color);
}

void DrawNode::segment(Vec2 from, Vec2 to, float radius, Color color)
{
    const Vec2 way = to - from;
    const float length = way.length();
    // Without a length there is no direction, and the division would fail; a thick segment is then
    // just its dots.
    if (length > 0) {
        const Vec2 side = Vec2{-way.y, way.x} * (radius / length);
        triangle(from + side, from - side, to - side, color);
        triangle(from + side, to - side, to + side, color);
    }
    if (radius > 1) {
        dot(from, radius, color);
        dot(to, radius, color);
    }
}

void DrawNode::rectangle(Vec2 corner, Vec2 opposite, Color color)
{
    // The line lies half inside and half outside the outline. The lower and upper bars take the
    // corners and the side bars fit between them, so the corners are not painted twice. With
    // `lineWidth` 2, (0,0) to (10,6) gives a lower bar from (-1,-1) to (11,1) and a left one from
    // (-1,1) to (1,5).
    const float half = lineWidth / 2;
    const Vec2 low{std::min(corner.x, opposite.x), std::min(corner.y, opposite.y)};
    const Vec2 high{std::max(corner.x, opposite.x), std::max(corner.y, opposite.y)};
    const auto bar = [&](float x0, float y0, float x1, float y1) {
        triangle({x0, y0}, {x1, y0}, {x1, y1}, color);
        triangle({x0, y0}, {x1, y1}, {x0, y1}, color);
    };
    bar(low.x - half, low.y - half, high.x + half, low.y + half);
    bar(low.x - half, high.y - half, high.x + half, high.y + half);
    bar(low.x - half, low.y + half, low.x + half, high.y - half);
    bar(high.x - half, low.y + half, high.x + half, high.y - half);
}

void DrawNode::polygon(const std::vector<Vec2>& corners, Color color)
{
    // A fan from the first corner, which fills convex shapes; fewer than three corners draw
    // nothing.
    for (std::size_t i = 2; i < corners.size(); ++i)
        triangle(corners[0], corners[i - 1], corners[i], color);
}

void DrawNode::draw(Renderer& renderer, const Transform& toWorld, float opacity)
{
    for (std::size_t i = 0; i + 3 <= vertices.size(); i += 3) {
        Vertex corners[3];
        for (std::size_t k = 0; k < 3; ++k) {
            const Vertex& v = vertices[i + k];
            const Vec2 place = toWorld.apply({v.x, v.y});
            const Color color = multiplied({v.r, v.g, v.b, v.a}, opacity);
            corners[k] = {place.x, place.y, 0, 0, color.r, color.g, color.b, color.a};
        }
        renderer.triangles(nullptr, corners, 3);
    }
}

} // namespace engine
