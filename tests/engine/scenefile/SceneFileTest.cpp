/*
 * Checks the text form of scenes, from its error messages to the finished tree of nodes. Broken
 * texts go straight to checkScene(), which must give the exact message. The other tests write
 * small files into the folder of the Stage fixture, load them with loadScene() and look up nodes
 * by name. Where edges matter, doLayout() has to run before places and sizes are compared, and
 * taps need the tree to hang on the scene.
 */
#include "../Stage.h"
#include "engine/render/Image.h"
#include "engine/ui/Scrolling.h"

using namespace engine;

namespace {

struct BrokenCase {
    const char* name;
    const char* text;
    const char* reason;
};

const BrokenCase brokenCases[] = {
    {"empty file", "", "x.csb:0: no \"scene\" line"},
    {"no scene line", "panel a\n", "x.csb:1: the first line must be \"scene WIDTH HEIGHT\""},
    {"unknown kind", "scene 10 10\n\nbox a\n", "x.csb:3: unknown kind of node \"box\""},
    {"unknown word", "scene 10 10\nnode a  att 1 2\n", "x.csb:2: unknown word \"att\""},
    {"word of another kind", "scene 10 10\nnode a  max 3\n",
     "x.csb:2: \"max\" has no meaning for this kind of node"},
    {"missing number", "scene 10 10\nnode a  at 1\n", "x.csb:2: expected a place"},
    {"not a number", "scene 10 10\nnode a  at 1 nan\n", "x.csb:2: expected a place, not \"nan\""},
    {"more than an int holds", "scene 10 10\nnode a  tag 3e9\n",
     "x.csb:2: a tag that is too large"},
    {"colour", "scene 10 10\nnode a  color #12345g\n",
     "x.csb:2: expected a colour like #rrggbb, not \"#12345g\""},
    {"indentation", "scene 10 10\nnode a\n    node b\n", "x.csb:3: indented by 4 blanks, not 2"},
    {"open quote", "scene 10 10\ntext a  string \"b\n", "x.csb:2: a quote that doesn't end"},
    {"track of nobody", "scene 10 10\ntrack a at\n  0 1 1\n",
     "x.csb:2: no node named \"a\" above this line"},
    {"keys backwards", "scene 10 10\ntrack . rotate\n  5 1\n  5 2\n", "x.csb:4: frames must grow"},
    {"stretch without size", "scene 10 10\nnode a  pin left right\n",
     "x.csb:2: a node pinned to both sides needs a \"size\""},
};

TEST(SceneText, RefusesBrokenFilesWithLineAndReason)
{
    for (const auto& one : brokenCases) {
        // Adds the name of the case to a failure, as the message alone may not tell which text it
        // came from.
        SCOPED_TRACE(one.name);
        EXPECT_EQ(checkScene(one.text, "x.csb"), one.reason);
    }
}

class SceneFile : public Stage {};

TEST_F(SceneFile, LayoutFollowsTheEdgesForTheWindowsSize)
{
    write("a.csb", "scene 1136 640\n"
                   "node corner  at 1100 600  pin right top\n"
                   "node middle  at 568 100  pin centre-x\n"
                   "panel bar  at 10 0  size 1116 50  pin left right bottom\n"
                   "  node end  at 1106 25  pin right\n"
                   "node half  at 0 33  percent 0.5 -\n"
                   "node free  at 1 2\n");
    Node* root = loadScene("a.csb");
    ASSERT_TRUE(root);
    // 200 wider and 100 higher than the file's 1136 x 640. A pin keeps the distance to its edge:
    // 1100 becomes 1300 and 600 becomes 700. The centre moves by half, from 568 to 668, and a bar
    // pinned on both sides grows from 1116 to 1316. Its child follows the bar's own right edge,
    // from 1106 to 1306. Half of 1336 is 668, while "-" leaves y alone.
    root->setContentSize({1336, 740});
    doLayout(root);
    const auto place = [&](const char* name) { return findByName(root, name)->getPosition(); };
    EXPECT_EQ(place("corner"), (Vec2{1300, 700}));
    EXPECT_EQ(place("middle"), (Vec2{668, 100}));
    EXPECT_EQ(findByName(root, "bar")->getContentSize(), (Size{1316, 50}));
    EXPECT_EQ(place("end"), (Vec2{1306, 25}));
    EXPECT_EQ(place("half"), (Vec2{668, 33}));
    EXPECT_EQ(place("free"), (Vec2{1, 2}));
}

// A node that is also a handler. It notes each click name it is asked for, followed by a blank, so
// that one comparison shows which names came and in which order. `answer` may be empty, which
// means no callback.
struct Answering : Node, CallbackHandler {
    std::string asked;
    std::function<void(Ref*)> answer;
    std::function<void(Ref*, TouchPhase)> onLocateTouchCallback(const std::string&) override
    {
        return nullptr;
    }
    std::function<void(Ref*)> onLocateClickCallback(const std::string& name) override
    {
        asked += name + " ";
        return answer;
    }
    std::function<void(Ref*, int)> onLocateEventCallback(const std::string&) override
    {
        return nullptr;
    }
};

// The node that AnsweringReader made last; each new one replaces it. It doesn't keep the node
// alive.
Answering* innerNode = nullptr;
struct AnsweringReader : NodeReader {
    bool refuse = false;
    Node* createNodeWithFlatBuffers(const NodeData* data) override
    {
        if (refuse)
            return nullptr;
        innerNode = make<Answering>();
        // Takes over what the line says, such as the place; without it the node would stay at its
        // defaults.
        setPropsWithFlatBuffers(innerNode, data);
        return innerNode;
    }
};

TEST_F(SceneFile, AsksTheNearestEnclosingHandlerOnly)
{
    // Static, because the registered function hands out its address and stays registered after the
    // test. The name to register is the class word of the file with "Reader" behind it.
    static AnsweringReader reader;
    registerNodeReader("AnsweringReader", [] { return &reader; });
    write("a.csb", "scene 1136 640\n"
                   "panel a  at 0 0  size 9 9  click outer\n"
                   "node own  at 5 6  class Answering\n"
                   "  panel b  size 9 9  click inner\n");
    const Ptr<Answering> screen = make<Answering>();
    int clicks = 0;
    screen->answer = [&](Ref*) { ++clicks; };
    Node* root = loadScene("a.csb", screen.get());
    // Only the panel outside of `own` asks the screen. The one below `own` asks that node, which
    // is nearer, and the screen never hears of "inner".
    EXPECT_EQ(screen->asked, "outer ");
    ASSERT_TRUE(innerNode);
    EXPECT_EQ(innerNode->asked, "inner ");
    EXPECT_EQ(innerNode->getPosition(), (Vec2{5, 6}));
    scene->addChild(root);
    // Inside of the first panel, which covers 0 to 9, and outside of the second, which starts at
    // {5, 6}.
    tap({1, 1});
    EXPECT_EQ(clicks, 1);

    // A nested file's root also answers for what the outer file hangs below it.
    write("in.csb", "scene 9 9  class Answering\n");
    write("out.csb", "scene 1136 640\n"
                     "file one  source in.csb\n"
                     "  panel b  size 9 9  click below\n");
    loadScene("out.csb", screen.get());
    EXPECT_EQ(innerNode->asked, "below ");

    // Loading goes on without the node that the reader refuses.
    reader.refuse = true;
    root = loadScene("a.csb");
    EXPECT_FALSE(findByName(root, "own"));
    EXPECT_TRUE(findByName(root, "a"));
    // The static reader would carry the refusal into a repeated run of this test.
    reader.refuse = false;
}

// A picture of its own size: 4 x 2 units.
void writePicture(const std::string& path)
{
    Image image;
    image.width = 4;
    image.height = 2;
    image.rgba.assign(4 * 2 * 4, 255);
    writePng(path, image);
}

TEST_F(SceneFile, EdgesBelowAPictureCountFromItsOwnSize)
{
    writePicture(folder.path + "p.png");
    write("a.csb", "scene 1136 640\n"
                   "image own  at 100 100  picture p.png\n"
                   "  node corner  at 4 2  pin right top\n");
    Node* root = loadScene("a.csb");
    doLayout(root);
    // The node sits exactly in the upper right corner of the 4 x 2 picture, at a distance of 0
    // from both edges, so the layout must leave it there. The file gives no size; it has to come
    // from the picture.
    EXPECT_EQ(findByName(root, "corner")->getPosition(), (Vec2{4, 2}));
}

TEST_F(SceneFile, ScrollViewsScrollOverWhatTheyHold)
{
    write("a.csb", "scene 1136 640\n"
                   "scroll said  at 0 0  size 200 100  direction both  inner 500 300\n"
                   "  node end  at 500 0  pin right\n"
                   "scroll found  at 300 0  size 200 100  direction horizontal\n"
                   "  panel wide  at 250 0  size 450 100\n");
    Node* root = loadScene("a.csb");
    scene->addChild(root);
    doLayout(root);
    auto* said = dynamic_cast<ScrollView*>(findByName(root, "said"));
    auto* found = dynamic_cast<ScrollView*>(findByName(root, "found"));
    ASSERT_TRUE(said && found);
    EXPECT_EQ(said->getInnerContainerSize(), (Size{500, 300}));
    // The upper left corner shows first.
    EXPECT_EQ(said->getInnerContainerPosition(), (Vec2{0, -200}));
    // The pin counts from the inner area, 500 wide, and not from the visible 200.
    EXPECT_EQ(findByName(said, "end")->getPosition(), (Vec2{500, 0}));
    // No inner size is given here, so it comes from the content: the panel ends at 250 + 450 =
    // 700.
    EXPECT_EQ(found->getInnerContainerSize(), (Size{700, 100}));
    // Both ends lie within the second view, which covers 300 to 500. The content follows the
    // finger by 100 to the left, give or take 10.
    drag({480, 50}, {380, 50});
    EXPECT_NEAR(found->getInnerContainerPosition().x, -100, 10);
}

TEST_F(SceneFile, AStretchedListKeepsItsRowsInItsMiddle)
{
    write("a.csb", "scene 1136 640\n"
                   "list rows  at 0 0  size 1136 400  pin left right  direction vertical\n"
                   "  panel short  size 400 50\n"
                   "  panel long  size 1136 50  pin left right\n");
    Node* root = loadScene("a.csb");
    root->setContentSize({1386, 640});
    // The second pass must change nothing: a layout that added the extra 250 to the last result
    // would drift.
    for (int pass = 0; pass < 2; ++pass) {
        doLayout(root);
        // The short row is centred in the new width: (1386 - 400) / 2 = 493. Rows stack from the
        // top, so the first is at 400 - 50 = 350 and the next at 300.
        EXPECT_EQ(findByName(root, "short")->getPosition(), (Vec2{493, 350}));
        EXPECT_EQ(findByName(root, "long")->getContentSize(), (Size{1386, 50}));
        EXPECT_EQ(findByName(root, "long")->getPosition(), (Vec2{0, 300}));
    }
}

TEST_F(SceneFile, ACustomClassKeepsTheSourceOrThePictureOfItsLine)
{
    static AnsweringReader reader;
    registerNodeReader("AnsweringReader", [] { return &reader; });
    writePicture(folder.path + "p.png");
    write("in.csb", "scene 100 50\nnode deep  at 1 1\n");
    write("a.csb", "scene 1136 640\n"
                   "file one  at 7 8  source in.csb  class Answering\n"
                   "button two  at 300 300  picture p.png  click pressed  class Answering\n"
                   "  node label\n");
    Node* root = loadScene("a.csb");
    scene->addChild(root);
    Node* one = findByName(root, "one");
    EXPECT_TRUE(dynamic_cast<Answering*>(one));
    EXPECT_EQ(one->getPosition(), (Vec2{7, 8}));
    // The line itself has no size, so this is the one from the nested file's scene line.
    EXPECT_EQ(one->getContentSize(), (Size{100, 50}));
    EXPECT_TRUE(findByName(one, "deep"));

    auto* two = dynamic_cast<Answering*>(findByName(root, "two"));
    ASSERT_TRUE(two);
    EXPECT_EQ(two->getContentSize(), (Size{4, 2}));
    EXPECT_TRUE(findByName(two, "label"));
    // The node made by the class is the nearest handler for its own line, so it is asked itself.
    EXPECT_EQ(two->asked, "pressed ");
    // The custom node takes the button's place in the tree and holds the real button as a child of
    // the same name.
    auto* button = dynamic_cast<Button*>(two->getChildByName("two"));
    ASSERT_TRUE(button);
    int clicks = 0;
    // The handler's `answer` was empty, so this listener alone does the counting.
    button->addClickListener([&](Ref*) { ++clicks; });
    tap({300, 300});
    EXPECT_EQ(clicks, 1);
}

TEST_F(SceneFile, NodesOfFilesFadeTheirChildrenAndThoseOfCodeDont)
{
    write("a.csb", "scene 1136 640\nnode a\n");
    // Fading along with the parent is set by the loader; a node made in code starts without it.
    EXPECT_TRUE(findByName(loadScene("a.csb"), "a")->isCascadeOpacity());
    EXPECT_FALSE(Node::create()->isCascadeOpacity());
}

TEST_F(SceneFile, NestedFilesKeepTheirOuterNameAndMissingOnesLeaveANode)
{
    write("in.csb", "scene 100 50 name Inner\nnode deep  at 1 1\n");
    write("out.csb", "scene 1136 640\n"
                     "file one  at 7 8  source in.csb\n"
                     "file two  source gone.csb\n");
    // Names itself as its source, so the loader has to stop the nesting on its own.
    write("loop.csb", "scene 1 1\nfile again  source loop.csb\n");
    Node* root = loadScene("out.csb");
    Node* one = findByName(root, "one");
    ASSERT_TRUE(one);
    EXPECT_TRUE(findByName(one, "deep"));
    EXPECT_EQ(one->getContentSize(), (Size{100, 50}));
    EXPECT_TRUE(findByName(root, "two"));
    // A missing file gives null when it is loaded directly, while one missing inside another file
    // leaves its named node behind.
    EXPECT_FALSE(loadScene("gone.csb"));
    EXPECT_TRUE(loadScene("loop.csb")); // and it ends
}

} // namespace
