/*
 * Steps a screenless engine by hand to test scene switches, timers, actions, touches, keys, custom
 * events and node geometry. Most tests queue some work, let whole frames pass with turns(), then
 * compare a text or list that their callbacks wrote. Director, Scheduler and the event centres are
 * shared by the whole program, so what one test leaves behind would reach the next; the fixture
 * therefore counts objects, timers and listeners again once the director is shut down. A new scene
 * takes over only in a turn, which is why start() runs one before it returns.
 */
#include "engine/base/Events.h"
#include "engine/base/MainThread.h"
#include "engine/base/Scheduler.h"
#include "engine/render/Renderer.h"
#include "engine/render/View.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Sixty turns make one second of game time; the turn counts in the tests rest on this, such as 30
// turns for a fade of 0.5 s.
constexpr float frame = 1 / 60.0f;

// An engine without a screen, and a check that nothing is left over.
class SceneTest : public testing::Test {
protected:
    void SetUp() override
    {
        Director::get().setView(View::createOffscreen({1136, 640}, false));
        Director::get().setDesignSize({1136, 640});
        // Counted after the view is set, so what that setup creates belongs to the baseline.
        timersBefore = Scheduler::get().count();
        before = Ref::liveCount();
    }
    void TearDown() override
    {
        // Has to come before the counts, as it lets go of the running scene and what hangs on it.
        // Any Ptr local to the test is gone already, because the test body returns before
        // TearDown.
        Director::get().shutDown();
        EXPECT_EQ(Ref::liveCount(), before);
        EXPECT_EQ(Scheduler::get().count(), timersBefore);
        EXPECT_EQ(Director::get().input().count(), 0u);
    }
    static void turns(int count)
    {
        for (int i = 0; i < count; ++i)
            Director::get().turn(frame);
    }
    Scene* start()
    {
        Scene* scene = Scene::create();
        Director::get().replaceScene(scene);
        // The switch waits for a turn. Without this one the scene would not have entered, and
        // timers and actions put on it would rest.
        turns(1);
        return scene;
    }
    std::vector<std::string> events;
    std::string story;
    long before = 0;
    std::size_t timersBefore = 0;
};

// Writes down what happens to it.
class Witness : public Scene {
public:
    std::string name;
    // Not owned. The list must outlive the scene, whose destructor still writes to it; the
    // fixture's list does, since TearDown shuts the director down first.
    std::vector<std::string>* story;
    static Witness* create(const char* name, std::vector<std::string>& story)
    {
        auto* scene = make<Witness>();
        scene->name = name;
        // The pointer has no value until here, so nothing may call note() earlier.
        scene->story = &story;
        return scene;
    }
    ~Witness() override { note("destroyed"); }
    void onEnter() override
    {
        // Each override calls its base first, so the engine's own part of the step is done when
        // the note is written.
        Scene::onEnter();
        note("enter");
    }
    void onEnterTransitionDidFinish() override
    {
        Scene::onEnterTransitionDidFinish();
        note("arrived");
    }
    void onExitTransitionDidStart() override
    {
        Scene::onExitTransitionDidStart();
        note("leaving");
    }
    void onExit() override
    {
        Scene::onExit();
        note("exit");
    }
    void note(const char* what) { story->push_back(name + " " + what); }
};

} // namespace

TEST_F(SceneTest, SwitchesScenesAtTheNextTurnInOrder)
{
    using Story = std::vector<std::string>;
    Story& story = events;
    auto& director = Director::get();
    director.replaceScene(Witness::create("a", story));
    turns(1);
    story.clear();
    // Two requests before one turn: the later one wins, and the scene of the first is destroyed
    // without ever entering.
    director.replaceScene(Witness::create("unused", story));
    director.replaceScene(Witness::create("b", story));
    EXPECT_EQ(story, Story{});
    turns(1);
    EXPECT_EQ(story, (Story{"a leaving", "a exit", "a destroyed", "unused destroyed", "b enter",
                            "b arrived"}));
    story.clear();

    Scene* next = Witness::create("c", story);
    // With a duration both scenes live side by side: the old one is told that it leaves and the
    // new one enters in the first turn, while exit and arrival wait for the end of the fade.
    director.replaceScene(next, 0.5f);
    turns(1);
    // During the fade the director already names the incoming scene, not something that wraps the
    // two.
    EXPECT_EQ(director.getRunningScene(), next);
    EXPECT_EQ(story, (Story{"b leaving", "c enter"}));
    turns(30);
    EXPECT_EQ(story, (Story{"b leaving", "c enter", "b exit", "b destroyed", "c arrived"}));
}

