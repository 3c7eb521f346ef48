// The scripted first match, as somebody meets it who does only what he is shown.

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Goals/TutorialTools.h"
#include "Classes/Match/GameLayer.h"
#include "Classes/Match/GameUI.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/Screen.h"
#include "Classes/Scenes/Tutorial/TutorialSystem.h"
#include "engine/base/Random.h"
#include "tests/Classes/AnsweringServer.h"

#include <random>

using namespace engine;

namespace {

constexpr int second = 60;

// He reacts after a third of a second, give or take a sixth. What the hand points at, he presses:
// an arrow for as long as the board asks for it, a button once.
class Learner {
public:
    Learner(Scene* scene, int seed) : scene(scene), luck(static_cast<unsigned>(seed)) {}

    // Once a frame
    void look()
    {
        const Sight now = see();
        if (now.place != sight.place || now.words != sight.words)
            due = frame + 20 + int(luck() % 21) - 10;
        sight = now;
        if (frame++ < due)
            return;
        Input& input = Director::get().input();
        if (down && (!isOnArrow(*down) ? frame > pressed + 6 : sight.words != pressedFor)) {
            input.touch(0, TouchPhase::ended, *down);
            down.reset();
            due = frame + 20;
        } else if (!down && sight.place) {
            down = sight.place;
            input.touch(0, TouchPhase::began, *down);
            pressed = frame;
            pressedFor = sight.words;
        }
    }

private:
    struct Sight {
        std::optional<Vec2> place;
        std::string words;
    };
    Sight see() const
    {
        Sight seen;
        if (const auto* words = findOfKind<Text>(scene, "info"); words && words->isShown())
            seen.words = words->getString();
        Node* hand = findByName(scene, "finger");
        Node* bubble = findByName(scene, "TipsText");
        Node* button = findByName(scene, "button");
        if (button && button->isShown())
            seen.place = TutorialBaseLayer::middleOf(button);
        else if (hand && hand->isShown())
            seen.place = hand->getParent()->convertToWorldSpace({0, 0});
        else if (bubble && bubble->isShown())
            // Its tail stands on the button.
            seen.place = bubble->getParent()->convertToWorldSpace({0, 0}) - Vec2{0, 50};
        return seen;
    }
    static bool isOnArrow(Vec2 place) { return place.x < 420 && place.y < 190; }

    Scene* scene;
    std::mt19937 luck;
    int frame = 0, due = 0, pressed = 0;
    Sight sight;
    std::string pressedFor;
    std::optional<Vec2> down;
};

struct Tutorial : Answered {
    void SetUp() override
    {
        Answered::SetUp();
        m_screenSize = {1136, 640};
        MultiLanguageUtils::setCurrentLanguageType(MyLanguageType::en);
        Global::In().initPlayerData();
        server.isNewcomer = true;
        logIn();
    }
    void TearDown() override
    {
        TutorialSystem::destroyInstance();
        Answered::TearDown();
    }
    static void logIn()
    {
        UserDefaultNetDataCenter::preGetAllNetUserDefault({});
        pass(0.1f);
        TutorialSystem::In().init();
    }
    void begin()
    {
        TutorialSystem::switchInGamelayer();
        pass(0.8f);
        scene = Director::get().getRunningScene();
    }
    static int step() { return TutorialSystem::In().TutorialProgress; }
    // How many seconds he needed for the whole lesson; 0 when he got stuck.
    int learn(int seed)
    {
        srand48(seed);
        begin();
        Learner learner(scene, seed);
        for (int frames = 0; frames < 180 * second; ++frames) {
            learner.look();
            pass(0);
            if (step() == TutorialSystem::justFinished)
                return frames / second;
        }
        return 0;
    }
    void playTo(int wanted)
    {
        Learner learner(scene, 1);
        for (int frames = 0; frames < 180 * second && step() < wanted; ++frames) {
            learner.look();
            pass(0);
        }
        ASSERT_EQ(step(), wanted);
    }
};

} // namespace

// Every repetition plays with other luck: --gtest_repeat=1000
TEST_F(Tutorial, WhoDoesWhatHeIsShownLearnsItInTime)
{
    static int seed = 0, slowest = 0;
    const int seconds = learn(++seed);
    ASSERT_GT(seconds, 0) << "stuck at step " << step() << " with seed " << seed;
    EXPECT_EQ(server.asked("401").back(), R"({"tutorial2019Finished":true})");
    slowest = std::max(slowest, seconds);
    std::printf("%d seconds, at most %d\n", seconds, slowest);
}

TEST_F(Tutorial, LeavingItAtAnyMomentLeadsSomewhere)
{
    // Whoever ended the game in the middle begins anew.
    begin();
    playTo(TutorialScript::longStroke);
    TutorialSystem::destroyInstance();
    logIn();
    EXPECT_EQ(step(), 0);

    // The way out is open at every step, and doesn't close when the server can't be reached.
    begin();
    playTo(TutorialScript::runForward);
    server.answer("401", "{}", 100);
    tap("label");
    pass(1);
    EXPECT_EQ(step(), TutorialScript::runForward);
    if (find("YES")) {
        tap("YES");
        pass(1);
    }
    server.answer("401", R"({"status":true})");
    tap("label");
    pass(0.2f);
    EXPECT_EQ(step(), TutorialSystem::justFinished);
}

TEST_F(Tutorial, TheLastPageComesBackWhenTheServerDidNotHearOfIt)
{
    begin();
    playTo(TutorialSystem::over);
    pass(3.5f);
    server.answer("401", "{}", 100);
    tap("button");
    // The coins fly first.
    for (int i = 0; i < 20 && !find("button"); ++i)
        pass(0.5f);
    EXPECT_EQ(step(), TutorialSystem::over);
    EXPECT_TRUE(find("button"));
}

// Strokes that a level brings are learned in a ranked match, the same way.
TEST_F(Tutorial, LaterLessonsAreSolvedByWhatTheySay)
{
    static int seed = 0;
    ++seed;
    for (const int level : {7, 10}) {
        srand48(seed);
        TutorialSystem::In().TutorialProgress = TutorialSystem::done;
        UserDefaultNetDataCenter::setDataForKeyLocal("middleHitTeached", Value(level == 10));
        data().getUserInfoPtr_forNetwork()->Level = level;
        Global::In().m_gameMode = GameMode::ranked;
        Global::In().checkHitAreaConfig();
        Global::In().m_opponent = std::make_shared<CharacterData>();
        Global::In().m_opponent->initAIData(5, 0);
        GameLayer* game = GameLayer::create();
        show(createScene(game));
        pass(4);
        const MatchSimulation& match = *game->getMatch();
        ASSERT_EQ(match.getLesson(), level == 7 ? Lesson::middleHit : Lesson::qualityHit);
        Learner learner(scene, seed);
        const auto isSolved = [&] {
            return level == 7 ? match.getScore().getPoints(StandSide::left) >= 2
                              : match.isQualityHitDone();
        };
        int frames = 0;
        for (; frames < 90 * second && !isSolved(); ++frames) {
            learner.look();
            pass(0);
        }
        EXPECT_TRUE(isSolved()) << "level " << level << ", seed " << seed;
    }
}
