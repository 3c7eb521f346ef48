#include "../Stage.h"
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

Answering* innerNode = nullptr;
struct AnsweringReader : NodeReader {
    bool refuse = false;
    Node* createNodeWithFlatBuffers(const NodeData* data) override
    {
        if (refuse)
            return nullptr;
        innerNode = make<Answering>();
        setPropsWithFlatBuffers(innerNode, data);
        return innerNode;
    }
};

TEST_F(SceneFile, AsksTheNearestEnclosingHandlerOnly)
{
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
    EXPECT_EQ(screen->asked, "outer ");
    ASSERT_TRUE(innerNode);
    EXPECT_EQ(innerNode->asked, "inner ");
    EXPECT_EQ(innerNode->getPosition(), (Vec2{5, 6}));
    scene->addChild(root);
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
    reader.refuse = false;
}

TEST_F(SceneFile, NodesOfFilesFadeTheirChildrenAndThoseOfCodeDont)
{
    write("a.csb", "scene 1136 640\nnode a\n");
    EXPECT_TRUE(findByName(loadScene("a.csb"), "a")->isCascadeOpacity());
    EXPECT_FALSE(Node::create()->isCascadeOpacity());
}

TEST_F(SceneFile, NestedFilesKeepTheirOuterNameAndMissingOnesLeaveANode)
{
    write("in.csb", "scene 100 50 name Inner\nnode deep  at 1 1\n");
    write("out.csb", "scene 1136 640\n"
                     "file one  at 7 8  source in.csb\n"
                     "file two  source gone.csb\n");
    write("loop.csb", "scene 1 1\nfile again  source loop.csb\n");
    Node* root = loadScene("out.csb");
    Node* one = findByName(root, "one");
    ASSERT_TRUE(one);
    EXPECT_TRUE(findByName(one, "deep"));
    EXPECT_EQ(one->getContentSize(), (Size{100, 50}));
    EXPECT_TRUE(findByName(root, "two"));
    EXPECT_FALSE(loadScene("gone.csb"));
    EXPECT_TRUE(loadScene("loop.csb")); // and it ends
}

} // namespace