TEST(FadeTest, OneScreenDissolvesIntoTheNextWithoutDarkness)
{
    // Sets up the director without the fixture, and without the false that the fixture passes for
    // its view, because this test reads pixels back.
    Director& director = Director::get();
    director.setView(View::createOffscreen({64, 32}));
    director.setDesignSize({64, 32});
    const auto filled = [](Color color) {
        Scene* scene = Scene::create();
        scene->addChild(ColorLayer::create(color));
        return scene;
    };
    director.replaceScene(filled({255, 100, 0, 255}));
    director.turn(0.1f);
    director.replaceScene(filled({255, 200, 0, 255}), 1);
    // Starts the fade without using up any of its one second, so that the next turn lands exactly
    // in the middle.
    director.turn(0);
    director.turn(0.5f);

    int width = 0, height = 0;
    const auto pixels = director.renderer().readPixels(width, height);
    // Comes after the pixels are read but before the first ASSERT, which would leave the function
    // and the director still running.
    director.shutDown();
    ASSERT_EQ(pixels.size(), 64u * 32 * 4);
    // Red is 255 in both scenes and must stay so; a fade by way of black would be darker here.
    // Green is halfway between 100 and 200, at 150.
    EXPECT_NEAR(pixels[0], 255, 2);
    EXPECT_NEAR(pixels[1], 150, 2);
}

TEST_F(SceneTest, TimersKeepTheirPromises)
{
    Scene* scene = start();
    int once = 0, repeated = 0, ignored = 0;
    // A named std::function lets the lambda pass itself on by reference. It has to outlive the
    // timers that it starts.
    std::function<void(float)> again = [&](float) {
        // A one-shot may schedule the same key again from inside.
        if (++once < 3)
            scene->scheduleOnce("once", 0.1f, again);
    };
    scene->scheduleOnce("once", 0.1f, again);
    // The key is still taken for this scene, so this request is dropped and the first callback
    // stays.
    scene->scheduleOnce("once", 0.1f, [&](float) { ++ignored; });
    scene->schedule("second", 1, [&](float since) {
        ++repeated;
        // Checked at the second run too, so time spent paused or in the background must not be
        // handed to the callback.
        EXPECT_NEAR(since, 1, 0.02f);
    });
    // One second: the one-shot runs near 0.1, 0.2 and 0.3 s, the repeating timer once.
    turns(60);
    EXPECT_EQ(once, 3);
    EXPECT_EQ(ignored, 0);
    EXPECT_EQ(repeated, 1);

    auto& director = Director::get();
    // Three ways to stand still: the scene's own timers, the whole game, the loop. Each lasts 100
    // frames, about 1.7 s, so a timer that counted on would show a second run.
    Scheduler::get().pause(scene);
    turns(100);
    Scheduler::get().resume(scene);
    director.pause();
    turns(100);
    director.resume();
    director.stopLoop();
    turns(100);
    director.startLoop();
    // The time in the background does not count.
    director.turn(50);
    EXPECT_EQ(repeated, 1);
    turns(60);
    EXPECT_EQ(repeated, 2);
}

TEST_F(SceneTest, APauseHoldsTheGameButNotThePauseScreen)
{
    Scene* scene = start();
    auto& director = Director::get();
    scene->schedule("t", 0, [&](float) { story += "timer "; });
    scene->runAction(repeatForever(call([&] { story += "action "; })));
    auto finger = std::make_shared<TouchListener>();
    // The comma yields false after the text is added: the listener hears the finger but does not
    // claim it.
    finger->began = [&](const Touch&) { return story += "touch ", false; };
    director.input().add(scene, finger);
    director.pause();
    runOnMainThread([&] { story += "posted "; });
    director.input().touch(0, TouchPhase::began, {5, 5});
    turns(1);
    // Touch and posted work pass through a pause, timer and action do not. The touch comes first
    // although it was sent after the post.
    EXPECT_EQ(story, "touch posted ");
    director.resume();
    turns(1);
    EXPECT_EQ(story, "touch posted timer action ");
}

