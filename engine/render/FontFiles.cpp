/*
 * Opens font files with FreeType, measures and kerns their characters, and renders glyphs into
 * shared textures. A path gets a number at its first use, which is also its place in the list of
 * fonts; measures are cached per font as shares of the font size. A character the font lacks is
 * looked up in the fallback and then in the last fonts, and the result names the font that had it.
 * Pictures are cached apart from the fonts and can be thrown away all at once, which raises a
 * serial that holders of pointers must compare. Both stores are shared without a lock, so calls
 * must not overlap.
 */
#include "engine/render/FontFiles.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/render/Graphics.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H
#include <hb-ft.h>
#include <hb.h>

#include <deque>
#include <map>
#include <unordered_map>

namespace engine {

namespace {

// Has nearly every character that the others lack, and stands for the system's font.
const char* const fallbackFont = "font/cn.ttf";
// What it lacks: letters of Europe and Korea
const char* const lastFonts[] = {"fonts/English.ttf", "font/kr.ttf"};

// Owns its FreeType and HarfBuzz handles and frees them when destroyed, so it must not be copied.
struct Font {
    FT_Face face = nullptr;
    hb_font_t* shaper = nullptr;
    // A face opened from memory reads from here for as long as it lives, so the bytes must stay
    // unchanged until the face is done.
    std::string bytes;
    // Shares of the font size; these values hold when no file could be opened.
    float ascent = 0.9f, descent = 0.3f;
    // Also keeps the answers that other fonts gave for characters missing here.
    std::unordered_map<unsigned, GlyphMeasure> glyphs;
    std::unordered_map<std::uint64_t, float> pairs;

    ~Font()
    {
        if (shaper)
            hb_font_destroy(shaper);
        if (face)
            FT_Done_Face(face);
    }
};

struct Fonts {
    FT_Library library = nullptr;
    FT_Stroker stroker = nullptr;
    std::map<std::string, int> numbers;
    // A deque leaves its elements in place as it grows. Functions here hold a reference to one
    // font while a lookup opens another.
    std::deque<Font> list;

    Fonts()
    {
        if (FT_Init_FreeType(&library) == 0)
            FT_Stroker_New(library, &stroker);
    }
    ~Fonts()
    {
        // The faces must go before the library they belong to; left to the members' own
        // destruction, they would come after it.
        list.clear();
        FT_Stroker_Done(stroker);
        FT_Done_FreeType(library);
    }
};

Fonts& fonts()
{
    static Fonts all;
    return all;
}

std::string pathOf(const std::string& file)
{
    // The plain name goes first, so it wins where both exist.
    for (const std::string& name : {file, "ResourcesV300/" + file})
        if (const std::string path = files().fullPath(name); !path.empty())
            return path;
    return "";
}

int open(const std::string& path)
{
    Fonts& all = fonts();
    // The number is the place the new font takes in the list just below. Each new path therefore
    // has to add exactly one entry, even if opening fails; a failure is remembered as well and not
    // tried again.
    const auto [entry, isNew] = all.numbers.try_emplace(path, int(all.list.size()));
    if (!isNew)
        return entry->second;
    Font& font = all.list.emplace_back();
    // Without a file it still measures, so that layouts hold.
    if (path.empty())
        return entry->second;
    if (FT_New_Face(all.library, path.c_str(), 0, &font.face) != 0) {
        font.face = nullptr;
        // What FreeType can't open by its path may still be readable through the engine's own
        // files.
        font.bytes = files().readBytes(path).value_or("");
        if (FT_New_Memory_Face(all.library, reinterpret_cast<const FT_Byte*>(font.bytes.data()),
                               FT_Long(font.bytes.size()), 0, &font.face) != 0) {
            font.face = nullptr;
            log("%s is no font", path.c_str());
            return entry->second;
        }
    }
    const auto em = float(font.face->units_per_EM);
    font.ascent = float(font.face->ascender) / em;
    font.descent = -float(font.face->descender) / em;
    // Capitals stand in the middle of a line, whatever room the font leaves above and below them.
    if (FT_Load_Char(font.face, 'H', FT_LOAD_NO_SCALE) == 0) {
        const float line = font.ascent + font.descent;
        const float capitals = float(font.face->glyph->metrics.horiBearingY) / em;
        // With a line of 1.0 and capitals of 0.7 this gives 0.85 above the base line and 0.15
        // below, which leaves 0.15 free on either side of the capitals. The height of the line
        // stays the same.
        font.ascent = (line + capitals) / 2;
        font.descent = line - font.ascent;
    }
    hb_face_t* shapes = hb_ft_face_create_referenced(font.face);
    font.shaper = hb_font_create(shapes);
    // The shaper holds its own reference to this, and through it one to the FreeType face.
    hb_face_destroy(shapes);
    return entry->second;
}

int fallback()
{
    return open(pathOf(fallbackFont));
}

constexpr int pageSide = 1024;
constexpr std::size_t mostPages = 8;

// Shared textures, filled in rows from the top.
struct Atlas {
    struct Page {
        Ptr<Texture> texture;
        // Where the next glyph goes. One pixel stays free around each, so that smooth sampling
        // doesn't pick up a neighbour.
        int x = 1, y = 1, rowHeight = 0;
    };
    std::vector<Page> pages;
    std::unordered_map<std::uint64_t, GlyphPicture> glyphs;
    unsigned serial = 1;

