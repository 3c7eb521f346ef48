// How matches have to go with the package's tables. `matchlab` prints the figures behind a failure.

#include "Classes/Career/WorldCupRules.h"
#include "Classes/Core/GameConfig.h"
#include "tools/matchlab/Lab.h"

#include <gtest/gtest.h>

#include <sstream>

namespace {

struct Balance : testing::Test {
    Lab lab;

    Tally meet(int left, int right, int matches)
    {
        return lab.play(lab.ofRank(left), lab.ofRank(right), right, Lab::levelAt(right), matches);
    }
};

TEST_F(Balance, EqualsPlayLongAndMixedRallies)
{
    for (int rank = 1; rank <= Lab::ranks; ++rank) {
        SCOPED_TRACE("rank " + std::to_string(rank));
        const Tally tally = meet(rank, rank, 8);
        EXPECT_GT(tally.rally(), 4);
        EXPECT_LT(tally.rally(), 14);
        // The weaker ones fail at what they only just reach.
        EXPECT_LT(tally.faults(), rank <= 8 ? 0.5 : 0.3);
        for (int kind = 0; kind < Tally::kinds; ++kind) {
            EXPECT_GT(tally.kindShare(kind), 0.015) << kind;
            EXPECT_LT(tally.kindShare(kind), 0.45) << kind;
        }
    }
}

// The first ranks play much alike.
TEST_F(Balance, AClearlyHigherRankWins)
{
    int wins = 0, matches = 0;
    for (int rank = 5; rank + 3 <= Lab::ranks; ++rank) {
        const Tally tally = meet(rank, rank + 3, 4);
        EXPECT_LE(tally.leftWins, 2) << rank;
        wins += tally.matches - tally.leftWins;
        matches += tally.matches;
    }
    EXPECT_GE(wins, 0.8 * matches);
}

TEST_F(Balance, WalkingAndStrikingBeatsTheWeakestButNotTheStrongest)
{
    const Participant weakest = Lab::ofStrength(1), strongest = Lab::ofStrength(100);
    EXPECT_GE(lab.play(lab.getPlayer(), weakest, 1, 1, 8, {.reactFrames = 24}).leftWins, 7);
    for (int level : {1, 8, 12})
        EXPECT_LE(lab.play(lab.getPlayer(), strongest, 10, level, 3).leftWins, 1) << level;
}

// His strength follows him, so that he has somebody to beat and somebody to fear.
TEST_F(Balance, OfflineANewcomerWinsEverySecondMatch)
{
    int beginners = 0, trainedLater = 0;
    for (int player = 0; player < 3; ++player) {
        beginners += lab.winsOffline(beginner, 1, player).back();
        trainedLater += lab.winsOffline(trained, 2, player).back();
    }
    EXPECT_GE(beginners, 10);
    EXPECT_LE(beginners, 21);
    EXPECT_LE(trainedLater, 27);
}

TEST_F(Balance, NobodyJumpsToHisPlaceBetweenRallies)
{
    MatchSetup setup = Lab::getSetup(lab.getPlayer(), Lab::ofRank(5), 5);
    Tally tally;
    MatchSimulation match(setup, lab.getAssets(8), tally);
    match.startGame();
    Walker walker(match, average);
    const std::array sides = {StandSide::left, StandSide::right};
    std::array<float, 2> before{};
    for (int frame = 0; !match.isDecided(); ++frame) {
        walker.play();
        match.step();
        for (int i = 0; i < 2; ++i) {
            const float x = match.getControl(sides[i])->getPosition().x;
            if (frame > 0) {
                ASSERT_LT(std::abs(x - before[i]), 15) << "side " << i << ", frame " << frame;
            }
            before[i] = x;
        }
    }
}

TEST_F(Balance, NoStrokeFliesFasterThanTheyAreMeasuredFor)
{
    for (int level : {1, 8, 12}) {
        const HitAreas& areas = lab.getAssets(level).tables.areas;
        for (int height = 0; height < 4; ++height)
            for (int quality = 0; quality < 4; ++quality)
                EXPECT_LE(areas.speed.values[height][quality] *
                              areas.maxSpeed.values[height][quality] * 1.1f,
                          1.601f)
                    << level << ' ' << height << ' ' << quality;
    }
}

struct PointTally : Tally {
    int won = 0;
    void rallyWon(StandSide winner) override { won += winner == StandSide::right; }
};

// Everything that a match does, and where everybody is all along.
struct Record : MatchListener {
    std::ostringstream text;

