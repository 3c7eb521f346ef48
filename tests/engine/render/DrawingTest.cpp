/*
 * Runs real frames on an offscreen view and compares single pixels, draw calls and counts of drawn
 * nodes with what the scene should give. The fixture builds up the Director with an empty scene
 * and two small textures. A test hangs nodes on that scene, calls look() to run a turn and copy
 * the frame into `seen`, then asks at() for colours. After a further change at() still answers for
 * the older frame until look() runs again. The tests share the one Director, so each of them ends
 * with it shut down.
 */
#include "engine/files/Files.h"
#include "engine/render/Graphics.h"
#include "engine/render/Image.h"
#include "engine/render/Sprite.h"
#include "engine/render/View.h"
#include "engine/scene/Director.h"
#include "engine/ui/Scrolling.h"
#include "tests/engine/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace engine {

// Googletest finds this by the namespace of Color, so it must stay in `engine` and outside the
// unnamed namespace. The casts make the channels print as numbers instead of characters. Alpha
// isn't printed: two colours that differ only there look alike in a failure message.
void PrintTo(Color c, std::ostream* out)
{
    *out << int(c.r) << ' ' << int(c.g) << ' ' << int(c.b);
}

namespace {

// Both the frame and the design area get this size, so one design unit is one pixel and at() can
// take design places.
constexpr int width = 200, height = 100;
constexpr Color black{0, 0, 0, 255}, white{255, 255, 255, 255}, red{255, 0, 0, 255},
    green{0, 255, 0, 255}, blue{0, 0, 255, 255}, yellow{255, 255, 0, 255};

// Draws real frames into memory and looks at their pixels, by design place.
class Drawing : public testing::Test {
protected:
    void SetUp() override
    {
        Director::get().setView(View::createOffscreen({width, height}));
        ASSERT_TRUE(Director::get().getView());
        Director::get().setDesignSize({width, height});
        scene = Scene::create();
        Director::get().replaceScene(scene);
        turn();
        // Red and green above, blue and yellow below; each 10 pixels large.
        std::vector<unsigned char> pixels;
        // The first row of pixels is the upper one: y < 10 gives red and green, which the tests
        // then find above the middle of the sprite.
        for (int y = 0; y < 20; ++y)
            for (int x = 0; x < 20; ++x) {
                const Color c = y < 10 ? (x < 10 ? red : green) : (x < 10 ? blue : yellow);
                pixels.insert(pixels.end(), {c.r, c.g, c.b, 255});
            }
        quarters = Texture::fromPixels(20, 20, pixels.data());
        // 2 x 2 pixels of 4 bytes, all 255: opaque white, so a sprite's own colour comes out
        // unchanged.
        const std::vector<unsigned char> plain(16, 255);
        blank = Texture::fromPixels(2, 2, plain.data());
    }
    void TearDown() override
    {
        // Asked before shutDown(), while the renderer that ran the test is still there. An error
        // from any turn of the test fails it here, even if its pixels were right.
        EXPECT_EQ(Director::get().renderer().takeError(), "");
        // The fixture's own references go first, so that they don't keep the textures beyond the
        // shutdown.
        quarters.reset();
        blank.reset();
        Director::get().shutDown();
    }

