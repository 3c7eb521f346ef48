/*
 * Runs the Python picture packer as a process of its own on small art folders, then checks its
 * exit status, the index it writes and single pixels of the packed sheet. A test first writes its
 * input below art, then calls make, and only then reads from out. Folder and cache are new for
 * each test.
 */
#include "engine/files/Files.h"
#include "tests/engine/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <png.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <vector>

namespace fs = std::filesystem;

namespace {

void write(const fs::path& path, const std::string& text)
{
    fs::create_directories(path.parent_path());
    // The unnamed stream closes at the end of the statement, so the file is complete before make
    // runs.
    std::ofstream(path) << text;
}

struct Sheet {
    std::vector<unsigned char> rgba;
    unsigned width = 0;

    // Decodes a PNG to four bytes a pixel. When its header can't be read, width stays 0 and rgba
    // empty, so width has to be checked before at is called.
    explicit Sheet(const fs::path& path)
    {
        png_image image{};
        image.version = PNG_IMAGE_VERSION;
        if (!png_image_begin_read_from_file(&image, path.c_str()))
            return;
        image.format = PNG_FORMAT_RGBA;
        width = image.width;
        rgba.resize(PNG_IMAGE_SIZE(image));
        png_image_finish_read(&image, nullptr, rgba.data(), 0, nullptr);
    }
    // Packs a pixel as red, green, blue, alpha from the top byte down: opaque red is 0xff0000ff.
    unsigned at(int x, int y) const
    {
        const unsigned char* p = &rgba[(size_t(y) * width + x) * 4];
        return unsigned(p[0]) << 24 | p[1] << 16 | p[2] << 8 | p[3];
    }
};

struct PicturesTest : testing::Test {
    TemporaryFolder temporary;
    // Initialised from temporary, so it has to be declared after it.
    fs::path folder = temporary.path;

    int make()
    {
        const std::string command =
            "python3 '" SOURCE_DIR "/tools/pictures/make.py' --rasterise " RASTERISE " --cache '" +
            (folder / "cache").string() + "' --out '" + (folder / "out").string() + "' '" +
            (folder / "art").string() + "' 2>/dev/null";
        return std::system(command.c_str());
    }
};

// A picture that fills its frame keeps its colour at a scaled edge, and one with room around it
// keeps its room, though both lie on one sheet.
TEST_F(PicturesTest, placesPicturesSoThatNeighboursNeverShow)
{
    write(folder / "art/sheets.txt", "Big*  1  big\n*  2  all  Menu/Some.plist\n");
    write(folder / "art/A/Full.svg",
          "<svg xmlns='http://www.w3.org/2000/svg' data-slices=\"1 2 3 4\" width='10' height='8'>"
          "<path d='M0 0H10V8H0Z' fill='#f00'/></svg>");
    write(folder / "art/dot.py",
          "def pictures():\n    yield 'Dot.png', \"<svg xmlns='http://www.w3.org/2000/svg' "
          "width='20' height='20'><path d='M10 5h4v4h-4z' fill='#00f'/></svg>\"\n");
    ASSERT_EQ(make(), 0);

    const std::string index = engine::files().readText(folder / "out/pictures.plist");
    EXPECT_EQ(index, engine::files().readText(folder / "out/Menu/Some.plist"));
    // The slices 1 2 3 4 come out doubled by the sheet's scale of 2, with the middle two
    // exchanged.
    EXPECT_NE(index.find("<key>A/Full.png</key><string>2 6 4 8</string>"), std::string::npos);
    std::string file;
    int x, y, w, h, left, top, fullWidth, fullHeight;
    // Reads the sheet's file and eight numbers into the variables above, so each call replaces
    // what the last one found.
    auto find = [&](const std::string& name) {
        const std::string key = "<key>" + name + "</key><string>";
        std::istringstream frame(index.substr(index.find(key) + key.size()));
        frame >> file >> x >> y >> w >> h >> left >> top >> fullWidth >> fullHeight;
    };
    find("A/Full.png");
    const Sheet sheet(folder / "out" / file);
    ASSERT_GT(sheet.width, 0u);
    EXPECT_EQ(std::vector({w, h, left, top, fullWidth, fullHeight}),
              std::vector({20, 16, 0, 0, 20, 16}));
    // The first two points lie two pixels outside opposite corners. The red must go on there,
    // since smoothing a scaled edge reads beyond it.
    for (const auto& [px, py] : {std::pair(x - 2, y - 2), {x + w + 1, y + h + 1}, {x, y}})
        EXPECT_EQ(sheet.at(px, py), 0xff0000ffu);
    find("Dot.png");
    // The 4 by 4 square at 10, 5 becomes 8 by 8 at 20, 10. One clear pixel on each side makes that
    // 10 by 10 at 19, 9, within a full size of 40 by 40.
    EXPECT_EQ(std::vector({w, h, left, top, fullWidth, fullHeight}),
              std::vector({10, 10, 19, 9, 40, 40}));
    EXPECT_EQ(sheet.at(x + 1, y + 1), 0x0000ffffu);
    // Clear, but blue: a blended edge must not turn dark.
    EXPECT_EQ(sheet.at(x, y), 0x0000ff00u);
    EXPECT_EQ(sheet.at(x - 2, y - 2), 0x0000ff00u);
}

TEST_F(PicturesTest, failsOnABrokenPicture)
{
    write(folder / "art/sheets.txt", "*  2  all\n");
    write(folder / "art/Broken.svg", "<svg width='3' height='3'><path");
    EXPECT_NE(make(), 0);
}

} // namespace
