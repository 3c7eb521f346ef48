/*
 * Shows a share of a sprite's picture, either as a bar or as a radial sweep. The setters only
 * store values; draw asks the sprite for its frame each time, so a changed frame shows at the next
 * drawing. The bar is one cut of the picture handed to Renderer::part, while the sweep is a fan of
 * triangles built here.
 */
#include "engine/render/Sprite.h"

namespace engine {

ProgressTimer* ProgressTimer::create(Sprite* sprite)
{
    auto* timer = make<ProgressTimer>();
    timer->sprite = sprite;
    timer->setAnchorPoint({0.5f, 0.5f});
    if (sprite) {
        timer->setContentSize(sprite->getContentSize());
        timer->setColor(sprite->getColor());
    }
    return timer;
}

void ProgressTimer::setKind(Kind newKind)
{
    kind = newKind;
    // This puts the midpoint back to the centre, so setMidpoint has to come after setKind to last.
    if (kind == Kind::radial)
        midpoint = {0.5f, 0.5f};
}

void ProgressTimer::setMidpoint(Vec2 share)
{
    midpoint = share;
}

void ProgressTimer::setBarChangeRate(Vec2 rate)
{
    changeRate = rate;
}

void ProgressTimer::setPercentage(float newPercent)
{
    // "Not a number" counts as nothing.
    percent = newPercent > 0 ? std::min(newPercent, 100.0f) : 0;
}

void ProgressTimer::draw(Renderer& renderer, const Transform& toWorld, float opacity)
{
    SpriteFrame* frame = sprite ? sprite->getFrame() : nullptr;
    if (!frame || percent <= 0)
        return;
    const float done = percent / 100;
    if (kind == Kind::bar) {
        // Grows to both sides of the midpoint; what an edge stops goes to the other side.
        const auto span = [done](float middle, float rate, float& from, float& length) {
            // With done 0.3 and rate 1 the length is 0.3; a midpoint of 0.5 starts it at 0.35 and
            // a midpoint of 0 at 0. Rate 0 gives the full length whatever is done.
            length = 1 - rate + done * rate;
            from = std::clamp(middle - length / 2, 0.0f, 1 - length);
        };
        Rect part;
        span(midpoint.x, changeRate.x, part.x, part.width);
        span(midpoint.y, changeRate.y, part.y, part.height);
        renderer.part(*frame, part, getContentSize(), toWorld, getColor(), opacity);
        return;
    }

    // A fan around the midpoint, clockwise from the top.
    const auto border = [this](float share) {
        const float angle = share * 2 * 3.14159265f;
        const Vec2 way{std::sin(angle), std::cos(angle)};
        // Longer than any way inside the unit square, so for a midpoint within the picture the
        // nearer edge sets the reach. Share 0.25 from the centre goes right and ends at {1, 0.5}.
        float reach = 4;
        if (way.x != 0)
            reach = std::min(reach, ((way.x > 0 ? 1 : 0) - midpoint.x) / way.x);
        if (way.y != 0)
            reach = std::min(reach, ((way.y > 0 ? 1 : 0) - midpoint.y) / way.y);
        return midpoint + way * reach;
    };
    const Color color = multiplied(getColor(), opacity);
    const Texture& texture = *frame->texture;
    const auto vertex = [&](Vec2 share) {
        const Vec2 place = toWorld.apply({frame->offset.x + share.x * frame->stored.width,
                                          frame->offset.y + share.y * frame->stored.height});
        return Vertex{place.x,
                      place.y,
                      (frame->pixels.x + share.x * frame->pixels.width) / float(texture.width),
                      (frame->pixels.y + (1 - share.y) * frame->pixels.height) /
                          float(texture.height),
                      color.r,
                      color.g,
                      color.b,
                      color.a};
    };
    // In clockwise order, since each slice starts where the last one ended. Seen from the centre
    // they lie at the shares 1/8, 3/8, 5/8 and 7/8.
    const Vec2 corners[] = {{1, 1}, {1, 0}, {0, 0}, {0, 1}};
    Vec2 from = border(0);
    const auto slice = [&](Vec2 to) {
        const Vertex triangle[] = {vertex(midpoint), vertex(from), vertex(to)};
        renderer.triangles(frame->texture.get(), triangle, 3);
        from = to;
    };
    for (const Vec2 corner : corners) {
        const Vec2 way = corner - midpoint;
        // With x before y the angle counts clockwise from the top. The left half comes out
        // negative and is moved up by a whole turn.
        float share = std::atan2(way.x, way.y) / (2 * 3.14159265f);
        if (share < 0)
            share += 1;
        if (share < done)
            slice(corner);
    }
    // Closes the fan at the exact angle: at 50 percent and a centred midpoint, after two corners,
    // in the middle of the lower edge.
    slice(border(done));
}

} // namespace engine