    void turn() { Director::get().turn(1 / 60.0f); }
    // The assertion leaves only look(), not the test that called it. It guards the row length that
    // at() counts with: a test that resizes the view must set it back before it looks.
    void look()
    {
        turn();
        int w = 0, h = 0;
        seen = Director::get().renderer().readPixels(w, h);
        ASSERT_EQ(w, width);
    }
    Color at(int x, int y) const
    {
        // The rows in `seen` run from the top while y grows upwards. For at(45, 55) the row is 100
        // - 1 - 55 = 44, and the pixel starts at byte (44 * 200 + 45) * 4 = 35380. Nothing checks
        // the range: x must be within 0 to 199 and y within 0 to 99.
        const unsigned char* p = &seen[std::size_t(((height - 1 - y) * width + x) * 4)];
        return {p[0], p[1], p[2], p[3]};
    }
    // The place is the middle of the sprite: the 20 x 20 picture at {50, 50} covers 40 to 60 both
    // ways. The scene holds the sprite, and the returned pointer is only for changing it.
    Sprite* add(Texture* texture, Vec2 place, Color color = white)
    {
        Sprite* sprite = Sprite::create(texture);
        sprite->setPosition(place);
        sprite->setColor(color);
        scene->addChild(sprite);
        return sprite;
    }
    // A square of one colour from another texture than `quarters`
    Sprite* square(Vec2 place, float size, Color color)
    {
        Sprite* sprite = add(blank.get(), place, color);
        // The texture is 2 units wide, so a size of 40 needs a scale of 20.
        sprite->setScale(size / 2);
        return sprite;
    }

