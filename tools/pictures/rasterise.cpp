// Draws SVG files into pixels and lays pixels out on sheets, on every core. make.py decides what is
// drawn and where it lies; this program reads its orders, one a line with tabs between the fields:
//
//   draw   SVG  PX_PER_UNIT  OUT.pix              one picture, cut to what shows
//   sheet  OUT.png  WIDTH  HEIGHT  LIST           LIST: a file with "IN.pix X Y" lines
//
// A .pix file is seven 32-bit numbers (x, y, width, height of the cut, full width, full height,
// mark) followed by straight-alpha RGBA rows.

#include <librsvg/rsvg.h>
#include <png.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <iostream>
#include <mutex>
#include <sstream>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

namespace {

// Pixels repeated around a picture on its sheet, so that a scaled sprite never samples a neighbour.
constexpr int edge = 2;

struct Pixels {
    int32_t x = 0, y = 0, width = 0, height = 0, fullWidth = 0, fullHeight = 0, mark = 0x50495831;
    std::vector<uint8_t> rgba;

    uint8_t* at(int px, int py) { return &rgba[(size_t(py) * width + px) * 4]; }
};

// Gives clear pixels the colour of their visible neighbours: straight alpha blends colours before
// it applies alpha, and black ones would leave a dark rim.
void spreadColours(Pixels& p)
{
    for (int pass = 0; pass < 2; ++pass) {
        const std::vector<uint8_t> before = p.rgba;
        auto old = [&](int x, int y) { return &before[(size_t(y) * p.width + x) * 4]; };
        for (int y = 0; y < p.height; ++y)
            for (int x = 0; x < p.width; ++x) {
                const uint8_t* own = old(x, y);
                if (own[3] || own[0] || own[1] || own[2])
                    continue;
                int sum[3] = {}, count = 0;
                for (int ny = std::max(0, y - 1); ny <= std::min(p.height - 1, y + 1); ++ny)
                    for (int nx = std::max(0, x - 1); nx <= std::min(p.width - 1, x + 1); ++nx) {
                        const uint8_t* n = old(nx, ny);
                        if (!n[3] && !n[0] && !n[1] && !n[2])
                            continue;
                        for (int c = 0; c < 3; ++c)
                            sum[c] += n[c];
                        ++count;
                    }
                for (int c = 0; count && c < 3; ++c)
                    p.at(x, y)[c] = uint8_t(sum[c] / count);
            }
    }
}

Pixels draw(const std::string& path, double scale)
{
    GError* error = nullptr;
    RsvgHandle* svg = rsvg_handle_new_from_file(path.c_str(), &error);
    if (!svg)
        throw std::runtime_error(error->message);
    double width = 0, height = 0;
    if (!rsvg_handle_get_intrinsic_size_in_pixels(svg, &width, &height))
        throw std::runtime_error("the picture needs a width and a height");
    const int w = int(std::lround(width * scale)), h = int(std::lround(height * scale));
    if (w < 1 || h < 1 || w > 2048 - 2 * edge || h > 2048 - 2 * edge)
        throw std::runtime_error("picture of " + std::to_string(w) + " x " + std::to_string(h) +
                                 " px does not fit a sheet");

    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, w, h);
    cairo_t* context = cairo_create(surface);
    const RsvgRectangle all{0, 0, double(w), double(h)};
    if (!rsvg_handle_render_document(svg, context, &all, &error))
        throw std::runtime_error(error->message);
    cairo_destroy(context);
    cairo_surface_flush(surface);
    const uint8_t* data = cairo_image_surface_get_data(surface);
    const int stride = cairo_image_surface_get_stride(surface);
    auto pixel = [&](int x, int y) {
        uint32_t v;
        std::memcpy(&v, data + size_t(y) * stride + size_t(x) * 4, 4);
        return v;
    };