TEST_F(SceneTest, OnlyTimersThatAskForItRunOutsideTheScene)
{
    start();
    // No parent owns the node yet, so the test has to hold it.
    const Ptr<Node> node(Node::create());
    auto& scheduler = Scheduler::get();
    // The closing true asks to run outside a scene. The plain scheduleOnce below does not ask, and
    // waits until its node has entered.
    scheduler.schedule(node.get(), {"tips", 0, forEver, 0, true}, [&](float) { story += "tip "; });
    node->scheduleOnce("rests", 0, [&](float) { story += "rested "; });
    turns(1);
    EXPECT_EQ(story, "tip ");
    scheduler.unschedule(node.get(), "tips");
    Director::get().getRunningScene()->addChild(node.get());
    turns(1);
    EXPECT_EQ(story, "tip rested ");
}

TEST_F(SceneTest, ActionsRunInOrderAndDieWithTheirNode)
{
    Scene* scene = start();
    Node* node = Node::create();
    // It waits for its node to enter.
    node->runAction(sequence({call([&] { story += "a"; }), delay(0), moveBy(0.5f, {100, 0}),
                              call([&] { story += "b"; }), repeat(call([&] { story += "c"; }), 2),
                              removeSelf(), call([&] { story += "never"; })}));
    // Keeps the node alive after removeSelf, so that it can still be examined. The count of 1 at
    // the end shows that neither scene nor actions hold on to it.
    const Ptr<Node> held(node);
    turns(5);
    EXPECT_EQ(story, "");
    scene->addChild(node);
    // 15 turns are 0.25 s, half of the move: 100 * 0.25 / 0.5 = 50.
    turns(15);
    EXPECT_EQ(story, "a");
    EXPECT_NEAR(node->getPositionX(), 50, 1);
    // Passes the end of the move. What follows takes no time and runs at once, up to removeSelf,
    // which ends the sequence before its last call.
    turns(16);
    EXPECT_EQ(story, "abcc");
    EXPECT_EQ(node->getParent(), nullptr);
    EXPECT_FLOAT_EQ(node->getPositionX(), 100);
    EXPECT_EQ(held->getReferenceCount(), 1);
}

TEST_F(SceneTest, StoppingWhatDoesNotRunIsHarmless)
{
    Scene* scene = start();
    scene->runAction(delay(1), 1);
    scene->stopActionByTag(1);
    scene->stopActionByTag(1);
    EXPECT_EQ(scene->countActions(), 0u);
}

TEST_F(SceneTest, FrontmostListenerSwallowsAFingerAndAlwaysSeesItsEnd)
{
    Scene* scene = start();
    auto& input = Director::get().input();
    const auto listen = [&](const char* name, int z, bool swallow) {
        Node* node = Node::create();
        scene->addChild(node, z);
        auto listener = std::make_shared<TouchListener>();
        // The listeners live on after listen() returns, so they copy note and name instead of
        // referring to its locals.
        const auto note = [this, name](const char* phase) { story += name + std::string(phase); };
        listener->began = [=](const Touch&) {
            note("+ ");
            return true;
        };
        listener->ended = [=](const Touch&) { note("- "); };
        listener->cancelled = [=](const Touch&) { note("x "); };
        listener->swallow = swallow;
        input.add(node, listener);
        return node;
    };
    listen("below", -1, false);
    Node* button = listen("button", 1, true);
    listen("overlay", 2, false);

    // Both fingers go from the highest z downwards: overlay lets them pass, button swallows them,
    // below hears nothing. Finger 2 stays down.
    input.touch(1, TouchPhase::began, {5, 5});
    input.touch(2, TouchPhase::began, {9, 9});
    input.touch(1, TouchPhase::ended, {5, 5});
    turns(1);
    EXPECT_EQ(story, "overlay+ button+ overlay+ button+ overlay- button- ");

    // Its node goes while the other finger is still down.
    story.clear();
    // The button is cancelled at once, without a turn, and only for finger 2, since finger 1 has
    // ended.
    button->removeFromParent();
    EXPECT_EQ(story, "buttonx ");
    input.touch(3, TouchPhase::began, {5, 5});
    turns(1);
    EXPECT_EQ(story, "buttonx overlay+ below+ ");
    story.clear();
    // Overlay still holds fingers 2 and 3 and is cancelled twice, below holds only finger 3.
    Director::get().replaceScene(Scene::create());
    turns(1);
    EXPECT_EQ(story, "overlayx overlayx belowx ");
}

