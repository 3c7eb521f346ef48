/*
 * Turns images into OpenGL ES textures, with a map on the side that remembers which large pictures
 * are solid. fromImage() decodes and feeds fromPixels(), which multiplies by alpha and feeds
 * fromMultiplied(); fromAlpha() takes a way of its own for pixels that are only alpha. Without a
 * graphics context the objects are still made and keep their sizes, but their handle stays 0.
 * isOpaque() answers from the map alone, without reading pixels again.
 */
#include "engine/render/Texture.h"

#include "engine/render/Graphics.h"
#include "engine/render/Image.h"

#include <GLES2/gl2.h>

#include <cmath>
#include <unordered_map>
#include <vector>

namespace engine {

namespace {

// Of each row, the longest stretch of pixels without any light from behind. Only pictures that can
// fill a screen are worth it.
struct Opaque {
    // Indexed by y; each pair is a half-open range of x, and {0, 0} stands for a row without a
    // solid pixel.
    std::vector<std::pair<int, int>> rows;
};
constexpr int screenSide = 512;
std::unordered_map<const Texture*, Opaque>& opaqueParts()
{
    // Left on the heap for good, so that a texture destroyed while the program exits can still
    // erase its entry.
    static auto* all = new std::unordered_map<const Texture*, Opaque>();
    return *all;
}

void findOpaque(const Texture* texture, const unsigned char* rgba)
{
    // Needs width, height and handle to be set already, so it runs after the upload.
    if (!texture->handle || texture->width < screenSide || texture->height < screenSide)
        return;
    Opaque found;
    bool any = false;
    for (int y = 0; y < texture->height; ++y) {
        const unsigned char* row = rgba + std::size_t(y) * texture->width * 4;
        std::pair<int, int> longest{0, 0};
        for (int x = 0; x < texture->width;) {
            const int start = x;
            while (x < texture->width && row[x * 4 + 3] == 255)
                ++x;
            // Strictly longer, so the first of equal stretches stays. Alphas 255, 255, 0, 255,
            // 255, 255 give {0, 2}, then {3, 6}, and the row keeps {3, 6}.
            if (x - start > longest.second - longest.first)
                longest = {start, x};
            // Steps over the pixel that ended the stretch; without this the loop would stand still
            // on it.
            ++x;
        }
        // One row with a long enough stretch makes the whole table worth keeping. A texture of 600
        // by 600 whose longest stretch is 500 gets no entry.
        any = any || longest.second - longest.first >= screenSide;
        found.rows.push_back(longest);
    }
    if (any)
        opaqueParts()[texture] = std::move(found);
}

unsigned upload(int width, int height, unsigned format, const void* pixels)
{
    if (!graphicsContext())
        return 0;
    ++textureChanges;
    unsigned handle = 0;
    glGenTextures(1, &handle);
    glBindTexture(GL_TEXTURE_2D, handle);
    // The default filter for shrinking expects mipmaps, and none are made here; the texture would
    // count as incomplete.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    // OpenGL ES 2 demands clamping for textures whose sides are not powers of two.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    // Rows are packed without padding. Three pixels of two bytes take 6 bytes, where the default
    // alignment of 4 would read 8.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexImage2D(GL_TEXTURE_2D, 0, int(format), width, height, 0, format, GL_UNSIGNED_BYTE, pixels);
    return handle;
}

// Alpha is stored twice, so that it reads as white times alpha: texts and pictures then share one
// shader.
std::vector<unsigned char> twice(const unsigned char* alpha, std::size_t count)
{
    std::vector<unsigned char> pairs(count * 2);
    for (std::size_t i = 0; i < count; ++i)
        pairs[i * 2] = pairs[i * 2 + 1] = alpha[i];
    return pairs;
}

} // namespace

unsigned textureChanges = 0;

bool isOpaque(const Texture& texture, const Rect& pixels)
{
    const auto found = opaqueParts().find(&texture);
    if (found == opaqueParts().end())
        return false;
    const auto& rows = found->second.rows;
    // Rows that are only touched count too: y from 10.2 to 20.1 checks rows 10 to 20. Rows outside
    // the texture are left out.
    const int top = std::max(0, int(std::floor(pixels.y))),
              bottom = std::min(int(rows.size()), int(std::ceil(pixels.maxY())));
    // Half a pixel of tolerance at both sides: for an x of 9.6 a row that begins at 10 passes, one
    // that begins at 11 does not.
    for (int y = top; y < bottom; ++y)
        if (float(rows[std::size_t(y)].first) > pixels.x + 0.5f ||
            float(rows[std::size_t(y)].second) < pixels.maxX() - 0.5f)
            return false;
    return true;
}

Texture* Texture::fromImage(const std::vector<unsigned char>& bytes)
{
    const std::string_view view(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    const Image image = decodeImage(view);
    return image ? fromPixels(image.width, image.height, image.rgba.data()) : nullptr;
}

Texture* Texture::fromPixels(int width, int height, const unsigned char* rgba)
{
    // A copy, because the multiplication changes the pixels in place and the caller's are const.
    Image image{width, height, {rgba, rgba + std::size_t(width) * height * 4}};
    multiplyByAlpha(image);
    return fromMultiplied(width, height, image.rgba.data());
}

Texture* Texture::fromMultiplied(int width, int height, const unsigned char* rgba)
{
    auto* texture = new Texture;
    texture->autorelease();
    texture->width = width;
    texture->height = height;
    texture->context = graphicsContext();
    texture->handle = upload(width, height, GL_RGBA, rgba);
    findOpaque(texture, rgba);
    return texture;
}

Texture* Texture::fromAlpha(int width, int height, const unsigned char* alpha)
{
    auto* texture = new Texture;
    texture->autorelease();
    texture->width = width;
    texture->height = height;
    texture->context = graphicsContext();
    // The check spares the doubling when there is nowhere to upload to. The doubled bytes are a
    // temporary that lives until upload() has returned.
    if (texture->context)
        texture->handle = upload(width, height, GL_LUMINANCE_ALPHA,
                                 twice(alpha, std::size_t(width) * height).data());
    return texture;
}

void Texture::updateAlpha(int x, int y, int width, int height, const unsigned char* alpha)
{
    if (!handle)
        return;
    ++textureChanges;
    glBindTexture(GL_TEXTURE_2D, handle);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_LUMINANCE_ALPHA, GL_UNSIGNED_BYTE,
                    twice(alpha, std::size_t(width) * height).data());
}

Texture::~Texture()
{
    // Another texture may later get the same address and must not inherit these rows.
    opaqueParts().erase(this);
    // A handle means something only in its own context; in a later one the same number may name
    // another texture.
    if (handle && context == graphicsContext())
        glDeleteTextures(1, &handle);
}

SpriteFrame* SpriteFrame::whole(Texture* texture)
{
    auto* frame = new SpriteFrame;
    frame->autorelease();
    frame->texture = texture;
    // Nothing was cut off, so the stored part is as large as the picture. The texture must not be
    // null.
    frame->size = frame->stored = {float(texture->width), float(texture->height)};
    frame->pixels = {0, 0, frame->size.width, frame->size.height};
    return frame;
}

} // namespace engine