    // Ends every pointer that glyphPicture() gave out; the new serial is how their holders learn
    // of it.
    void forget()
    {
        pages.clear();
        glyphs.clear();
        ++serial;
    }

    // Expects a picture that fits on an empty page with its margins, which rasterise() checks
    // beforehand.
    void place(GlyphPicture& picture, const unsigned char* alpha)
    {
        const auto fits = [&](Page& page) {
            // At x = 1000 a glyph 30 wide would reach past 1024, so a new row begins below the
            // tallest glyph of this one.
            if (page.x + picture.width + 1 > pageSide) {
                page.x = 1;
                page.y += page.rowHeight + 1;
                page.rowHeight = 0;
            }
            return page.y + picture.height + 1 <= pageSide;
        };
        // Only the last page is tried; room left on earlier ones stays unused until all are
        // forgotten.
        if (pages.empty() || !fits(pages.back())) {
            const std::vector<unsigned char> empty(pageSide * pageSide);
            pages.emplace_back().texture = Texture::fromAlpha(pageSide, pageSide, empty.data());
        }
        Page& page = pages.back();
        picture.texture = page.texture;
        picture.x = page.x;
        picture.y = page.y;
        page.x += picture.width + 1;
        page.rowHeight = std::max(page.rowHeight, picture.height);
        page.texture->updateAlpha(picture.x, picture.y, picture.width, picture.height, alpha);
    }
};

Atlas& atlas()
{
    static Atlas all;
    return all;
}

// On failure the picture simply keeps no texture. It stays in the cache like that, and draw()
// passes over it.
void rasterise(GlyphPicture& picture, Font& font, unsigned index, float pixels, float outline)
{
    // Sizes are in 64ths of a point, and at 72 dots per inch a point is a pixel: 20 pixels are
    // 1280.
    FT_Set_Char_Size(font.face, 0, FT_F26Dot6(pixels * 64), 72, 72);
    // Bitmaps inside the font are refused, because the stroker needs outlines.
    if (FT_Load_Glyph(font.face, index, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) != 0)
        return;
    FT_Glyph glyph;
    if (FT_Get_Glyph(font.face->glyph, &glyph) != 0)
        return;
    if (outline > 0) {
        FT_Stroker_Set(fonts().stroker, FT_Fixed(outline * 64), FT_STROKER_LINECAP_ROUND,
                       FT_STROKER_LINEJOIN_ROUND, 0);
        // Takes the outer border only, which gives the whole letter grown by `outline` and not a
        // ring. The last argument frees the glyph that is replaced.
        FT_Glyph_StrokeBorder(&glyph, fonts().stroker, false, true);
    }
    if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
        const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
        const FT_Bitmap& bitmap = drawn->bitmap;
        picture.width = int(bitmap.width);
        picture.height = int(bitmap.rows);
        picture.left = drawn->left;
        picture.top = drawn->top;
        // Blanks have no width, and pictures too large for a page get no texture either.
        if (picture.width > 0 && picture.width < pageSide - 2 && picture.height < pageSide - 2) {
            std::vector<unsigned char> alpha(std::size_t(picture.width) * picture.height);
            // Row by row, since FreeType's rows may be longer in memory than the picture is wide.
            for (int y = 0; y < picture.height; ++y)
                std::copy_n(bitmap.buffer + std::ptrdiff_t(y) * bitmap.pitch, picture.width,
                            &alpha[std::size_t(y) * picture.width]);
            atlas().place(picture, alpha.data());
        }
    }
    FT_Done_Glyph(glyph);
}

} // namespace

int fontNamed(const std::string& file)
{
    if (file.empty())
        return fallback();
    const std::string path = pathOf(file);
    if (!path.empty())
        return open(path);
    logMissing("font", file);
    return fallback();
}

