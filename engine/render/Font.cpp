/*
 * Turns UTF-8 into placed glyphs and draws them as textured quads. Setting a text decodes it,
 * measures and kerns the characters, fills rows and then aligns them, in the text's own units with
 * y growing upwards. Drawing works out the size in screen pixels, fetches pictures of the visible
 * glyphs near that size and emits shadow, outline and letters in this order. The picture lists run
 * parallel to the glyphs and hold only while the serial of the shared textures stays the same, so
 * it is compared before they are used.
 */
#include "engine/render/Font.h"

#include "engine/render/FontFiles.h"

#include <algorithm>
#include <string_view>

namespace engine {

namespace {

constexpr float largestPixels = 400;

// The next character; bytes that are no UTF-8 read as the replacement character, one each.
unsigned decode(std::string_view text, std::size_t& at)
{
    // Needs `at` inside the text, and moves it on by one whatever follows, so that the callers'
    // loops come to an end.
    const auto first = (unsigned char)text[at++];
    if (first < 0x80)
        return first;
    const int more = first >= 0xf0 && first < 0xf8 ? 3 : first >= 0xe0 ? 2 : first >= 0xc0 ? 1 : 0;
    // Lead bytes from 0xf8 up got a count above and are turned away here. The test of the length
    // keeps a sequence cut short from being read past the end.
    if (more == 0 || first >= 0xf8 || at + std::size_t(more) > text.size())
        return 0xfffd;
    // Keeps the payload bits of the lead byte: 0x1f, 0x0f or 0x07 for one, two or three more
    // bytes. For e4 bd a0 this gives 4, then 0x13d, then 0x4f60.
    unsigned code = first & (0x3fu >> more);
    for (int i = 0; i < more; ++i) {
        const auto next = (unsigned char)text[at + std::size_t(i)];
        if ((next & 0xc0) != 0x80)
            return 0xfffd;
        code = code << 6 | (next & 0x3f);
    }
    // Moved only once all the bytes have passed; after a bad one, decoding goes on right behind
    // the lead byte.
    at += std::size_t(more);
    return code;
}

// Scripts written without blanks, whose lines may end after any character.
bool isSquare(unsigned code)
{
    return (code >= 0x2e80 && code < 0xa000) || (code >= 0xac00 && code < 0xd7b0) ||
           (code >= 0xf900 && code < 0xfb00) || (code >= 0xff00 && code < 0xffef) ||
           (code >= 0x20000 && code < 0x30000);
}

bool isOneOf(std::u32string_view set, unsigned code)
{
    return set.find(char32_t(code)) != set.npos;
}

bool mayNotStartLine(unsigned code)
{
    return isOneOf(U"!%),.:;?]}’”…、。〉》」』】〕〗ー々！％），．：；？］｝～·", code);
}

bool mayNotEndLine(unsigned code)
{
    return isOneOf(U"([{‘“〈《「『【〔〖（［｛", code);
}

bool isBlank(unsigned code)
{
    return code == ' ' || code == '\t' || code == 0x3000;
}

// Whether a line may end between these two.
bool mayBreak(unsigned before, unsigned after)
{
    // Comes before the test of `before`, so that a run of blanks stays whole at the end of its
    // line and the next line starts with a word.
    if (isBlank(after))
        return false;
    if (isBlank(before))
        return true;
    // Must precede the square test: marks such as 。 lie in the square ranges themselves and could
    // otherwise start a line.
    if (mayNotStartLine(after) || mayNotEndLine(before))
        return false;
    return isSquare(before) || isSquare(after) || before == '-';
}

} // namespace

std::string leaveOutMissing(const std::string& utf8)
{
    // Steps in for all others.
    const int font = fontNamed("");
    std::string shown;
    for (std::size_t at = 0; at < utf8.size();) {
        const std::size_t start = at;
        // The decoded character serves only for the lookup; what is kept are its bytes as they
        // came.
        if (measureGlyph(font, decode(utf8, at)).index != 0)
            shown += utf8.substr(start, at - start);
    }
    return shown;
}

// Pointers into the shared glyph store, one for each glyph of the layout, null where nothing
// shows. They may be followed only while `serial` equals glyphSerial(). Copies of a layout share
// this until set() gives one of them up.
struct TextLayout::Drawn {
    std::vector<const GlyphPicture*> plain, outlined;
    unsigned serial = 0;
    // The size of the glyphs in the textures, and the size last asked for
    float pixels = 0, asked = 0;
    Vec2 origin;
};

void TextLayout::set(const std::string& utf8, const TextStyle& newStyle)
{
    style = newStyle;
    glyphs.clear();
    // The old pictures match the old glyphs by index. Dropping them also makes the next draw count
    // as the first, at its exact size.
    drawn.reset();
    const int font = fontNamed(style.font);
    const float letter = style.size;
    const auto [ascent, descent] = fontHeights(font);
    const float lineHeight = (ascent + descent) * letter;

    struct Line {
        std::size_t first, end;
        float width;
    };
    std::vector<Line> rows;
    std::vector<float> advances;
    for (std::size_t at = 0; at < utf8.size();) {
        const unsigned code = decode(utf8, at);
        if (code == '\r')
            continue;
        const GlyphMeasure measure = measureGlyph(font, code == '\t' ? ' ' : code);
        // Pairs are kerned within one font only; the correction goes into the advance of the left
        // glyph, so that wrapping sees it too.
        if (!glyphs.empty() && glyphs.back().font == measure.font)
            advances.back() += kerning(measure.font, glyphs.back().code, code) * letter;
        glyphs.push_back({code, measure.index, measure.font, {}});
        advances.push_back(code == '\n' ? 0 : measure.advance * letter);
    }

    // Fills lines; `x` of a glyph is kept in its place until the lines are aligned.
    std::size_t first = 0, breakAt = 0;
    float x = 0;
    // Closes the row from `first` up to `end`. Its width stops at the last character that is no
    // blank, so blanks at the end don't shift centred or right-aligned text.
    const auto endLine = [&](std::size_t end) {
        float width = 0;
        for (std::size_t i = first; i < end; ++i)
            if (!isBlank(glyphs[i].code))
                width = glyphs[i].place.x + advances[i];
        rows.push_back({first, end, width});
        first = breakAt = end;
        x = 0;
    };
    for (std::size_t i = 0; i < glyphs.size(); ++i) {
        const unsigned code = glyphs[i].code;
        if (code == '\n') {
            endLine(i);
            // Steps over the line end, which belongs to no row and so isn't placed by the
            // alignment below.
            first = breakAt = i + 1;
            continue;
        }
        if (i > first && mayBreak(glyphs[i - 1].code, code))
            breakAt = i;
        // A hair of tolerance: a width measured before is wide enough again.
        if (style.area.width > 0 && i > first && !isBlank(code) &&
            x + advances[i] > style.area.width + 0.01f) {
            // A word longer than a line breaks anywhere.
            endLine(breakAt > first ? breakAt : i);
            // Goes over the glyphs behind the break again, now from x = 0; the loop's own step
            // makes up for the -1. Since a row takes at least one glyph before it may end, this
            // always gets further.
            i = first - 1;
            continue;
        }
        glyphs[i].place.x = x;
        x += advances[i];
    }
    // A line end as the last character opens one more, empty row. An empty text gets a row as
    // well, but counts no lines and has no height.
    if (first < glyphs.size() || rows.empty() || glyphs.back().code == '\n')
        endLine(glyphs.size());

    lines = glyphs.empty() ? 0 : rows.size();
    natural = {0, float(lines) * lineHeight};
    for (const Line& row : rows)
        natural.width = std::max(natural.width, row.width);
    size = {style.area.width > 0 ? style.area.width : natural.width,
            style.area.height > 0 ? style.area.height : natural.height};

    float top = size.height;
    // The upper edge of the text, measured from the bottom of the area. A text 40 high in an area
    // of 100 starts at 100 for top, 70 for centre and 40 for bottom.
    if (style.vertical != AlignVertical::top)
        top = style.vertical == AlignVertical::bottom ? natural.height
                                                      : (size.height + natural.height) / 2;
    for (std::size_t row = 0; row < rows.size(); ++row) {
        const float free = size.width - rows[row].width;
        // The values of Align count halves of the free room: of 60 they give 0, 30 or 60.
        const float indent = free * float(int(style.align)) / 2;
        for (std::size_t i = rows[row].first; i < rows[row].end; ++i)
            glyphs[i].place = {glyphs[i].place.x + indent,
                               top - float(row) * lineHeight - ascent * letter};
    }
    end = glyphs.empty() ? Vec2{} : glyphs.back().place + Vec2{advances.back(), 0};
}

// A text that grows or shrinks keeps its glyphs until their size is far off or it rests; otherwise
// every frame of a zoom would draw all glyphs anew.
void TextLayout::find(Drawn& d, float pixels) const
{
    const bool resting = d.asked == 0 || std::abs(d.asked - pixels) < 0.01f;
    // Drawn at 20, a text asked for at 22 keeps its glyphs. At 30 it is too far off and takes the
    // next half power of two, 32; asked for 30 once more, it rests and gets exactly 30.
    const bool near = pixels < d.pixels * 1.15f && pixels > d.pixels * 0.6f;
    d.asked = pixels;
    const float wanted = resting ? pixels
                         : near  ? d.pixels
                                 : std::exp2(std::ceil(std::log2(pixels) * 2) / 2);
    if (d.pixels == wanted && d.serial == glyphSerial())
        return;
    d.pixels = wanted;
    const float outline = style.outline * wanted / style.size;
    // Textures that fill up on the way are begun anew: then once more from the start.
    for (int attempt = 0; attempt < 2; ++attempt) {
        // Taken before the glyphs are fetched: if it differs afterwards, the store was emptied on
        // the way and the pointers collected before that are gone.
        d.serial = glyphSerial();
        d.plain.clear();
        d.outlined.clear();
        for (const Glyph& glyph : glyphs) {
            const bool shows = glyph.code != '\n' && !isBlank(glyph.code);
            d.plain.push_back(shows ? glyphPicture(glyph.font, glyph.index, wanted, 0) : nullptr);
            if (outline > 0)
                d.outlined.push_back(shows ? glyphPicture(glyph.font, glyph.index, wanted, outline)
                                           : nullptr);
        }
        if (d.serial == glyphSerial())
            return;
    }
    // More than the textures hold at once: nothing to rely on.
    d.plain.assign(glyphs.size(), nullptr);
    d.outlined.clear();
}

void TextLayout::draw(Renderer& renderer, const Transform& toWorld, Color color, float opacity,
                      const std::vector<std::pair<std::size_t, Color>>& colors) const
{
    const float scale = renderer.getScale();
    // The root of the determinant is the mean stretch of both axes, and turning the text doesn't
    // change it.
    const float stretch = std::sqrt(std::abs(toWorld.a * toWorld.d - toWorld.b * toWorld.c));
    const float pixels = std::min(style.size * stretch * scale, largestPixels);
    // The lower bound also keeps a style of size 0 away from the divisions by `style.size` and
    // `d.pixels` further on.
    if (glyphs.empty() || !renderer.isDrawing() || pixels < 0.5f || opacity <= 0)
        return;
    if (!drawn)
        drawn = std::make_shared<Drawn>();
    Drawn& d = *drawn;
    const bool isFirst = d.asked == 0;
    find(d, pixels);

    const Vec2 origin = toWorld.apply({0, 0});
    // Compared with the origin of the last draw: a moving text would jitter if its glyphs snapped
    // to whole pixels one by one.
    const bool still = isFirst || d.origin == origin;
    d.origin = origin;
    // Texts at rest stand on whole pixels, which keeps their edges sharp.
    const bool exact = still && toWorld.b == 0 && toWorld.c == 0 && toWorld.a > 0 &&
                       std::abs(toWorld.a - toWorld.d) < 0.001f && d.pixels == pixels;
    // With a scale of 2, 10.3 becomes 20.6 pixels, rounds to 21 and comes back as 10.5.
    const auto whole = [scale](float at) { return std::round(at * scale) / scale; };
    // Of one pixel of a glyph's picture, in the text's own space
    const float unit = style.size / d.pixels;

    const auto pass = [&](const std::vector<const GlyphPicture*>& pictures, Vec2 shift, Color tint,
                          bool many) {
        const Color all = multiplied(tint, opacity);
        for (std::size_t i = 0; i < pictures.size(); ++i) {
            const GlyphPicture* glyph = pictures[i];
            if (!glyph || !glyph->texture)
                continue;
            Color c = all;
            // Indices count characters as set() keeps them, line ends and blanks included but '\r'
            // left out. If one is named twice, the later entry wins.
            if (many)
                for (const auto& [index, own] : colors)
                    if (index == i)
                        c = multiplied(own, opacity);
            // The shift is added before the transform, so a shadow's offset turns and grows with
            // the text.
            const Vec2 pen = glyphs[i].place + shift;
            const auto left = float(glyph->left), top = float(glyph->top);
            const auto width = float(glyph->width), height = float(glyph->height);
            const float u0 = float(glyph->x) / float(glyph->texture->width);
            const float v0 = float(glyph->y) / float(glyph->texture->height);
            const float u1 = float(glyph->x + glyph->width) / float(glyph->texture->width);
            const float v1 = float(glyph->y + glyph->height) / float(glyph->texture->height);
            Vec2 at[4];
            if (exact) {
                const Vec2 place = toWorld.apply(pen);
                const float x0 = whole(place.x) + left / scale;
                const float y1 = whole(place.y) + top / scale;
                const float x1 = x0 + width / scale, y0 = y1 - height / scale;
                at[0] = {x0, y0};
                at[1] = {x1, y0};
                at[2] = {x1, y1};
                at[3] = {x0, y1};
            } else {
                const float x0 = pen.x + left * unit, y1 = pen.y + top * unit;
                const float x1 = x0 + width * unit, y0 = y1 - height * unit;
                at[0] = toWorld.apply({x0, y0});
                at[1] = toWorld.apply({x1, y0});
                at[2] = toWorld.apply({x1, y1});
                at[3] = toWorld.apply({x0, y1});
            }
            // From the lower left corner anticlockwise. The texture's rows run downwards while y
            // runs upwards, so the lower corners take `v1`.
            const Vertex corners[] = {{at[0].x, at[0].y, u0, v1, c.r, c.g, c.b, c.a},
                                      {at[1].x, at[1].y, u1, v1, c.r, c.g, c.b, c.a},
                                      {at[2].x, at[2].y, u1, v0, c.r, c.g, c.b, c.a},
                                      {at[3].x, at[3].y, u0, v0, c.r, c.g, c.b, c.a}};
            renderer.quad(glyph->texture.get(), corners);
        }
    };
    // The shadow takes the outlined shapes where there are any, to be as wide as what stands above
    // it.
    if (style.shadow)
        pass(d.outlined.empty() ? d.plain : d.outlined, style.shadowOffset, style.shadowColor,
             false);
    if (!d.outlined.empty())
        pass(d.outlined, {}, style.outlineColor, false);
    // Last, because the outlined pictures are filled shapes that would cover the letters. Colours
    // of single characters apply to this pass alone.
    pass(d.plain, {}, color, !colors.empty());
}

} // namespace engine
