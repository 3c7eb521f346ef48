/*
 * Checks how texts break into lines, how large they get and how they come out on the screen.
 * Measuring needs no view: set() fills a layout from a font in the package and the tests ask it
 * for lines, characters and sizes. Only the last test draws, through a small node that owns a
 * layout, and it sets up and shuts down the Director itself.
 */
#include "engine/files/Files.h"
#include "engine/render/Font.h"
#include "engine/render/View.h"
#include "engine/scene/Director.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

const char* const chinese = "font/cn.ttf";

class Layout : public testing::Test {
protected:
    void SetUp() override { files().setPackageRoot(PACKAGE_DIR); }

    // The font's square characters are as wide as its size: widths are counted in characters.
    TextLayout set(const std::string& text, float characters, Align align = Align::left)
    {
        TextLayout layout;
        // 0 characters give an area of width 0, which sets no limit: the text then breaks only at
        // its own line ends.
        layout.set(text,
                   {.font = chinese, .size = 10, .area = {characters * 10, 0}, .align = align});
        return layout;
    }
};

TEST_F(Layout, breaksLines)
{
    struct Case {
        const char* name;
        const char* text;
        float characters;
        std::size_t lines;
        // Of the longest line
        float widest;
    };
    // With room for 3, "羽毛球。" would start its second line with the stop. So 球 goes down along with
    // it, and both lines are 2 wide.
    const Case cases[] = {
        {"between characters", "羽毛球比赛", 3, 2, 3},
        {"a stop takes its character along", "羽毛球。", 3, 2, 2},
        {"an opening quote goes to the next line", "羽毛“球”", 3, 2, 3},
        {"line ends in the text", "羽\n毛\n\n球", 0, 4, 1},
        {"blanks at the end are free", "羽毛球   比赛", 3, 2, 3},
        {"a long word breaks anywhere", "WWWWWWWWWW", 3, 4, 3},
        {"nothing", "", 3, 0, 0},
    };
    for (const Case& c : cases) {
        const TextLayout layout = set(c.text, c.characters);
        EXPECT_EQ(layout.countLines(), c.lines) << c.name;
        EXPECT_LE(layout.getNaturalSize().width, c.widest * 10 + 0.1f) << c.name;
    }
}

TEST_F(Layout, measuresWithoutAScreen)
{
    const TextLayout one = set("羽毛球", 0), two = set("羽毛球\n羽", 0);
    EXPECT_NEAR(one.getSize().width, 30, 0.1f);
    EXPECT_NEAR(two.getSize().height, 2 * one.getSize().height, 0.01f);
    EXPECT_EQ(two.countCharacters(), 5u);
    // Broken UTF-8 counts, and harms nothing.
    EXPECT_EQ(set("\xe7\xbe", 0).countCharacters(), 2u);
}

TEST_F(Layout, findsMissingCharactersInTheFallback)
{
    TextLayout layout;
    layout.set("羽毛", {.font = "font/BUILT TITLING SB.TTF", .size = 10});
    // Two characters of 10 each, so both were found although the named font lacks them.
    EXPECT_NEAR(layout.getSize().width, 20, 0.1f);
}

struct Label : Node {
    TextLayout layout;
    void draw(Renderer& renderer, const Transform& toWorld, float opacity) override
    {
        // The list colours the text from character 1 on, so the second one is red and the first
        // stays white.
        layout.draw(renderer, toWorld, {255, 255, 255, 255}, opacity, {{1, {255, 0, 0, 255}}});
    }
};

// A full block would blur at its edges if texts stood between pixels.
TEST_F(Layout, drawsSharpAndInColour)
{
    Director& director = Director::get();
    director.setView(View::createOffscreen({200, 100}));
    director.setDesignSize({100, 50});
    Scene* scene = Scene::create();
    Label* label = make<Label>();
    label->layout.set("一一", {.font = chinese, .size = 20});
    // Two pixels to a unit put this at 20.6, between pixels. Each character is 40 pixels wide, so
    // columns 40 and 80 run near the middles of the first and the second.
    label->setPosition(10.3f, 10.3f);
    scene->addChild(label);
    director.replaceScene(scene);
    director.turn(1 / 60.0f);
    int width = 0, height = 0;
    const auto pixels = director.renderer().readPixels(width, height);
    int strong = 0, rows = 0;
    bool red = false;
    for (int y = 0; y < height; ++y) {
        const unsigned char* first = &pixels[std::size_t((y * width + 40) * 4)];
        const unsigned char* second = &pixels[std::size_t((y * width + 80) * 4)];
        rows += first[0] > 0;
        strong += first[0] == 255 && first[1] == 255;
        red = red || (second[0] == 255 && second[1] == 0);
    }
    EXPECT_GE(strong, 3);
    // A sharp bar has nearly all its lit rows at full white. One row at each edge may be weaker.
    EXPECT_LE(rows - strong, 2);
    EXPECT_TRUE(red);
    director.shutDown();
}

} // namespace
} // namespace engine