    Scene* scene = nullptr;
    Ptr<Texture> quarters, blank;
    std::vector<unsigned char> seen;
};

TEST_F(Drawing, turnsAndFlipsPictures)
{
    struct Case {
        const char* name;
        // A plain function pointer is enough, as none of the changes captures anything.
        void (*change)(Sprite&);
        // Upper left, upper right, lower left, lower right
        Color corners[4];
    };
    // The turn by 90 is clockwise: blue moves from the lower left to the upper left, and red from
    // there to the upper right. A scale of -1 in x must look the same as flipping x.
    const Case cases[] = {
        {"plain", [](Sprite&) {}, {red, green, blue, yellow}},
        {"flipped x", [](Sprite& s) { s.setFlippedX(true); }, {green, red, yellow, blue}},
        {"flipped y", [](Sprite& s) { s.setFlippedY(true); }, {blue, yellow, red, green}},
        {"turned", [](Sprite& s) { s.setRotation(90); }, {blue, red, yellow, green}},
        {"mirrored", [](Sprite& s) { s.setScaleX(-1); }, {green, red, yellow, blue}},
        {"larger",
         [](Sprite& s) {
             s.setForcedSize({40, 40});
         },
         {red, green, blue, yellow}},
    };
    for (const Case& c : cases) {
        Sprite* sprite = add(quarters.get(), {50, 50});
        c.change(*sprite);
        look();
        // The samples lie 5 units from the middle, well inside a quarter of 10, so that no
        // blending at an edge can disturb the exact comparison.
        EXPECT_EQ(at(45, 55), c.corners[0]) << c.name;
        EXPECT_EQ(at(55, 55), c.corners[1]) << c.name;
        EXPECT_EQ(at(45, 45), c.corners[2]) << c.name;
        EXPECT_EQ(at(55, 45), c.corners[3]) << c.name;
        // The next case draws at the same place and has to be alone there.
        sprite->removeFromParent();
    }
}

TEST_F(Drawing, mixesColours)
{
    square({50, 50}, 40, {100, 100, 100, 255});
    Sprite* above = square({50, 50}, 20, {200, 0, 0, 255});
    above->setOpacity(128);
    look();
    // Opacity 128 is about half: red is 200 * 128 / 255 + 100 * 127 / 255, about 150, and green
    // keeps 100 * 127 / 255, about 50. The 2 allows for rounding.
    EXPECT_NEAR(at(50, 50).r, 150, 2);
    EXPECT_NEAR(at(50, 50).g, 50, 2);

    above->setBlend(Blend::add);
    look();
    // Adding leaves what lies below at its full strength: red is 100 + 200 * 128 / 255, about 200,
    // and green stays 100.
    EXPECT_NEAR(at(50, 50).r, 200, 2);
    EXPECT_NEAR(at(50, 50).g, 100, 2);
}

TEST_F(Drawing, takesGreyOffWithoutATrace)
{
    Sprite* sprite = add(quarters.get(), {50, 50});
    sprite->setShader(Shader::grey());
    look();
    const Color grey = at(45, 55);
    EXPECT_EQ(grey.r, grey.g);
    EXPECT_EQ(grey.g, grey.b);
    // Three equal channels could also be plain black, so the grey has to be visibly bright.
    EXPECT_GT(grey.r, 50);
    sprite->setShader(Shader::standard());
    look();
    // Exactly red again: the grey shader must not stick to the sprite or to what is drawn after
    // it.
    EXPECT_EQ(at(45, 55), red);
}

// Pictures of one texture are drawn together, but never under what they lie on.
TEST_F(Drawing, sharesDrawCallsAndKeepsTheOrder)
{
    for (int i = 0; i < 9; ++i) {
        // A step of 20.5 keeps the pictures, 20 wide, from touching each other. The last one
        // stands at 15 + 8 * 20.5 = 179.
        const Vec2 place = {15 + i * 20.5f, 70};
        add(quarters.get(), place);
        square(place, 6, white);
        // Unseen, it holds nothing up.
        add(quarters.get(), place)->setOpacity(0);
    }
    look();
    // One call for the nine pictures and one for the nine squares on them, although they were
    // added by turns. A square overlaps only its own picture, so drawing all pictures first
    // changes no pixel.
    EXPECT_EQ(Director::get().renderer().drawCalls(), 2);
    EXPECT_EQ(at(15, 70), white);
    EXPECT_EQ(at(179, 70), white);

    // This one covers 15 to 35 in x and 55 to 75 in y, and so part of the first white square,
    // which ends at 18. It may not join the earlier pictures of its texture but has to come after
    // the squares.
    add(quarters.get(), {25, 65});
    look();
    // The upper left quarter of the new picture. The first picture below it has its right half
    // here, which isn't red.
    EXPECT_EQ(at(20, 70), red);
}

TEST_F(Drawing, liftsNodesWithAGlobalOrder)
{
    Sprite* below = square({50, 50}, 20, red);
    square({50, 50}, 20, blue);
    look();
    EXPECT_EQ(at(50, 50), blue);
    // Both squares stand at the same place, and the later one covers the earlier until this order
    // outweighs the order of adding.
    below->setGlobalZOrder(1);
    look();
    EXPECT_EQ(at(50, 50), red);
}

TEST_F(Drawing, stretchesOnlyTheMiddle)
{
    SpriteFrame* frame = SpriteFrame::whole(quarters.get());
    // Borders of 9 on each side of a 20 pixel picture leave a middle of 2, one column of each
    // colour. At a width of 100 that middle is stretched to 82 and reaches from 59 to 141, with
    // the seam at 100.
    for (float& slice : frame->slices)
        slice = 9;
    Sprite* sprite = Sprite::create(frame);
    sprite->setForcedSize({100, 20});
    sprite->setPosition(100, 50);
    scene->addChild(sprite);
    look();
    // Borders of 9 keep their size; the seam of the two colours stays in the middle.
    EXPECT_EQ(at(51, 55), red);
    // This is inside of the stretched middle, left of the seam.
    EXPECT_EQ(at(70, 55), red);
    EXPECT_EQ(at(130, 55), green);
    EXPECT_EQ(at(148, 45), yellow);
    // The sprite ends at 150.
    EXPECT_EQ(at(152, 45), black);
}

TEST_F(Drawing, clipsInsideOfClips)
{
    // Sets its clips around the visit of its children, so they apply to everything below this
    // node. Each push needs its pop, or the clip would go on for what is drawn later.
    struct Window : Node {
        void visit(Renderer& renderer, const Transform& toWorld, float opacity) override
        {
            renderer.pushClip({10, 10, 50, 50});
            // The rectangles are place and size: 10 to 60 both ways, and 40 to 140 by 0 to 30.
            // What is left of both is 40 to 60 by 10 to 30.
            renderer.pushClip({40, 0, 100, 30});
            Node::visit(renderer, toWorld, opacity);
            renderer.popClip();
            renderer.popClip();
        }
    };
    Window* window = make<Window>();
    scene->addChild(window);
    Sprite* large = Sprite::create(blank.get());
    // 400 units wide around the origin, so it covers the whole frame and only the clips limit it.
    large->setScale(200);
    window->addChild(large);
    square({150, 50}, 10, red);
    look();
    EXPECT_EQ(at(45, 20), white);
    // This and the next two samples each lie in just one of the two clips, so an inner clip that
    // replaced the outer one would show.
    EXPECT_EQ(at(30, 20), black);
    EXPECT_EQ(at(65, 20), black);
    EXPECT_EQ(at(45, 40), black);
    // Outside of both clips: the square comes after the window and must be drawn whole.
    EXPECT_EQ(at(150, 50), red);
}

TEST_F(Drawing, cutsOutShapes)
{
    for (const bool inverted : {false, true}) {
        DrawNode* shape = DrawNode::create();
        // Without any colour, the shape counts all the same.
        shape->polygon({{40, 40}, {60, 40}, {60, 60}, {40, 60}}, {0, 0, 0, 0});
        ClippingNode* clip = ClippingNode::create(shape);
        clip->setInverted(inverted);
        // No alpha can reach this threshold, and the shape still has to cut.
        clip->setAlphaThreshold(1000.5f);
        Sprite* large = Sprite::create(blank.get());
        large->setScale(200);
        clip->addChild(large);
        // Another one inside of it leaves less.
        DrawNode* half = DrawNode::create();
        half->polygon({{0, 0}, {50, 0}, {50, 100}, {0, 100}}, white);
        ClippingNode* inner = ClippingNode::create(half);
        Sprite* tinted = Sprite::create(blank.get());
        tinted->setColor(red);
        tinted->setScale(200);
        inner->addChild(tinted);
        clip->addChild(inner);
        scene->addChild(clip);
        look();
        // The shape covers 40 to 60, the inner one everything left of 50. At 45 both let red
        // through, at 55 only the outer one shows its white. Inverting turns round the outer shape
        // alone, so 30 becomes red and 70 white.
        EXPECT_EQ(at(45, 50), inverted ? black : red);
        EXPECT_EQ(at(55, 50), inverted ? black : white);
        EXPECT_EQ(at(30, 50), inverted ? red : black);
        EXPECT_EQ(at(70, 50), inverted ? white : black);
        clip->removeFromParent();
    }
}

TEST_F(Drawing, cutsByThePicturesAlpha)
{
    std::vector<unsigned char> pixels(20 * 20 * 4, 255);
    // i / 4 is the pixel and % 20 its column, so the left ten columns get alpha 100 and the right
    // ten 200. As parts of 255 these are 0.39 and 0.78, one on each side of the threshold 0.5.
    for (std::size_t i = 0; i < pixels.size(); i += 4)
        pixels[i + 3] = i / 4 % 20 < 10 ? 100 : 200;
    Sprite* stencil = Sprite::create(Texture::fromPixels(20, 20, pixels.data()));
    stencil->setPosition(50, 50);
    ClippingNode* clip = ClippingNode::create(stencil);
    clip->setAlphaThreshold(0.5f);
    Sprite* large = Sprite::create(blank.get());
    large->setScale(200);
    clip->addChild(large);
    scene->addChild(clip);
    look();
    EXPECT_EQ(at(45, 50), black);
    EXPECT_EQ(at(55, 50), white);
}

TEST_F(Drawing, fillsProgress)
{
    ProgressTimer* timer = ProgressTimer::create(Sprite::create(quarters.get()));
    timer->setPosition(50, 50);
    scene->addChild(timer);
    timer->setPercentage(40);
    look();
    // 40 percent of a width of 20 is 8, so the bar reaches from 40 to 48.
    EXPECT_EQ(at(46, 55), red);
    EXPECT_EQ(at(49, 55), black);

    // Clockwise from the top
    timer->setKind(ProgressTimer::Kind::radial);
    timer->setPercentage(50);
    look();
    // Half of the round is the right half: the upper quarter fills first, then the lower one.
    EXPECT_EQ(at(55, 55), green);
    EXPECT_EQ(at(55, 45), yellow);
    EXPECT_EQ(at(45, 45), black);
    EXPECT_EQ(at(45, 55), black);
}

TEST_F(Drawing, trailsNoBandAcrossAJump)
{
    const TemporaryFolder folder;
    const std::string picture = folder.path + "band.png";
    ASSERT_TRUE(writePng(picture, {2, 2, std::vector<unsigned char>(16, 255)}));
    MotionStreak* streak = MotionStreak::create(1, 1, 10, white, picture);
    scene->addChild(streak);
    // Each place gets a turn of its own, so that the band grows in steps instead of seeing only
    // the last place.
    for (float x = 10; x <= 50; x += 5) {
        streak->setPosition({x, 20});
        turn();
    }
    look();
    EXPECT_GT(at(40, 20).r, 100);
    // Without this the band would run on from {50, 20} to {50, 80} and cross the point {50, 50}
    // that is checked below.
    streak->reset();
    streak->setPosition({50, 80});
    turn();
    streak->setPosition({60, 80});
    look();
    EXPECT_EQ(at(50, 50), black);
    EXPECT_EQ(at(40, 20), black);
    // Only brightness is asked for, as the band need not be at full strength.
    EXPECT_GT(at(55, 80).r, 100);
}

TEST_F(Drawing, drawsIntoPicturesThatAreSavedUpright)
{
    const TemporaryFolder folder;
    files().setWritableFolder(folder.path);
    RenderTexture* picture = RenderTexture::create(20, 20);
    Sprite* content = Sprite::create(quarters.get());
    // The middle of the 20 x 20 target, so the picture fills it exactly.
    content->setPosition(10, 10);
    picture->begin();
    picture->render(content);
    picture->end();
    ASSERT_TRUE(picture->saveToFile("drawn.png"));
    const Image saved = decodeImage(*files().readBytes(folder.path + "drawn.png"));
    ASSERT_TRUE(saved);
    // The first pixel of the file is its upper left one. The extra brackets keep the macro from
    // splitting the colour at its commas.
    EXPECT_EQ((Color{saved.rgba[0], saved.rgba[1], saved.rgba[2], 255}), red);

    Sprite* shown = picture->getSprite();
    picture->setPosition(50, 50);
    scene->addChild(picture);
    look();
    // Shown as it is, the drawn picture stands on its head, though the saved file is upright.
    // Flipping y sets it right.
    EXPECT_EQ(at(45, 55), blue);
    shown->setFlippedY(true);
    look();
    EXPECT_EQ(at(45, 55), red);
}

TEST_F(Drawing, keepsThePictureWhenAnotherIsMissing)
{
    Sprite* sprite = add(quarters.get(), {50, 50});
    EXPECT_FALSE(sprite->setPicture("no such picture.png"));
    look();
    EXPECT_EQ(at(45, 55), red);
    // Unlike setPicture(), which reports the missing file with false, create() still gives a
    // sprite.
    EXPECT_TRUE(Sprite::create("no such picture.png"));
}

TEST_F(Drawing, fillsTheScreenButForBorders)
{
    // The square area fits the frame of 200 x 100 at a scale of 1 and sits in its middle, from 50
    // to 150. The sprite is far larger, so the borders are black only if drawing ends at that
    // area. at() counts pixels of the frame here, no longer design places.
    Director::get().setDesignSize({100, 100});
    Sprite* large = Sprite::create(blank.get());
    large->setScale(500);
    scene->addChild(large);
    look();
    EXPECT_EQ(at(100, 50), white);
    EXPECT_EQ(at(40, 50), black);
    EXPECT_EQ(at(160, 50), black);
}

// A phone may take the whole drawing away and give it back.
TEST(View, startsAgainWithoutLeavingAnythingOver)
{
    // Whatever an earlier test left must be gone before counting, or its later release would spoil
    // the comparison.
    Director::get().shutDown();
    const long before = Ref::liveCount();
    // The second round shows that a new view works after a shutdown.
    for (int round = 0; round < 2; ++round) {
        Director::get().setView(View::createOffscreen({width, height}));
        Director::get().setDesignSize({width, height});
        Scene* scene = Scene::create();
        scene->addChild(ColorLayer::create(red));
        Director::get().replaceScene(scene);
        Director::get().turn(1 / 60.0f);
        int w = 0, h = 0;
        EXPECT_EQ(Director::get().renderer().readPixels(w, h)[0], 255);
        Director::get().getView()->setFrameSize({300, 300});
        Director::get().turn(1 / 60.0f);
        Director::get().renderer().readPixels(w, h);
        EXPECT_EQ(w, 300);
        // The scene and its layer are held by the Director, so the count can return to `before`
        // only after this.
        Director::get().shutDown();
    }
    EXPECT_EQ(Ref::liveCount(), before);
}

TEST_F(Drawing, raisesAButtonWithItsPicturesAndChildrenAboveAVeil)
{
    Button* button = Button::create();
    button->setContentSize({60, 60});
    button->setPosition(50, 50);
    button->getRendererNormal()->setTexture(blank.get());
    button->getRendererNormal()->setColor(red);
    scene->addChild(button);
    Sprite* sign = square({0, 0}, 20, green);
    sign->removeFromParent(false);
    // Counted from the lower left corner of the button, which covers 20 to 80: the sign ends up at
    // {50, 50} on the screen.
    sign->setPosition(30, 30);
    button->addChild(sign);
    square({50, 50}, 90, blue);
    look();
    EXPECT_EQ(at(30, 50), blue);
    // With the same order for all three, they keep their order among themselves and the sign stays
    // above the red picture. The casts are needed because the list must have one type.
    for (Node* raised : {static_cast<Node*>(button), static_cast<Node*>(sign),
                         static_cast<Node*>(button->getRendererNormal())})
        raised->setGlobalZOrder(99);
    look();
    EXPECT_EQ(at(30, 50), red);
    EXPECT_EQ(at(50, 50), green);
    // Outside of the button but still under the veil, which reaches from 5 to 95.
    EXPECT_EQ(at(10, 50), blue);
}

// Whether the next turn draws anything.
bool draws()
{
    // Asking costs a turn, so `while (draws())` runs the engine until a turn leaves the screen as
    // it was. Something that changes in every turn would keep such a loop going.
    Director::get().turn(1 / 60.0f);
    return wasFrameDrawn();
}

TEST_F(Drawing, AFrameInWhichNothingChangedIsNotDrawn)
{
    Sprite* sprite = add(quarters.get(), {50, 50});
    files().setPackageRoot(PACKAGE_DIR); // has the fonts
    Text* words = Text::create("ab", "", 20);
    scene->addChild(words);
    EXPECT_TRUE(draws());
    while (draws()) { // the font may fetch the glyphs for this size later
    }
    // The changes build on each other and run in this order: the words change before they are
    // hidden, and the sprite goes last, which leaves the screen empty.
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"place", [&] { sprite->setPosition(51, 50); }},
        {"colour", [&] { sprite->setColor(red); }},
        {"picture", [&] { sprite->setTexture(blank.get()); }},
        {"words", [&] { words->setString("cd"); }},
        {"hidden", [&] { words->setVisible(false); }},
        {"size of the screen",
         [] {
             Director::get().getView()->setFrameSize({width + 20, height});
         }},
        {"back from the background",
         [] {
             // Nothing in the scene has changed here, and still a frame is due once the loop
             // starts again.
             Director::get().stopLoop();
             Director::get().startLoop();
         }},
        {"nothing left", [&] { sprite->setVisible(false); }},
    };
    // After each change the screen has to settle, or a late frame of one change could pass for the
    // first frame of the next.
    for (const auto& [name, change] : changes) {
        change();
        EXPECT_TRUE(draws()) << name;
        while (draws()) {
        }
    }
    // look() and at() count on the usual width, which one of the changes had enlarged by 20.
    Director::get().getView()->setFrameSize({width, height});
    look();
    EXPECT_EQ(at(50, 50), black);
}

