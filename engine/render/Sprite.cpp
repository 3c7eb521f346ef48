/*
 * Puts a picture, given by name, frame or texture, on a node and hands it to the renderer. All
 * three routes end in setFrame(), which ignores null and so keeps the earlier frame. draw()
 * combines that frame with the flips and the forced size, and does nothing while there is no
 * frame.
 */
#include "engine/render/Sprite.h"

namespace engine {

Sprite* Sprite::create(const std::string& picture)
{
    Sprite* sprite = create();
    sprite->setPicture(picture);
    return sprite;
}

Sprite* Sprite::create(SpriteFrame* frame)
{
    Sprite* sprite = create();
    sprite->setFrame(frame);
    return sprite;
}

Sprite* Sprite::create(Texture* texture)
{
    Sprite* sprite = create();
    sprite->setTexture(texture);
    return sprite;
}

bool Sprite::init()
{
    setAnchorPoint({0.5f, 0.5f});
    return Node::init();
}

bool Sprite::setPicture(const std::string& picture)
{
    SpriteFrame* found = Pictures::get().find(picture);
    setFrame(found);
    return found != nullptr;
}

void Sprite::setFrame(SpriteFrame* newFrame)
{
    if (!newFrame)
        return;
    frame = newFrame;
    // A forced size outlasts a change of frame, since nothing here clears the flag.
    if (!forced)
        setContentSize(frame->size);
}

void Sprite::setTexture(Texture* texture)
{
    if (texture)
        setFrame(SpriteFrame::whole(texture));
}

void Sprite::setForcedSize(Size size)
{
    forced = true;
    setContentSize(size);
}

void Sprite::draw(Renderer& renderer, const Transform& toWorld, float opacity)
{
    if (!frame)
        return;
    const Size size = forced ? getContentSize() : frame->size;
    Transform place = toWorld;
    // Mirrors within the sprite's own box: x becomes width minus x, so at width 100 a point at 30
    // goes to 70.
    if (flippedX)
        place = place * Transform{-1, 0, 0, 1, size.width, 0};
    if (flippedY)
        place = place * Transform{1, 0, 0, -1, 0, size.height};
    if (forced)
        renderer.sliced(*frame, size, place, getColor(), opacity, shader.get());
    else
        renderer.picture(*frame, place, getColor(), opacity, shader.get(), blend);
}

} // namespace engine
