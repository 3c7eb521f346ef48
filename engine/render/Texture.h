#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// An image on the graphics side. Pixels are kept with the colour multiplied by the alpha.
class Texture final : public Ref {
public:
    // From the bytes of a PNG or JPEG file; null when they are none.
    static Texture* fromImage(const std::vector<unsigned char>& bytes);
    // Straight RGBA, RGBA already multiplied by the alpha, or one byte of alpha a pixel.
    static Texture* fromPixels(int width, int height, const unsigned char* rgba);
    static Texture* fromMultiplied(int width, int height, const unsigned char* rgba);
    static Texture* fromAlpha(int width, int height, const unsigned char* alpha);

    int width = 0, height = 0;
    // 0 where nothing is drawn
    unsigned handle = 0;
    // Replaces a part of a texture made by fromAlpha().
    void updateAlpha(int x, int y, int width, int height, const unsigned char* alpha);

    ~Texture() override;

private:
    // The graphics context that the handle belongs to
    unsigned context = 0;
    friend class Renderer;
};

// A picture: a part of a texture, with the empty margin that the sheet left out. Sprites, buttons
// and figures show these; a single file is a frame over its whole texture.
struct SpriteFrame : Ref {
    Ptr<Texture> texture;
    // In the texture's pixels, from the top left
    Rect pixels;
    // Design units: the whole picture, and in it the lower left corner and the size of the stored
    // part.
    Size size;
    Vec2 offset;
    Size stored;
    // What does not stretch when a widget is larger than the picture: left, right, top, bottom,
    // in design units.
    float slices[4] = {0, 0, 0, 0};
    std::string name;

    // The whole texture, one pixel a design unit.
    static SpriteFrame* whole(Texture* texture);
};

// All pictures by name. Looks through the sheets that were added, then the index of loose pictures
// ("pictures.plist"), then for a file. A missing one is logged once and gives null.
class Pictures {
public:
    static Pictures& get();

    // The frames of a property list; repeats are harmless.
    void addSheet(const std::string& plist);
    // A frame of the added sheets only; null when absent, without a log line.
    SpriteFrame* frame(const std::string& name);
    // A frame, or a picture by its path.
    SpriteFrame* find(const std::string& nameOrPath);
    // The same, with the file read and decoded on another thread; the handler runs on the main one.
    void findInBackground(const std::string& path, std::function<void(SpriteFrame*)> done);

    // Pictures still shown stay; the others load again on demand.
    void removeUnused();
    // Once a frame. What isn't shown stays for the next time only while there is room for it.
    void removeSurplus();
    void removeAll();
    // For a shutdown: ends the loading, and forgets the lists as well.
    void forget();

    struct Machinery;

private:
    Pictures();
    ~Pictures();
    std::unique_ptr<Machinery> m;
};

} // namespace engine