    void struck(const Stroke& s) override
    {
        text << "stroke " << sign(s.side) << int(s.act) << int(s.height) << int(s.quality) << '\n';
    }
    void scored(int left, int right, bool out) override
    {
        text << left << ':' << right << out << '\n';
    }

    static std::string of(Lab& lab, int seed)
    {
        Record record;
        MatchSetup setup = Lab::getSetup(Lab::ofRank(6), Lab::ofRank(7), 7);
        setup.seed = seed;
        MatchSimulation match(setup, lab.getAssets(12), record);
        match.startGame();
        for (int frame = 0; !match.isDecided(); ++frame) {
            match.step();
            if (frame % 20)
                continue;
            record.text << match.getBirdie().x << ' ' << match.getBirdie().y;
            for (StandSide side : {StandSide::left, StandSide::right}) {
                const PlayerControl& who = *match.getControl(side);
                record.text << ' ' << who.getPosition().x << ' ' << who.getEnduranceShown();
            }
            record.text << '\n';
        }
        return record.text.str();
    }
};

TEST_F(Balance, WhoHasHadHisLessonWinsHisFirstMatch)
{
    Tally tally;
    for (int seed = 0; seed < 40; ++seed) {
        MatchSetup setup = Lab::getSetup(lab.getPlayer(), lab.getFirstOpponent(), 1);
        setup.seed = seed;
        lab.play(setup, 1, pupil, tally);
    }
    EXPECT_GE(tally.leftShare(), 0.6);
}

// An average player needs two tries for his first final; the last ones are for who has improved.
TEST_F(Balance, FinalsAreWonInTheirOrder)
{
    struct Final {
        const char* name;
        MatchFormat format;
        int opponent, matches, least, most;
    };
    const int firstOfTheWorld = WorldCupRules::getOpponentStrength(0, 0, WorldCupRules::final);
    const Final finals[] = {
        {"Local Cup", tournamentFormat(0, 6), 1089, 24, 8, 18},
        {"first world cup", worldCupFormat(0, totalRounds), firstOfTheWorld, 24, 8, 18},
        {"Masters Cup", tournamentFormat(5, 6), 1589, 3, 0, 0},
    };
    for (const auto& [name, format, opponent, matches, least, most] : finals) {
        MatchSetup setup = lab.getCupSetup(format, Lab::getOpponent(opponent));
        Tally tally;
        for (setup.seed = 0; setup.seed < matches; ++setup.seed)
            lab.play(setup, 12, average, tally);
        EXPECT_GE(tally.leftWins, least) << name;
        EXPECT_LE(tally.leftWins, most) << name;
    }
}

// With a skill that never ends, so that few matches tell.
TEST_F(Balance, EverySkillHelpsAComputer)
{
    const auto pointsWith = [&](int skill) {
        Participant opponent = Lab::withSkill(Lab::ofStrength(42), skill);
        opponent.skillSeconds = 0;
        MatchSetup setup = Lab::getSetup(lab.getPlayer(), opponent, 5);
        PointTally tally;
        for (setup.seed = 0; setup.seed < 8; ++setup.seed)
            lab.play(setup, 8, average, tally);
        return 1.0 * tally.won / tally.points;
    };
    const double without = pointsWith(-1);
    for (int skill = 0; skill < 6; ++skill)
        EXPECT_GT(pointsWith(skill), without) << "skill " << skill;
}

TEST_F(Balance, TheSameSeedPlaysTheSameMatch)
{
    const std::string first = Record::of(lab, 7);
    EXPECT_NE(Record::of(lab, 8), first);
    EXPECT_EQ(Record::of(lab, 7), first);
}

} // namespace
