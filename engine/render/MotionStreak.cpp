/*
 * Draws a fading band behind a moving node. Each update ages the stored points, drops the dead
 * ones and stores the node's place once it has moved far enough; draw then turns the points,
 * oldest first, and the node's present place into a chain of quads. The points are kept in the
 * parent's space, so moving the node leaves the band where it was.
 */
#include "engine/render/Sprite.h"

namespace engine {

MotionStreak* MotionStreak::create(float fadeSeconds, float minimumSegment, float width,
                                   Color color, const std::string& picture)
{
    auto* streak = make<MotionStreak>();
    // update divides by this, so it must stay above zero.
    streak->fadeSeconds = std::max(fadeSeconds, 0.001f);
    streak->minimumSegment = minimumSegment;
    streak->width = width;
    streak->setColor(color);
    streak->frame = Pictures::get().find(picture);
    streak->points.reserve(128);
    streak->scheduleUpdate();
    return streak;
}

void MotionStreak::update(float seconds)
{
    // Hidden over a jump, it must not show it afterwards.
    if (!isVisible()) {
        points.clear();
        return;
    }
    for (Point& point : points)
        point.life -= seconds / fadeSeconds;
    std::erase_if(points, [](const Point& point) { return point.life <= 0; });
    const Vec2 place = getPosition();
    // An empty band takes a point at once, whatever the distance, and back() needs one to exist.
    if (points.empty() || (place - points.back().place).length() >= minimumSegment)
        points.push_back({place, 1});
}

void MotionStreak::draw(Renderer& renderer, const Transform& toWorld, float opacity)
{
    if (points.empty() || !frame || !toParent().invertible())
        return;
    // The points are places of the parent; the band stays where it was drawn.
    const Transform fromParent = toWorld * toParent().inverse();
    const SpriteFrame& picture = *frame;
    const float perX = 1.0f / float(picture.texture->width);
    const float perY = 1.0f / float(picture.texture->height);
    const float left = picture.pixels.x * perX;
    const float right = (picture.pixels.x + picture.pixels.width) * perX;

    // Two corners for each point and one pair at the node itself, which has no point yet.
    const std::size_t count = points.size() + 1;
    const auto placeOf = [&](std::size_t i) {
        return i < points.size() ? points[i].place : getPosition();
    };
    Vertex before[2];
    for (std::size_t i = 0; i < count; ++i) {
        const Vec2 place = placeOf(i);
        // The direction runs from the point before to the point after, so that neighbouring quads
        // share one slanted edge; at both ends the point itself stands in for the missing
        // neighbour.
        const Vec2 way = placeOf(std::min(i + 1, count - 1)) - placeOf(i > 0 ? i - 1 : 0);
        const float length = way.length();
        // Where the neighbours coincide there is no direction, and the band gets no width instead
        // of a division by zero.
        const Vec2 side = length > 0 ? Vec2{-way.y, way.x} * (width / 2 / length) : Vec2{};
        const float life = i < points.size() ? std::max(points[i].life, 0.0f) : 1;
        const Color color = multiplied(getColor(), opacity * life, blend);
        // count is at least 2 here, since draw has left early without points. With 3 places, v
        // takes the top, the middle and the bottom of the picture, and the node has the bottom.
        const float v =
            (picture.pixels.y + picture.pixels.height * float(i) / float(count - 1)) * perY;
        const Vec2 a = fromParent.apply(place + side), b = fromParent.apply(place - side);
        const Vertex now[] = {{a.x, a.y, left, v, color.r, color.g, color.b, color.a},
                              {b.x, b.y, right, v, color.r, color.g, color.b, color.a}};
        if (i > 0) {
            const Vertex corners[] = {before[0], before[1], now[1], now[0]};
            renderer.quad(picture.texture.get(), corners);
        }
        before[0] = now[0];
        before[1] = now[1];
    }
}

} // namespace engine
