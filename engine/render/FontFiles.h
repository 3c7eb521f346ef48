#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include "engine/render/Texture.h"

#include <string>

namespace engine {

// A font is a number, valid for the whole run. Lengths are shares of the font size.
int fontNamed(const std::string& file);

struct FontHeights {
    float ascent, descent;
};
FontHeights fontHeights(int font);

struct GlyphMeasure {
    // The font itself, or the one that steps in for a missing character
    int font;
    unsigned index;
    float advance;
};
GlyphMeasure measureGlyph(int font, unsigned code);
float kerning(int font, unsigned left, unsigned right);

// A text from outside, without the characters that no font here has
std::string leaveOutMissing(const std::string& utf8);

// A glyph's picture on one of the shared textures, in pixels.
struct GlyphPicture {
    Ptr<Texture> texture;
    int x = 0, y = 0, width = 0, height = 0;
    // From the pen to the picture's left, and from the base line up to its top
    int left = 0, top = 0;
};
// Valid until glyphSerial() changes: full textures are begun anew.
const GlyphPicture* glyphPicture(int font, unsigned index, float pixels, float outline);
unsigned glyphSerial();

} // namespace engine