    int left = w, top = h, right = -1, bottom = -1;
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x)
            if (pixel(x, y) >> 24) {
                left = std::min(left, x), right = std::max(right, x);
                top = std::min(top, y), bottom = std::max(bottom, y);
            }
    Pixels result;
    if (right < 0)
        left = top = right = bottom = 0;
    // One clear pixel stays around a cut edge, so that repeating the edge repeats nothing visible.
    result.x = std::max(0, left - 1);
    result.y = std::max(0, top - 1);
    result.width = std::min(w - 1, right + 1) - result.x + 1;
    result.height = std::min(h - 1, bottom + 1) - result.y + 1;
    result.fullWidth = w;
    result.fullHeight = h;
    result.rgba.resize(size_t(result.width) * result.height * 4);
    for (int y = 0; y < result.height; ++y)
        for (int x = 0; x < result.width; ++x) {
            const uint32_t v = pixel(result.x + x, result.y + y), a = v >> 24;
            uint8_t* out = result.at(x, y);
            out[3] = uint8_t(a);
            for (int c = 0; a && c < 3; ++c)
                out[c] = uint8_t(std::min(255u, (((v >> (16 - 8 * c)) & 255) * 255 + a / 2) / a));
        }
    cairo_surface_destroy(surface);
    g_object_unref(svg);
    spreadColours(result);
    return result;
}

void save(const Pixels& p, const std::string& path)
{
    const std::string unfinished = path + ".new";
    std::ofstream file(unfinished, std::ios::binary);
    file.write(reinterpret_cast<const char*>(&p.x), 7 * 4);
    file.write(reinterpret_cast<const char*>(p.rgba.data()), std::streamsize(p.rgba.size()));
    file.close();
    if (!file || std::rename(unfinished.c_str(), path.c_str()) != 0)
        throw std::runtime_error("cannot write " + path);
}

Pixels load(const std::string& path)
{
    Pixels p;
    std::ifstream file(path, std::ios::binary);
    file.read(reinterpret_cast<char*>(&p.x), 7 * 4);
    p.rgba.resize(size_t(p.width) * p.height * 4);
    file.read(reinterpret_cast<char*>(p.rgba.data()), std::streamsize(p.rgba.size()));
    if (!file)
        throw std::runtime_error("cannot read " + path);
    return p;
}

void makeSheet(const std::string& path, int width, int height, const std::string& list)
{
    std::vector<uint8_t> sheet(size_t(width) * height * 4);
    std::ifstream lines(list);
    std::string name;
    for (int x, y; lines >> name >> x >> y;) {
        Pixels p = load(name);
        for (int dy = -edge; dy < p.height + edge; ++dy)
            for (int dx = -edge; dx < p.width + edge; ++dx) {
                const int sx = std::clamp(dx, 0, p.width - 1), sy = std::clamp(dy, 0, p.height - 1);
                std::memcpy(&sheet[(size_t(y + dy) * width + x + dx) * 4], p.at(sx, sy), 4);
            }
    }
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(width);
    image.height = png_uint_32(height);
    image.format = PNG_FORMAT_RGBA;
    image.flags = PNG_IMAGE_FLAG_FAST;
    const std::string unfinished = path + ".new";
    if (!png_image_write_to_file(&image, unfinished.c_str(), 0, sheet.data(), 0, nullptr) ||
        std::rename(unfinished.c_str(), path.c_str()) != 0)
        throw std::runtime_error("cannot write " + path + ": " + image.message);
}

void obey(const std::string& order)
{
    std::vector<std::string> words;
    std::istringstream line(order);
    for (std::string word; std::getline(line, word, '\t');)
        words.push_back(word);
    if (words.size() == 4 && words[0] == "draw")
        save(draw(words[1], std::stod(words[2])), words[3]);
    else if (words.size() == 5 && words[0] == "sheet")
        makeSheet(words[1], std::stoi(words[2]), std::stoi(words[3]), words[4]);
    else
        throw std::runtime_error("unknown order");
}

} // namespace

int main()
{
    std::vector<std::string> orders;
    for (std::string line; std::getline(std::cin, line);)
        orders.push_back(line);

    std::atomic<size_t> next = 0;
    std::atomic<bool> failed = false;
    std::mutex output;
    auto work = [&] {
        for (size_t i; (i = next++) < orders.size();)
            try {
                obey(orders[i]);
            } catch (const std::exception& e) {
                std::lock_guard lock(output);
                std::cerr << orders[i] << ": " << e.what() << '\n';
                failed = true;
            }
    };
    std::vector<std::thread> threads(std::max(1u, std::thread::hardware_concurrency()));
    for (auto& thread : threads)
        thread = std::thread(work);
    for (auto& thread : threads)
        thread.join();
    return failed ? 1 : 0;
}
