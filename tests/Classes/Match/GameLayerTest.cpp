// The match under the player's thumbs.

#include "Classes/Match/GameLayer.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Goals/TutorialTools.h"
#include "Classes/Match/MatchModes.h"
#include "Classes/Match/PauseLayer.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/Match/PreLoadAIWithPhysicalEnergy.h"
#include "Classes/Match/TryAgainLayer.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/Screen.h"
#include "engine/base/Events.h"
#include "engine/render/Texture.h"
#include "tests/Classes/Screens.h"

#include <functional>

using namespace engine;

namespace {

struct GameLayerTest : Screens {
    GameLayer* game = nullptr;

    void SetUp() override
    {
        Screens::SetUp();
        m_screenSize = {1136, 640};
        Global::In().setOffLineMode(true);
        Global::In().initPlayerData();
        Global::In().m_gameMode = GameMode::offline;
        Global::In().checkHitAreaConfig();
        PlayerAnimate::initAnimationData();
        PreLoadAIWithPhysicalEnergy::saveAIId(5, 5, 5)->initLocalAIData();
        game = GameLayer::create();
        show(createScene(game));
        frames(240);
        ASSERT_EQ(match().getNextHitter(), &player()) << "the player serves first";
    }

    static void frames(int count)
    {
        for (int i = 0; i < count; ++i)
            Director::get().turn(1 / 60.0f, false);
    }
    MatchSimulation& match() { return *game->getMatch(); }
    PlayerControl& player() { return *match().getControl(StandSide::left); }
    float x() { return player().getPosition().x; }

