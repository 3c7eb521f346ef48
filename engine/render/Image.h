#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Pixels in memory: straight RGBA, from the top row down.
struct Image {
    int width = 0, height = 0;
    std::vector<unsigned char> rgba;
    explicit operator bool() const { return width > 0; }
};

// The bytes of a PNG or JPEG file; an empty image when they are none, or larger than any graphics
// driver takes. Any thread.
Image decodeImage(std::string_view bytes);
// Width and height only, without pixels.
Image measureImage(std::string_view bytes);
bool writePng(const std::string& path, const Image& image);

void multiplyByAlpha(Image& image);
void divideByAlpha(Image& image);

} // namespace engine
