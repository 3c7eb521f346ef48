#include "engine/render/View.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

namespace engine {

namespace {
bool startsCharacter(char byte)
{
    return (static_cast<unsigned char>(byte) & 0xC0) != 0x80;
}

// The first characters of a text.
std::string cut(const std::string& text, int characters)
{
    std::size_t at = 0;
    for (; at < text.size(); ++at)
        if (startsCharacter(text[at]) && characters-- == 0)
            break;
    return text.substr(0, at);
}

enum Event { attached, detached, inserted, deleted };
} // namespace

bool TextField::init()
{
    label = Text::create();
    label->setAnchorPoint({0, 0});
    setTouchEnabled(true);
    return Widget::init();
}

TextField::~TextField()
{
    if (!hasKeyboard())
        return;
    Director::get().input().setTextTarget(nullptr);
    if (View* view = Director::get().getView())
        view->closeKeyboard();
}

bool TextField::hasKeyboard() const
{
    return Director::get().input().getTextTarget() == static_cast<const TextTarget*>(this);
}

void TextField::showString()
{
    const bool empty = string.empty();
    label->setString(empty ? placeHolder : string);
    Color color = textColor;
    if (empty)
        color.a = std::uint8_t(color.a / 2);
    label->setTextColor(color);
    arrange();
}

void TextField::arrange()
{
    const Size size = getContentSize();
    constexpr float lineHeight = 1.2f;
    const bool wraps = size.height >= 2 * lineHeight * label->getFontSize();
    label->setTextArea({wraps ? size.width : 0, 0});
    const Size text = label->getContentSize();
    const Vec2 free{size.width - text.width, size.height - text.height};
    overflows = free.x < 0 || free.y < 0;
    float x = free.x * float(int(align)) / 2;
    if (free.x < 0)
        x = string.empty() ? 0 : free.x;
    label->setPosition(x, std::max(free.y / 2, 0.0f));
}

void TextField::setString(const std::string& utf8)
{
    string = maxLength > 0 ? cut(utf8, maxLength) : utf8;
    showString();
}

void TextField::setPlaceHolder(const std::string& text)
{
    placeHolder = text;
    showString();
}

void TextField::setFontName(const std::string& font)
{
    label->setFontName(font);
    arrange();
}

void TextField::setFontSize(float size)
{
    label->setFontSize(size);
    arrange();
}

void TextField::setLanguageFont(const std::string& font, float size)
{
    label->setLanguageFont(font, size);
    arrange();
}

void TextField::setTextColor(Color color)
{
    textColor = color;
    showString();
}

void TextField::setAlignment(Align align)
{
    this->align = align;
    label->setAlignment(align, AlignVertical::centre);
    arrange();
}

void TextField::setContentSize(Size size)
{
    Node::setContentSize(size);
    arrange();
}

void TextField::openKeyboard()
{
    auto& input = Director::get().input();
    const bool had = hasKeyboard();
    // The field that had the keyboard learns that it lost it.
    if (auto* other = dynamic_cast<TextField*>(input.getTextTarget()); other && !had)
        other->closeKeyboard();
    input.setTextTarget(this);
    // Also for the same field: the player may have put the phone's keyboard away.
    if (View* view = Director::get().getView())
        view->openKeyboard();
    if (!had)
        sendEvent(attached);
}

void TextField::closeKeyboard()
{
    if (!hasKeyboard())
        return;
    Director::get().input().setTextTarget(nullptr);
    if (View* view = Director::get().getView())
        view->closeKeyboard();
    sendEvent(detached);
}

void TextField::insertText(const char* utf8)
{
    const std::string text = utf8;
    const std::size_t end = text.find_first_of("\r\n");
    const std::string before = string;
    setString(string + text.substr(0, end));
    if (string != before)
        sendEvent(inserted);
    if (end != std::string::npos)
        closeKeyboard();
}

void TextField::deleteBackward()
{
    if (string.empty())
        return;
    std::size_t end = string.size() - 1;
    while (end > 0 && !startsCharacter(string[end]))
        --end;
    setString(string.substr(0, end));
    sendEvent(deleted);
}

void TextField::onTouchEnded(const Touch& touch)
{
    const Ptr<TextField> alive(this);
    const bool clicked = isHighlighted() && hit(touch.location);
    Widget::onTouchEnded(touch);
    if (clicked && isEnabled() && isRunning())
        openKeyboard();
}

void TextField::onExit()
{
    closeKeyboard();
    Widget::onExit();
}

void TextField::copyTo(Widget& copy) const
{
    Widget::copyTo(copy);
    auto& field = static_cast<TextField&>(copy);
    field.maxLength = maxLength;
    field.setFontName(label->getDesignFont());
    field.setFontSize(label->getDesignSize());
    field.setLanguageFont(label->getFontName(), label->getFontSize());
    field.setAlignment(align);
    field.setTextColor(textColor);
    field.setPlaceHolder(placeHolder);
    field.setString(string);
    field.setContentSize(getContentSize());
}

void TextField::draw(Renderer& renderer, const Transform& toWorld, float opacity)
{
    const Size size = getContentSize();
    if (overflows)
        renderer.pushClip(toWorld.cover({0, 0, size.width, size.height}));
    label->visit(renderer, toWorld, opacity);
    if (overflows)
        renderer.popClip();
    if (!hasKeyboard())
        return;
    // The cursor, behind the last letter
    const float height = label->getFontSize();
    Vec2 cursor{size.width * float(int(align)) / 2, size.height / 2 - height * 0.35f};
    if (!string.empty())
        cursor = label->getPosition() + label->getTextEnd();
    renderer.fill({std::min(cursor.x + 2, size.width - 2), cursor.y - height * 0.15f, 2, height},
                  toWorld, textColor, opacity);
}

} // namespace engine