    void finger(int id, TouchPhase phase, const char* button)
    {
        Node* node = find(button);
        ASSERT_TRUE(node) << button;
        Director::get().input().touch(id, phase, middleOf(node));
    }
    void tap(const char* button)
    {
        finger(9, TouchPhase::began, button);
        finger(9, TouchPhase::ended, button);
    }
    // He only serves, as long as nobody returns it.
    void playUntil(const std::function<bool()>& reached)
    {
        for (int i = 0; i < 20000 && !reached(); ++i) {
            if (i % 360 == 0)
                tap("hitLong");
            frames(1);
        }
        EXPECT_TRUE(reached());
    }
    // Which way he goes by now: -1, 0 or 1.
    int way()
    {
        frames(1);
        const float before = x();
        frames(1);
        return (x() > before) - (x() < before);
    }
};

TEST_F(GameLayerTest, aTouchShowsInTheNextFrame)
{
    const float before = x();
    finger(0, TouchPhase::began, "leftBtn");
    frames(1);
    EXPECT_LT(x(), before);
    finger(0, TouchPhase::ended, "leftBtn");
    tap("hitLong");
    frames(1);
    EXPECT_TRUE(player().isBusy());
}

TEST_F(GameLayerTest, oneThumbRunsWhileTheOtherStrikes)
{
    finger(0, TouchPhase::began, "leftBtn");
    frames(5);
    finger(1, TouchPhase::began, "hitLong");
    frames(20);
    EXPECT_EQ(match().getRallyState(), RallyState::flying);
    finger(1, TouchPhase::ended, "hitLong");
    frames(30);
    EXPECT_EQ(way(), -1) << "after the stroke he runs on";
}

TEST_F(GameLayerTest, theLastThumbOnAPadDecides)
{
    finger(0, TouchPhase::began, "leftBtn");
    EXPECT_EQ(way(), -1);
    finger(1, TouchPhase::began, "rightBtn");
    EXPECT_EQ(way(), 1);
    finger(1, TouchPhase::ended, "rightBtn");
    EXPECT_EQ(way(), -1);
    finger(0, TouchPhase::moved, "rightBtn");
    EXPECT_EQ(way(), 1) << "a thumb that slides over turns him";
    // The phone takes the touch away: a call, or a gesture of the system.
    finger(0, TouchPhase::cancelled, "rightBtn");
    EXPECT_EQ(way(), 0);
}

TEST_F(GameLayerTest, aHeldPadCountsInEveryRound)
{
    game = GameLayer::create();
    show(createScene(game));
    frames(60);
    finger(0, TouchPhase::began, "leftBtn");
    const float before = x();
    for (int i = 0; i < 200 && x() >= before; ++i)
        frames(1);
    EXPECT_LT(x(), before) << "pressed before the match began";
    match().roundStartInit(StandSide::left);
    frames(3);
    EXPECT_EQ(way(), -1);
}

TEST_F(GameLayerTest, keysPlayLikeThumbs)
{
    Input& input = Director::get().input();
    input.key(Key::rightArrow, true);
    EXPECT_EQ(way(), 1);
    input.key(Key::rightArrow, false);
    input.key(Key::a, true);
    EXPECT_EQ(way(), -1);
    input.key(Key::d, true);
    EXPECT_EQ(way(), 1);
    input.key(Key::d, false);
    EXPECT_EQ(way(), -1) << "the key that is still held";
    input.key(Key::a, false);
    EXPECT_EQ(way(), 0);

    NotificationCentre::get().post("pause");
    frames(20);
    input.key(Key::k, true);
    tap("continueBtn");
    frames(2);
    EXPECT_FALSE(player().isBusy()) << "a key in the pause is not saved up";
    input.key(Key::k, true);
    frames(1);
    EXPECT_TRUE(player().isBusy());
}

TEST_F(GameLayerTest, aPausedMatchStandsStillAndGoesOnWhereItWas)
{
    NotificationCentre::get().post("pause");
    NotificationCentre::get().post("pause");
    frames(20);
    const float before = x();
    finger(0, TouchPhase::began, "leftBtn");
    frames(10);
    EXPECT_EQ(x(), before) << "nothing under the pause reacts";
    finger(0, TouchPhase::ended, "leftBtn");
    tap("continueBtn");
    frames(2);
    EXPECT_FALSE(find("continueBtn")) << "two notes open one pause";
    finger(0, TouchPhase::began, "leftBtn");
    EXPECT_EQ(way(), -1);
}

TEST_F(GameLayerTest, aThumbThatComesDownInThePauseCountsAfterIt)
{
    NotificationCentre::get().post("pause");
    frames(20);
    finger(0, TouchPhase::began, "leftBtn");
    frames(2);
    Director::get().input().key(Key::back, true);
    Director::get().input().key(Key::back, false);
    frames(2);
    ASSERT_FALSE(find("continueBtn"));
    EXPECT_EQ(way(), -1);
    finger(0, TouchPhase::ended, "leftBtn");
    EXPECT_EQ(way(), 0);
}

TEST_F(GameLayerTest, theMatchKeepsItsSpeedOnEveryPhone)
{
    const struct {
        const char* name;
        float seconds;
        int shown, played;
    } phones[] = {
        {"30 Hz", 1 / 30.0f, 30, 60},
        {"60 Hz, unevenly", 1 / 59.0f, 60, 60},
        {"120 Hz", 1 / 120.0f, 120, 60},
        {"a second's hang isn't made up for", 1, 1, 6},
        {"and leaves nothing over", 1 / 60.0f, 1, 1},
    };
    finger(0, TouchPhase::began, "leftBtn");
    frames(20);
    for (const auto& phone : phones) {
        player().setPosition(440, Court::ground);
        const float before = x();
        for (int i = 0; i < phone.shown; ++i)
            game->update(phone.seconds);
        const float speed = player().getData().speedBack + player().getData().accelerationBack;
        EXPECT_NEAR(std::min(before - x(), 300.0f), std::min(speed * phone.played, 300.0f),
                    speed * 1.1f)
            << phone.name;
    }
}

TEST_F(GameLayerTest, givingUpEndsTheMatchOnce)
{
    const int rounds = preferences().getInt("roundsTotal");
    tap("pauseBtn");
    frames(20);
    tap("quitBtn");
    tap("quitBtn");
    frames(2);
    EXPECT_TRUE(find("resultText"));
    EXPECT_EQ(preferences().getInt("roundsTotal"), rounds + 1);
    EXPECT_FALSE(Director::get().isPaused());
    NotificationCentre::get().post("pause");
    frames(2);
    EXPECT_FALSE(find("continueBtn")) << "a result can't be paused";
}

TEST_F(GameLayerTest, everyRallyNamesItsWinner)
{
    const MatchScore& score = match().getScore();
    const auto points = [&] {
        return score.getPoints(StandSide::left) + score.getPoints(StandSide::right);
    };
    const auto words = [this] { return find("pointTxt"); };
    playUntil([&] { return points() == 1; });
    ASSERT_TRUE(words());
    EXPECT_EQ(words()->getPositionX() < m_screenSize.width / 2,
              score.getPoints(StandSide::left) == 1);
    frames(100);
    EXPECT_FALSE(words()) << "gone before the next serve";
}

TEST_F(GameLayerTest, whoServesWithASmashIsToldHowAtOnce)
{
    tap("smashBtn");
    frames(2);
    EXPECT_TRUE(find("TipsText"));
}

TEST_F(GameLayerTest, aNewcomerWhoWaitsIsToldHowToServe)
{
    EXPECT_FALSE(find("TipsText"));
    frames(180);
    ASSERT_TRUE(find("TipsText"));
    tap("hitLong");
    frames(60);
    EXPECT_FALSE(find("TipsText"));
}

TEST_F(GameLayerTest, whatIsWonOrLostCantBeGivenUp)
{
    const MatchScore& score = match().getScore();
    playUntil([&] { return score.getSetNumber() == 2; });
    tap("pauseBtn");
    frames(20);
    EXPECT_FALSE(find("continueBtn"));
    playUntil([this] { return match().isDecided(); });
    // The pause may have opened a moment before the last point.
    for (const GameMode mode : {GameMode::offline, GameMode::levelActivity})
        getMatchMode(mode).giveUp(*game);
    frames(2);
    EXPECT_FALSE(find("resultText"));
    frames(130);
    EXPECT_TRUE(find("resultText"));
}

TEST_F(GameLayerTest, aLostSetGoesOnForAVideoBeforeAQuietCrowd)
{
    phone->answer("hasVideoWithPage", true);
    playUntil([this] { return match().isDecided(); });
    const MatchScore& score = match().getScore();
    const int lost = score.getPoints(StandSide::right);
    frames(150);
    ASSERT_TRUE(find("yesBtn"));
    EXPECT_FALSE(find("CloseBtn")->isVisible()) << "he thinks about it first";
    tap("yesBtn");
    frames(2);
    ADSdk::getInstance().m_videoCallBack();
    frames(200);
    EXPECT_FALSE(find("yesBtn"));
    EXPECT_FALSE(match().isDecided());
    EXPECT_EQ(score.getPoints(StandSide::right), lost - 2);
    auto* crowd = dynamic_cast<LoadEffect*>(find("crowd")->getChildren().front());
    ASSERT_TRUE(crowd);
    EXPECT_EQ(crowd->getCurAnimation(), "Quiet_Loop");
}

TEST_F(GameLayerTest, whoDrankIsReadyForTheServe)
{
    phone->answer("hasVideoWithPage", true);
    playUntil([this] { return match().isDecided(); });
    frames(200);
    auto* offer = dynamic_cast<TryAgainLayer*>(game->getChildren().back());
    ASSERT_TRUE(offer);
    const float energy = player().getData().energyPerFrame;
    offer->retryCallback(true);
    offer->removeFromParent();
    EXPECT_GT(player().getData().energyPerFrame, energy);
    EXPECT_FALSE(match().isDecided()) << "the first booster comes without a drink";
    frames(200);
    playUntil([this] { return match().isDecided(); });
    frames(200);
    offer = dynamic_cast<TryAgainLayer*>(game->getChildren().back());
    ASSERT_TRUE(offer);
    offer->retryCallback(true);
    frames(150);
    auto* figure = dynamic_cast<PlayerAnimate*>(find("leftFigure"));
    ASSERT_TRUE(figure);
    EXPECT_EQ(figure->getCurrentType(), GameAnimationType::ready);
}

TEST_F(GameLayerTest, aMatchLeavesNothingBehind)
{
    const auto playOne = [this] {
        game = GameLayer::create();
        show(createScene(game));
        frames(240);
        playUntil([this] { return match().isDecided(); });
        show(Scene::create());
        frames(2);
        // Which pictures a match has needed is luck, and they stay until they are in the way.
        Pictures::get().removeUnused();
    };
    playOne();
    const long objects = Ref::liveCount();
    const std::size_t listeners = Director::get().input().count();
    playOne();
    EXPECT_EQ(Ref::liveCount(), objects);
    EXPECT_EQ(Director::get().input().count(), listeners);
}

} // namespace
