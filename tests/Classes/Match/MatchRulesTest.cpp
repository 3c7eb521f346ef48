#include "Classes/Match/MatchStart.h"
#include "Classes/Match/Simulation/AIControl.h"
#include "Classes/Match/Simulation/BirdieSpeed.h"
#include "Classes/Match/Simulation/FrameActCenter.h"
#include "Classes/Match/Simulation/GameClientServer.h"
#include "tests/Classes/GameData.h"

namespace {

using enum HitAreaHeight;
using enum HitQuality;

TEST(BirdieSpeed, GoodStrokesInARowSpeedTheRallyUp)
{
    HitAreas areas;
    for (auto& row : areas.speed.values)
        row = {1, 1, 1, 2};
    for (auto& row : areas.addedSpeed.values)
        row = {0.01f, 0.01f, 0.1f, 0.2f};
    for (auto& row : areas.maxSpeed.values)
        row.fill(1.45f);
    for (auto& row : areas.minSpeed.values)
        row.fill(1);

    const struct {
        const char* name;
        ActType act;
        HitQuality quality;
        bool threat;
        float speed;
    } strokes[] = {
        {"the first one", ActType::hitLong, good, false, 1},
        {"good again", ActType::hitLong, good, false, 1.1f},
        {"perfect, which is twice as fast itself", ActType::hitShort, perfect, false, 2.6f},
        {"good after perfect keeps it", ActType::hitLong, good, false, 1.3f},
        {"never above the limit", ActType::hitLong, perfect, false, 2.9f},
        {"but for a threat", ActType::hitLong, perfect, true, 3.19f},
        {"a bad one starts anew", ActType::hitLong, badBack, false, 1},
        {"good after bad, too", ActType::hitLong, good, false, 1},
        {"good again", ActType::hitLong, good, false, 1.1f},
        {"a smash has its own speed", ActType::smash, good, true, 1},
        {"and starts anew", ActType::hitLong, good, false, 1},
    };
    BirdieSpeed speed(areas);
    for (const auto& s : strokes)
        EXPECT_NEAR(speed.caculateSpeed(s.act, middle, s.quality, s.threat), s.speed, 0.001f)
            << s.name;
}

TEST(GameClientServer, OnlyARepeatedCommandIsDropped)
{
    GameClientServer commands;
    for (const int act : {-1, -1, 0, -1})
        commands.pushAct(static_cast<ActType>(act), StandSide::left);
    std::vector<int> taken;
    while (commands.hasAct(StandSide::left))
        taken.push_back(static_cast<int>(commands.takeAct(StandSide::left)));
    EXPECT_EQ(taken, (std::vector{-1, 0, -1}));
}

TEST(FrameActCenter, ActsRunInTheirFrame)
{
    FrameActCenter center;
    std::string ran;
    const auto say = [&](const char* what) { return [&ran, what] { ran += what; }; };
    center.pushFrameAct(&center, 0, say("now "), "");
    center.pushFrameAct(&center, 2, say("later "), "a");
    center.pushFrameAct(&center, 2, say("gone "), "b");
    center.pushFrameAct(
        &center, 1,
        [&] {
            ran += "one ";
            center.pushFrameAct(&center, 0, say("next "), "");
            center.removeActFrom(&center, "b");
        },
        "");
    center.run();
    EXPECT_EQ(ran, "now ");
    center.run();
    EXPECT_EQ(ran, "now one ");
    center.run();
    EXPECT_EQ(ran, "now one later next ");

    // A new match may begin in the middle of a run.
    center.pushFrameAct(
        &center, 0, [&] { center.clear(); }, "");
    center.pushFrameAct(&center, 0, say("old "), "");
    center.run();
    center.run();
    EXPECT_EQ(ran, "now one later next ");
}

// A match between two who do nothing by themselves.
struct OnCourt : GameData, MatchListener {
    std::unique_ptr<MatchSimulation::Assets> assets;
    std::unique_ptr<MatchSimulation> match;
    MatchSetup setup;
    std::vector<Stroke> strokes;
    int decoys = 0;
    std::vector<bool> held;

    void SetUp() override
    {
        GameData::SetUp();
        engine::files().setSearchPaths({"ResourcesV300"});
        assets = loadMatchAssets();
        setup.left.perfectThreatRate = setup.right.perfectThreatRate = 0;
    }
    void start()
    {
        match = std::make_unique<MatchSimulation>(setup, *assets, *this);
        match->startGame();
        frames(30);
    }
    void frames(int count)
    {
        while (count-- > 0)
            match->step();
    }
    PlayerControl& who(StandSide side) { return *match->getControl(side); }
    PlayerControl& left() { return who(StandSide::left); }
    PlayerControl& right() { return who(StandSide::right); }
    // He stands right and strikes as soon as it is in reach.
    bool returns(StandSide side, ActType act = ActType::hitLong)
    {
        PlayerControl& hitter = who(side);
        const auto before = strokes.size();
        for (int i = 0; i < 300 && strokes.size() == before; ++i) {
            const engine::Vec2 birdie = match->preGetBirdiePos(6);
            const bool own = (birdie.x - 568) * -sign(side) > 100;
            if (own && birdie.y < 480 && !hitter.isBusy()) {
                hitter.setPosition(birdie.x - 70 * sign(side), Court::ground);
                hitter.pushNextAction(act);
            }
            match->step();
        }
        return strokes.size() > before;
    }

