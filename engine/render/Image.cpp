/*
 * Reads PNG and JPEG from memory into straight RGBA, writes PNG, and converts pixels to and from
 * colours multiplied by alpha. The signature picks the reader, and both check the sides before
 * they take memory for pixels. Failure comes back as an empty image, which callers must test for.
 * Nothing is shared between calls.
 */
#include "engine/render/Image.h"

#include "engine/files/Files.h"

#include <png.h>
#include <turbojpeg.h>

#include <algorithm>
#include <cstring>

namespace engine {

namespace {

// Bounds the memory as well: 8192 by 8192 pixels at four bytes are 256 MiB.
constexpr int largestSide = 8192;

bool acceptable(int width, int height)
{
    return width > 0 && height > 0 && width <= largestSide && height <= largestSide;
}

bool isPng(std::string_view bytes)
{
    // The length comes first because the comparison reads eight bytes.
    return bytes.size() > 8 && png_sig_cmp((png_const_bytep)bytes.data(), 0, 8) == 0;
}

Image readPng(std::string_view bytes, bool pixels)
{
    Image image;
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size()))
        return image;
    if (!acceptable(int(png.width), int(png.height))) {
        png_image_free(&png);
        return image;
    }
    if (pixels) {
        png.format = PNG_FORMAT_RGBA;
        // The size follows from the format, which therefore has to be set before.
        image.rgba.resize(PNG_IMAGE_SIZE(png));
        // Releases the reader's state itself, whether it succeeds or not; the other ways out have
        // to call png_image_free().
        if (!png_image_finish_read(&png, nullptr, image.rgba.data(), 0, nullptr))
            return {};
    }
    image.width = int(png.width);
    image.height = int(png.height);
    png_image_free(&png);
    return image;
}

Image readJpeg(std::string_view bytes, bool pixels)
{
    Image image;
    tjhandle reader = tjInitDecompress();
    const auto* data = reinterpret_cast<const unsigned char*>(bytes.data());
    int width = 0, height = 0, sampling = 0, space = 0;
    if (reader &&
        tjDecompressHeader3(reader, data, bytes.size(), &width, &height, &sampling, &space) == 0 &&
        acceptable(width, height)) {
        image.width = width;
        image.height = height;
        if (pixels) {
            image.rgba.resize(std::size_t(width) * height * 4);
            // A file cut short still shows its upper part.
            if (tjDecompress2(reader, data, bytes.size(), image.rgba.data(), width, 0, height,
                              TJPF_RGBA, 0) != 0 &&
                tjGetErrorCode(reader) == TJERR_FATAL)
                image = {};
        }
    }
    if (reader)
        tjDestroy(reader);
    return image;
}

Image read(std::string_view bytes, bool pixels)
{
    // Whatever isn't PNG goes to the JPEG reader, which rejects foreign bytes at their header.
    return isPng(bytes) ? readPng(bytes, pixels) : readJpeg(bytes, pixels);
}

} // namespace

Image decodeImage(std::string_view bytes)
{
    return read(bytes, true);
}

Image measureImage(std::string_view bytes)
{
    return read(bytes, false);
}

bool writePng(const std::string& path, const Image& image)
{
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = png_uint_32(image.width);
    png.height = png_uint_32(image.height);
    png.format = PNG_FORMAT_RGBA;
    png.flags = PNG_IMAGE_FLAG_FAST;
    // An upper bound for the buffer; writing replaces it with the true length, to which the bytes
    // are cut below.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
    std::string bytes(size, '\0');
    if (!image ||
        !png_image_write_to_memory(&png, bytes.data(), &size, 0, image.rgba.data(), 0, nullptr))
        return false;
    return files().write(path, std::string_view(bytes).substr(0, size));
}

// Nothing marks an image as multiplied, so a second call would darken it again.
void multiplyByAlpha(Image& image)
{
    for (std::size_t i = 0; i < image.rgba.size(); i += 4) {
        unsigned char* p = &image.rgba[i];
        const unsigned alpha = p[3];
        if (alpha == 255)
            continue;
        for (int c = 0; c < 3; ++c)
            p[c] = (unsigned char)((p[c] * alpha + 127) / 255);
    }
}

void divideByAlpha(Image& image)
{
    for (std::size_t i = 0; i < image.rgba.size(); i += 4) {
        unsigned char* p = &image.rgba[i];
        const unsigned alpha = p[3];
        // At alpha 0 there is nothing to divide by, and multiplying has already turned the colour
        // to black.
        if (alpha == 0 || alpha == 255)
            continue;
        for (int c = 0; c < 3; ++c)
            p[c] = (unsigned char)std::min(255u, (p[c] * 255 + alpha / 2) / alpha);
    }
}

} // namespace engine