// The number is not checked: it must come from fontNamed() or from a measure.
FontHeights fontHeights(int font)
{
    const Font& f = fonts().list[std::size_t(font)];
    return {f.ascent, f.descent};
}

GlyphMeasure measureGlyph(int font, unsigned code)
{
    Font& f = fonts().list[std::size_t(font)];
    const auto [entry, isNew] = f.glyphs.try_emplace(code);
    // The reference outlasts the nested lookups below, as this kind of map doesn't move its
    // entries when it grows.
    GlyphMeasure& glyph = entry->second;
    if (!isNew)
        return glyph;
    // Without a face each character is half the font size wide and has index 0.
    glyph = {font, 0, 0.5f};
    if (!f.face)
        return glyph;
    glyph.index = FT_Get_Char_Index(f.face, code);
    if (glyph.index == 0) {
        const int other = fallback();
        // The fallback searches the last fonts itself when it gets here, so other fonts need to
        // ask only it. For the fallback `other` equals `font`, which ends the recursion.
        if (other != font && fonts().list[std::size_t(other)].face)
            return glyph = measureGlyph(other, code);
        for (const char* name : lastFonts) {
            const int last = open(pathOf(name));
            const FT_Face face = fonts().list[std::size_t(last)].face;
            if (last != font && face && FT_Get_Char_Index(face, code) != 0)
                return glyph = measureGlyph(last, code);
        }
    }
    if (FT_Load_Glyph(f.face, glyph.index, FT_LOAD_NO_SCALE) == 0)
        glyph.advance = float(f.face->glyph->metrics.horiAdvance) / float(f.face->units_per_EM);
    return glyph;
}

float kerning(int font, unsigned left, unsigned right)
{
    Font& f = fonts().list[std::size_t(font)];
    // Square scripts have none.
    if (!f.shaper || left > 0x2000 || right > 0x2000 || left == ' ' || right == ' ')
        return 0;
    // Starts as 0, which remains the answer if shaping doesn't give two glyphs.
    const auto [entry, isNew] = f.pairs.try_emplace(std::uint64_t(left) << 32 | right, 0.0f);
    if (!isNew)
        return entry->second;
    // Most fonts keep their pairs in tables that only the shaper reads.
    hb_buffer_t* buffer = hb_buffer_create();
    const std::uint32_t pair[] = {left, right};
    hb_buffer_add_utf32(buffer, pair, 2, 0, 2);
    hb_buffer_guess_segment_properties(buffer);
    // Ligatures and contextual forms are off: they could merge the pair into one glyph or swap its
    // shapes.
    const hb_feature_t plain[] = {{HB_TAG('l', 'i', 'g', 'a'), 0, 0, ~0u},
                                  {HB_TAG('c', 'a', 'l', 't'), 0, 0, ~0u},
                                  {HB_TAG('c', 'l', 'i', 'g'), 0, 0, ~0u}};
    hb_shape(f.shaper, buffer, plain, 3);
    unsigned count = 0;
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    if (count == 2)
        entry->second = float(places[0].x_advance) / float(f.face->units_per_EM) -
                        measureGlyph(font, left).advance;
    hb_buffer_destroy(buffer);
    return entry->second;
}

const GlyphPicture* glyphPicture(int font, unsigned index, float pixels, float outline)
{
    Font& f = fonts().list[std::size_t(font)];
    if (!f.face || !graphicsContext())
        return nullptr;
    // Quarters of a pixel are as exact as anyone sees.
    const auto quarters = [](float length) { return std::uint64_t(length * 4 + 0.5f); };
    // Font, index, size and outline each have their own bits. Sizes of 20 and 20.1 both come to 80
    // quarters and share the picture that was drawn first.
    const std::uint64_t key = std::uint64_t(font) << 48 | std::uint64_t(index) << 28 |
                              (quarters(pixels) & 0xffff) << 12 | (quarters(outline) & 0xfff);
    Atlas& all = atlas();
    if (const auto found = all.glyphs.find(key); found != all.glyphs.end())
        return &found->second;
    // Must happen before the new entry is made, or it would be wiped out with the rest. The limit
    // may be passed by one page; the next new glyph then clears them all.
    if (all.pages.size() > mostPages)
        all.forget();
    GlyphPicture& picture = all.glyphs[key];
    rasterise(picture, f, index, pixels, outline);
    return &picture;
}

unsigned glyphSerial()
{
    return atlas().serial;
}

void forgetFonts()
{
    // Only the pictures go. Numbers, faces and measures stay, so layouts already set keep their
    // places.
    atlas().forget();
}

} // namespace engine