    void struck(const Stroke& stroke) override { strokes.push_back(stroke); }
    void decoysFly() override { ++decoys; }
    void birdieHeld(bool on) override { held.push_back(on); }
};

TEST_F(OnCourt, OnlyTheNextHitterMeetsTheShuttle)
{
    start();
    right().pushNextAction(ActType::hitLong);
    frames(20);
    EXPECT_TRUE(strokes.empty()) << "it is not his serve";
    left().pushNextAction(ActType::hitLong);
    frames(20);
    ASSERT_EQ(strokes.size(), 1u);
    left().setPosition(400, Court::ground);
    match->hitBirdie(left(), 500, ActType::hitLong, low, good);
    EXPECT_EQ(strokes.size(), 1u) << "nobody strikes twice";
    ASSERT_TRUE(returns(StandSide::right));
    EXPECT_EQ(match->getNextHitter(), &left());
    frames(300);
    EXPECT_EQ(match->getScore().getPoints(StandSide::right), 1);
}

TEST_F(OnCourt, TirednessSpoilsStrokes)
{
    const struct {
        const char* name;
        float endurance;
        bool isFresh, isBad;
    } cases[] = {
        {"fresh", 100, true, false}, {"tired", 30, false, false}, {"exhausted", 10, false, true}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        strokes.clear();
        setup.left.recovery = 0;
        start();
        left().pushNextAction(ActType::hitLong);
        frames(20);
        ASSERT_TRUE(returns(StandSide::right));
        left().costEndurance(left().getEnduranceShown() - c.endurance);
        ASSERT_TRUE(returns(StandSide::left));
        EXPECT_EQ(strokes.back().quality == perfect, c.isFresh);
        EXPECT_EQ(isBad(strokes.back().quality), c.isBad);
    }
}

TEST_F(OnCourt, SkillsOfTheShuttle)
{
    const auto serveWith = [&](SkillType skill) {
        strokes.clear();
        setup.left.skill = skill;
        start();
        left().pushNextAction(ActType::hitLong);
        frames(20);
        left().costSkill(-100);
    };
    serveWith(SkillType::multi);
    ASSERT_TRUE(returns(StandSide::right));
    ASSERT_TRUE(left().isSkillActive());
    ASSERT_TRUE(returns(StandSide::left));
    EXPECT_EQ(decoys, 1);
    EXPECT_TRUE(match->getDecoy(0) && match->getDecoy(1));
    EXPECT_EQ(strokes.back().height, low) << "whatever height it was met at";

    held.clear();
    serveWith(SkillType::slowDown);
    ASSERT_TRUE(returns(StandSide::right));
    frames(100);
    EXPECT_EQ(held, std::vector{true});
    const float x = match->getBirdie().x;
    frames(5);
    EXPECT_EQ(match->getBirdie().x, x);
    left().setPosition(x - 70, Court::ground);
    left().pushNextAction(ActType::hitLong);
    frames(20);
    EXPECT_EQ(held, (std::vector{true, false})) << "his stroke lets it go";

    held.clear();
    serveWith(SkillType::slowDown);
    ASSERT_TRUE(returns(StandSide::right));
    frames(600);
    EXPECT_EQ(held, (std::vector{true, false})) << "or the end of the skill";
    EXPECT_EQ(match->getScore().getPoints(StandSide::right), 1);
}

TEST_F(OnCourt, TheMachineShootsWithoutAnOpponent)
{
    setup.isTraining = true;
    match = std::make_unique<MatchSimulation>(setup, *assets, *this);
    match->startGame();
    for (const bool isShort : {true, false}) {
        match->serveBall({898, 190}, isShort);
        EXPECT_TRUE(returns(StandSide::left));
        EXPECT_EQ(match->getNextHitter(), nullptr);
        frames(200);
    }
    EXPECT_EQ(match->getScore().getPoints(StandSide::right), 0);
    EXPECT_EQ(left().getEnduranceShown(), 100);
}

TEST_F(OnCourt, ALostLastSetGoesOnTwoPointsCloser)
{
    setup.sets = 1;
    setup.points = 5;
    start();
    const auto lose = [&] {
        match->setLanded();
        match->roundStartInit(StandSide::right);
        right().pushNextAction(ActType::hitLong);
        frames(400);
    };
    for (int i = 0; i < 5; ++i)
        lose();
    ASSERT_TRUE(match->isDecided());
    match->retryLastSet();
    EXPECT_FALSE(match->isDecided());
    frames(152);
    EXPECT_EQ(match->getScore().getPoints(StandSide::right), 3);
    EXPECT_EQ(match->getScore().getSets(StandSide::right), 0);
    lose();
    lose();
    EXPECT_TRUE(match->isDecided());
}

} // namespace
