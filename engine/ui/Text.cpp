#include "engine/ui/Widgets.h"

namespace engine {

Text* Text::create(const std::string& text, const std::string& font, float size)
{
    Text* made = create();
    TextStyle style;
    style.font = font;
    style.size = size;
    made->set(text, style, false);
    return made;
}

void Text::arrange()
{
    layout.set(string, style);
    if (shrink && style.area.width > 0) {
        TextStyle smaller = style;
        const auto fits = [&] {
            const Size natural = layout.getNaturalSize();
            return natural.width <= style.area.width + 0.5f &&
                   (style.area.height <= 0 || natural.height <= style.area.height + 0.5f);
        };
        while (!fits() && smaller.size > style.size * 0.35f) {
            smaller.size *= 0.93f;
            layout.set(string, smaller);
        }
    }
    Node::setContentSize(layout.getSize());
}

void Text::set(const std::string& utf8, const TextStyle& style, bool shrink)
{
    string = utf8;
    this->style = style;
    designFont = style.font;
    designSize = style.size;
    this->shrink = shrink;
    arrange();
}

void Text::setString(const std::string& utf8)
{
    if (string == utf8)
        return;
    string = utf8;
    arrange();
}

void Text::setFontName(const std::string& font)
{
    designFont = font;
    if (style.font == font)
        return;
    style.font = font;
    arrange();
}

void Text::setFontSize(float size)
{
    designSize = size;
    if (style.size == size)
        return;
    style.size = size;
    arrange();
}

void Text::setLanguageFont(const std::string& font, float size)
{
    if (style.font == font && style.size == size)
        return;
    style.font = font;
    style.size = size;
    arrange();
}

void Text::setLetterColor(std::size_t index, Color color)
{
    for (auto& [letter, its] : letterColors)
        if (letter == index) {
            its = color;
            return;
        }
    letterColors.push_back({index, color});
}

void Text::setAlignment(Align align, AlignVertical vertical)
{
    style.align = align;
    style.vertical = vertical;
    arrange();
}

void Text::setTextArea(Size area)
{
    if (style.area == area)
        return;
    style.area = area;
    arrange();
}

void Text::enableOutline(Color color, float width)
{
    style.outlineColor = color;
    style.outline = width;
    arrange();
}

void Text::enableShadow(Color color, Vec2 offset)
{
    style.shadow = true;
    style.shadowColor = color;
    style.shadowOffset = offset;
    arrange();
}

void Text::disableEffects()
{
    style.outline = 0;
    style.shadow = false;
    arrange();
}

Size Text::getRenderedSize() const
{
    return layout.getNaturalSize();
}

void Text::draw(Renderer& renderer, const Transform& toWorld, float opacity)
{
    Color color = textColor * getColor();
    color.a = textColor.a;
    layout.draw(renderer, toWorld, color, opacity, letterColors);
}

void Text::copyTo(Widget& copy) const
{
    Widget::copyTo(copy);
    auto& text = static_cast<Text&>(copy);
    text.textColor = textColor;
    text.letterColors = letterColors;
    text.set(string, style, shrink);
    text.designFont = designFont;
    text.designSize = designSize;
}

} // namespace engine