TEST_F(Drawing, AScrollViewDrawsWhatIsNearIt)
{
    // Counts its draws in a number shared by all cards. The pointer must be set before the first
    // draw, as draw() doesn't check it.
    struct Card : Widget {
        int* drawn = nullptr;
        static Card* create() { return make<Card>(); }
        void draw(Renderer&, const Transform&, float) override { ++*drawn; }
    };
    int drawn = 0;
    ListView* list = ListView::create();
    list->setDirection(Direction::horizontal);
    list->setContentSize({100, 50});
    for (int i = 0; i < 50; ++i) {
        Card* card = Card::create();
        card->drawn = &drawn;
        card->setContentSize({50, 50});
        list->pushBackCustomItem(card);
    }
    scene->addChild(list);
    for (const float percent : {0.0f, 50.0f, 100.0f}) {
        list->jumpToPercent({percent, 0});
        turn();
        // Only the second turn counts, when the jump has already been taken in.
        drawn = 0;
        turn();
        // Two cards of 50 fill the list's width of 100. Up to 6 leaves room for neighbours on both
        // sides, far from all 50 cards.
        EXPECT_GE(drawn, 2) << percent;
        EXPECT_LE(drawn, 6) << percent;
    }
}

TEST_F(Drawing, WhatAFullScreenPictureHidesIsNotDrawn)
{
    constexpr int side = 512;
    std::vector<unsigned char> pixels(side * side * 4, 255);
    const Ptr<Texture> solid = Texture::fromPixels(side, side, pixels.data());
    // The alpha of a single pixel, the first. With the cover in its place that pixel lies off the
    // screen, and still the picture no longer counts as solid.
    pixels[3] = 100;
    const Ptr<Texture> withHole = Texture::fromPixels(side, side, pixels.data());
    add(quarters.get(), {50, 50});
    Sprite* cover = add(solid.get(), {100, 50});
    turn();
    // The cover reaches from -156 to 356 in x and is opaque, so the small picture below it isn't
    // drawn at all.
    EXPECT_EQ(Director::get().renderer().drawCalls(), 1);
    look();
    EXPECT_EQ(at(50, 50), white);

    // Each change gives a reason to draw what lies below. Moved aside, the cover starts at 356 -
    // 256 = 100 and uncovers the picture at 50. Turned by 3 degrees it would still fill the
    // screen, but both are drawn.
    const std::pair<const char*, std::function<void()>> showing[] = {
        {"see-through", [&] { cover->setOpacity(200); }},
        {"aside", [&] { cover->setPosition(100 + side / 2, 50); }},
        {"turned", [&] { cover->setRotation(3); }},
        {"a hole in the picture", [&] { cover->setTexture(withHole.get()); }},
    };
    for (const auto& [name, change] : showing) {
        // All four properties go back first, so that each case differs from the solid cover in one
        // thing only.
        cover->setOpacity(255);
        cover->setPosition(100, 50);
        cover->setRotation(0);
        cover->setTexture(solid.get());
        change();
        turn();
        EXPECT_EQ(Director::get().renderer().drawCalls(), 2) << name;
    }
}

} // namespace
} // namespace engine
