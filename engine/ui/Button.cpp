/*
 * Shows a button as one of three pictures with an optional title, and lets it grow while it is
 * pressed. The sprites and the title are made when first needed, and draw() visits them itself.
 * arrange() keeps sizes in step in one of two ways: the normal picture gives the button its size,
 * or, once a size is forced, the button gives its size to the pictures. Whatever changes a
 * picture, the size or the title's existence therefore ends in arrange().
 */
#include "engine/ui/Widgets.h"

namespace engine {

Button* Button::create(const std::string& normal, const std::string& pressed,
                       const std::string& disabled)
{
    Button* made = create();
    made->loadTextures(normal, pressed, disabled);
    return made;
}

bool Button::init()
{
    setTouchEnabled(true);
    return Widget::init();
}

Sprite* Button::renderer(int which)
{
    if (!sprites[which]) {
        sprites[which] = Sprite::create();
        arrange();
    }
    return sprites[which].get();
}

void Button::load(int which, const std::string& picture)
{
    // Kept even when empty, as draw() takes an empty disabled name as the sign to grey the button.
    pictures[which] = picture;
    if (picture.empty())
        return;
    renderer(which)->setPicture(picture);
    arrange();
}

void Button::loadTextures(const std::string& normal, const std::string& pressed,
                          const std::string& disabled)
{
    load(0, normal);
    load(1, pressed);
    load(2, disabled);
}

void Button::loadTextureNormal(const std::string& picture)
{
    load(0, picture);
}

void Button::loadTexturePressed(const std::string& picture)
{
    load(1, picture);
}

void Button::setContentSize(Size size)
{
    // Set before arrange(), which would otherwise put the normal picture's size back.
    forced = true;
    Node::setContentSize(size);
    arrange();
}

// Switching it on keeps the present size and stretches the pictures to it.
void Button::setForcedSize(bool forced)
{
    this->forced = forced;
    // The pictures take their own sizes again.
    if (!forced)
        for (auto& sprite : sprites)
            if (sprite && sprite->getFrame())
                sprite->setForcedSize(sprite->getFrame()->size);
    arrange();
}

void Button::arrange()
{
    // Node's own method, since the button's would set forced and call arrange() again.
    if (!forced && sprites[0] && sprites[0]->getFrame())
        Node::setContentSize(sprites[0]->getFrame()->size);
    const Size size = getContentSize();
    for (auto& sprite : sprites) {
        if (!sprite)
            continue;
        if (forced)
            sprite->setForcedSize(size);
        sprite->setPosition(size.width / 2, size.height / 2);
    }
    if (title)
        title->setPosition(size.width / 2, size.height / 2);
}

Text* Button::getTitle()
{
    if (!title) {
        title = Text::create();
        title->setAlignment(Align::centre);
        arrange();
    }
    return title.get();
}

void Button::setTitleText(const std::string& text)
{
    getTitle()->setString(text);
}

const std::string& Button::getTitleText() const
{
    // Gives the returned reference something lasting to point to, and asking for the text doesn't
    // create a title.
    static const std::string none;
    return title ? title->getString() : none;
}

void Button::setTitleFontName(const std::string& font)
{
    getTitle()->setFontName(font);
}

void Button::setTitleColor(Color color)
{
    getTitle()->setTextColor(color);
}

// The growth while pressed is a matter of drawing: the scale stays the owner's, and a pause can't
// hold it half-way.
void Button::visit(Renderer& renderer, const Transform& parentToWorld, float parentOpacity)
{
    const float wanted = highlighted && enabled ? zoom : 0;
    // Each visit covers 40% of what is left: towards 0.1 it goes 0.04, 0.064, 0.078. The pace thus
    // hangs on the frames drawn, and letting go shrinks the button in the same way.
    grown += (wanted - grown) * 0.4f;
    if (std::abs(grown) < 0.001f) {
        Widget::visit(renderer, parentToWorld, parentOpacity);
        return;
    }
    const Size size = getContentSize();
    const Vec2 middle = toParent().apply({size.width / 2, size.height / 2});
    const float scale = 1 + grown;
    // Scales around the button's middle, in the parent's space: with the middle at 100 and a scale
    // of 1.1, 110 - 10 is 100 again. That is why it goes between parentToWorld and the button's
    // own transform.
    const Transform growth{scale, 0, 0, scale, middle.x * (1 - scale), middle.y * (1 - scale)};
    Widget::visit(renderer, parentToWorld * growth, parentOpacity);
}

void Button::draw(Renderer& renderer, const Transform& toWorld, float opacity)
{
    // A button that isn't bright shows as disabled even while it is highlighted.
    int state = !bright ? 2 : highlighted ? 1 : 0;
    const bool greyed = state == 2 && pictures[2].empty();
    // A state with neither a name nor a loaded frame borrows the normal sprite.
    if (pictures[state].empty() && !(sprites[state] && sprites[state]->getFrame()))
        state = 0;
    if (Sprite* sprite = sprites[state].get()) {
        Color tint = getColor();
        if (greyed)
            tint = {std::uint8_t(tint.r * 0.55f), std::uint8_t(tint.g * 0.55f),
                    std::uint8_t(tint.b * 0.6f), tint.a};
        // The tint is lent to the sprite for one visit and taken back, or it would be multiplied
        // in again with every frame. The sprite's own alpha is kept.
        const Color own = sprite->getColor();
        tint = own * tint;
        tint.a = own.a;
        sprite->setColor(tint);
        sprite->visit(renderer, toWorld, opacity);
        sprite->setColor(own);
    }
    if (title)
        title->visit(renderer, toWorld, opacity);
}

void Button::copyTo(Widget& copy) const
{
    Widget::copyTo(copy);
    auto& button = static_cast<Button&>(copy);
    // Loading comes before the size: setContentSize() then forces it on sprites that already
    // exist.
    button.loadTextures(pictures[0], pictures[1], pictures[2]);
    if (forced)
        button.setContentSize(getContentSize());
    if (title) {
        button.title = static_cast<Text*>(title->clone());
        button.arrange();
    }
    button.zoom = zoom;
}

} // namespace engine
