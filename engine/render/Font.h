#pragma once

#include "engine/render/Renderer.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {

enum class Align { left = 0, centre = 1, right = 2 };
enum class AlignVertical { top = 0, centre = 1, bottom = 2 };

struct TextStyle {
    // A file, or "" for the system's font
    std::string font;
    float size = 20;
    // Wraps in this width and stands in this height; 0 is free.
    Size area{};
    Align align = Align::left;
    AlignVertical vertical = AlignVertical::top;
    float outline = 0;
    Color outlineColor{0, 0, 0, 255};
    bool shadow = false;
    Color shadowColor{0, 0, 0, 128};
    Vec2 shadowOffset{2, -2};
    bool operator==(const TextStyle&) const = default;
};

// A text set in lines: measured at once, without any drawing. Glyphs are drawn sharp at the size of
// the screen and kept in shared textures, so that texts batch.
class TextLayout {
public:
    void set(const std::string& utf8, const TextStyle& style);
    // Of the text itself
    Size getNaturalSize() const { return natural; }
    // The area where it is given, else the text's own size
    Size getSize() const { return size; }
    // Behind the last character, on its base line
    Vec2 getEnd() const { return end; }
    // Every character of the text, blanks and line ends included.
    std::size_t countCharacters() const { return glyphs.size(); }
    std::size_t countLines() const { return lines; }
    // `colors` may name the colour of single characters; the rest take `color`.
    void draw(Renderer& renderer, const Transform& toWorld, Color color, float opacity,
              const std::vector<std::pair<std::size_t, Color>>& colors = {}) const;

private:
    struct Glyph {
        unsigned code;
        // Of the font that has it
        unsigned index;
        int font;
        Vec2 place;
    };
    // Where the glyphs lie in the shared textures, at the size last drawn
    struct Drawn;
    void find(Drawn& drawn, float pixels) const;

    std::vector<Glyph> glyphs;
    TextStyle style;
    Size natural, size;
    Vec2 end;
    std::size_t lines = 0;
    mutable std::shared_ptr<Drawn> drawn;
};

} // namespace engine