TEST_F(SceneTest, OnePressOfTheBackKeyReachesOneLayer)
{
    Scene* scene = start();
    // Both have the same z, so the one added last lies in front and hears the key first.
    for (const char* name : {"screen", "pop-up"}) {
        Node* node = Node::create();
        scene->addChild(node);
        auto listener = std::make_shared<KeyListener>();
        listener->released = [this, name, node](Key, KeyEvent& event) {
            story += name;
            event.stop();
            node->removeFromParent();
        };
        Director::get().input().add(node, listener);
    }
    // The first press removes the pop-up, the second the screen, and the third finds nobody, so
    // the text stays as it was.
    for (const char* expected : {"pop-up", "pop-upscreen", "pop-upscreen"}) {
        Director::get().input().key(Key::back, true);
        Director::get().input().key(Key::back, false);
        turns(1);
        EXPECT_EQ(story, expected);
    }
}

TEST_F(SceneTest, EventsReachWhoeverIsStillListening)
{
    auto& events = CustomEvents::get();
    // Declared ahead of the first listener, which captures it by reference and reads it only
    // during the dispatch, when it has been filled.
    CustomEventHandle second;
    events.add("e", [&](const CustomEvent& event) {
        story += std::to_string(*static_cast<int*>(event.data));
        // Changes the list while it is being walked: the removed listener must not be called any
        // more, and the one added must not join this dispatch.
        events.remove(second);
        events.add("e", [&](const CustomEvent&) { story += "late"; });
    });
    second = events.add("e", [&](const CustomEvent&) { story += "removed"; });
    int number = 7;
    events.dispatch("e", &number);
    EXPECT_EQ(story, "7");
    events.removeAll();
    events.dispatch("e", &number);
    EXPECT_EQ(story, "7");
}

TEST_F(SceneTest, AListenerMayRemoveItself)
{
    Scene* scene = start();
    bool whole = true;
    const auto leave = [&](Node* node) {
        // Watches the node without holding it. Should the node die inside its own callback, whole
        // turns false; the sender has to keep it alive until the callback returns.
        const Weak<Node> life(node);
        node->removeFromParent();
        whole = whole && life;
    };
    Node* listener = Node::create();
    Node* observer = Node::create();
    scene->addChild(listener);
    scene->addChild(observer);
    auto& events = CustomEvents::get();
    events.add(
        "e", [=](const CustomEvent&) { leave(listener); }, listener);
    auto& notes = NotificationCentre::get();
    notes.addObserver(observer, "n", [=](Ref*) { leave(observer); });
    turns(1);
    events.dispatch("e");
    notes.post("n");
    notes.removeObserver(observer);
    EXPECT_TRUE(whole);
    EXPECT_TRUE(scene->getChildren().empty());
}

TEST_F(SceneTest, PlacesFollowAnchorScaleAndRotation)
{
    const Ptr<Node> parent(Node::create()), child(Node::create());
    parent->setPosition(100, 50);
    parent->setScale(2, 2);
    parent->addChild(child.get());
    child->setContentSize({40, 20});
    child->setAnchorPoint({0.5f, 0.5f});
    child->setPosition(10, 10);
    child->setRotation(90);
    // Clockwise: the right end points down.
    const Vec2 right = child->convertToWorldSpace({40, 10});
    EXPECT_NEAR(right.x, 120, 1e-3);
    EXPECT_NEAR(right.y, 30, 1e-3);
    // The box is in the parent's units, so the quarter turn swaps 40 and 20 but the parent's scale
    // of 2 does not count.
    const Rect box = child->getBoundingBox();
    EXPECT_NEAR(box.width, 20, 1e-3);
    EXPECT_NEAR(box.height, 40, 1e-3);
    EXPECT_TRUE(child->hit({120, 40}));
    child->setScaleX(0);
    // This is where the anchor itself lies, 2 * (10, 10) + (100, 50). A node without width is not
    // hit even there.
    EXPECT_FALSE(child->hit({120, 70}));
}
