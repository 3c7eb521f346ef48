/*
 * Sets texts, pictures and line breaks in lines, wrapped at a given width. The push methods just
 * collect elements and mark the layout as stale; formatText() does the work at the next visit, so
 * many pushes cost one layout. It deals the nodes out to lines, cutting a text that doesn't fit
 * into cloned pieces, and place() then measures the lines and positions them. The elements keep
 * the whole texts, so a new width can break them differently.
 */
#include "engine/ui/Scrolling.h"

namespace engine {

void RichText::pushText(Color color, int opacity, const std::string& text, const std::string& font,
                        float size, bool shadow, Color shadowColor, Vec2 shadowOffset)
{
    Text* piece = Text::create(text, font, size);
    piece->setTextColor(color);
    piece->setOpacity(opacity);
    if (shadow)
        piece->enableShadow(shadowColor, shadowOffset);
    pushNode(piece);
}

void RichText::pushImage(const std::string& picture, Color color, int opacity)
{
    Sprite* image = Sprite::create(picture);
    image->setColor(color);
    image->setOpacity(opacity);
    pushNode(image);
}

void RichText::pushNode(Node* node)
{
    elements.push_back({node, false});
    formatted = false;
}

void RichText::pushNewLine()
{
    // A break has no node, which is why the loops over the elements test for one or for the flag.
    elements.push_back({nullptr, true});
    formatted = false;
}

void RichText::setWrap(bool wrap)
{
    this->wrap = wrap;
    formatted = false;
}

void RichText::setContentSize(Size size)
{
    Node::setContentSize(size);
    // Kept apart from the content size, which place() replaces with the size the lines really
    // take.
    wrapWidth = size.width;
    formatted = false;
}

namespace {
// Where a line may break: behind a blank, and on both sides of a letter of a script without blanks.
std::vector<std::string> splitWords(const std::string& text)
{
    std::vector<std::string> words(1);
    for (std::size_t at = 0; at < text.size();) {
        std::size_t end = at + 1;
        // In UTF-8 the bytes that continue a letter begin with the bits 10, so this stops at the
        // next letter and never cuts one in two.
        while (end < text.size() && (static_cast<unsigned char>(text[end]) & 0xC0) == 0x80)
            ++end;
        // Letters of three bytes or more, such as Chinese and Japanese ones, become words of their
        // own.
        const bool alone = end - at >= 3;
        if (alone && !words.back().empty())
            words.emplace_back();
        words.back() += text.substr(at, end - at);
        // The blank stays with the word before it: "to be" gives "to " and "be", and the words
        // joined together are the text again.
        if (alone || text[at] == ' ')
            words.emplace_back();
        at = end;
    }
    if (words.back().empty())
        words.pop_back();
    return words;
}

Size roomOf(const Node* node)
{
    const Rect box = node->getBoundingBox();
    return {box.width, box.height};
}
} // namespace

void RichText::formatText()
{
    if (formatted)
        return;
    formatted = true;
    // Without a clean-up: they come back.
    for (const Element& element : elements)
        if (element.node)
            element.node->removeFromParent(false);
    // Takes away the pieces that were cloned for the last layout; the elements' own nodes are
    // already out.
    removeAllChildren();
    std::vector<std::vector<Node*>> lines(1);
    float width = 0;
    const auto append = [&](Node* node) {
        const float more = roomOf(node).width;
        // A node too wide for any line stays on an empty one, as a break before it would gain
        // nothing.
        if (wrap && width > 0 && width + more > wrapWidth) {
            lines.emplace_back();
            width = 0;
        }
        lines.back().push_back(node);
        width += more;
        addChild(node);
    };
    for (const Element& element : elements) {
        if (element.newLine) {
            lines.emplace_back();
            width = 0;
            continue;
        }
        auto* text = dynamic_cast<Text*>(element.node.get());
        if (!text || !wrap || width + roomOf(text).width <= wrapWidth) {
            append(element.node.get());
            continue;
        }
        // As many words as fit make one piece.
        std::string line;
        const auto flush = [&] {
            if (line.empty())
                return;
            auto* piece = static_cast<Text*>(text->clone());
            piece->setString(line);
            append(piece);
            line.clear();
        };
        // Used for measuring only, so that the element's own text stays whole for the next layout.
        auto* ruler = static_cast<Text*>(text->clone());
        for (const std::string& word : splitWords(text->getString())) {
            ruler->setString(line + word);
            // Measures the piece with the next word added. With a wrap width of 100 and 30 already
            // used, a piece of 75 would reach 105, so the words before go out and the new one
            // opens a line. The first word of an empty line is taken however wide it is.
            if (width + ruler->getContentSize().width > wrapWidth &&
                !(line.empty() && width == 0)) {
                flush();
                lines.emplace_back();
                // Reset after flush(), which adds the piece's width to the line just ended.
                width = 0;
            }
            line += word;
        }
        // The rest stays on the last line, and the next element goes on behind it.
        flush();
    }
    place(lines);
}

void RichText::place(std::vector<std::vector<Node*>>& lines)
{
    std::vector<Size> sizes;
    Size natural;
    // Starts at 0, so empty lines before the first text or picture take no height.
    float usual = 0;
    for (const auto& line : lines) {
        Size size;
        for (const Node* node : line) {
            const Size room = roomOf(node);
            size = {size.width + room.width, std::max(size.height, room.height)};
        }
        // An empty line is as high as the one before it.
        size.height = size.height > 0 ? size.height : usual;
        usual = size.height;
        natural = {std::max(natural.width, size.width), natural.height + size.height};
        sizes.push_back(size);
    }
    if (wrap)
        natural.width = std::max(natural.width, wrapWidth);
    // Node's own method, since this class's would change the wrap width and mark the layout as
    // stale again.
    Node::setContentSize(natural);

    // Lines go down from the top while y grows upwards: with heights of 20 and 30, the first
    // stands at 30 and the second at 0. Nodes of different heights share the bottom of their line.
    float top = natural.height;
    for (std::size_t i = 0; i < lines.size(); ++i) {
        float x = 0;
        for (Node* node : lines[i]) {
            const Size room = roomOf(node);
            node->setPosition(x + node->getAnchorPoint().x * room.width,
                              top - sizes[i].height + node->getAnchorPoint().y * room.height);
            x += room.width;
        }
        top -= sizes[i].height;
    }
}

void RichText::visit(Renderer& renderer, const Transform& parentToWorld, float parentOpacity)
{
    // Before the base visit, which should find the new children; until then the content size is
    // that of the last layout or the one set by hand.
    formatText();
    Widget::visit(renderer, parentToWorld, parentOpacity);
}

} // namespace engine
