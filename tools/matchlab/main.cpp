// Plays whole matches between computer opponents of the package, and prints how they go: the tables
// of the match are tuned with it.
//
//   matchlab [matches for each pairing] [player level]

#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <iterator>

#include "Classes/Match/MatchDatabase.h"
#include "Classes/Match/MatchSimulation.h"
#include "engine/data/CppSQLite3.h"
#include "engine/data/Json.h"

namespace {

const std::string resources = PACKAGE_DIR "/ResourcesV300/";

std::string read(const std::string& name)
{
    std::ifstream in(resources + name);
    return {std::istreambuf_iterator<char>(in), {}};
}

struct Counts : MatchListener {
    int matches = 0, leftWins = 0, points = 0, strokes = 0, serves = 0;
    long frames = 0;
    std::array<int, 4> heights{};
    int bad = 0, perfect = 0, shorts = 0, smashes = 0;
    // How points end: the shuttle falls where the hitter wanted it, or his stroke fails.
    int smashWon = 0, placed = 0, net = 0, out = 0, unserved = 0;
    int rally = 0;
    Stroke last;

    void struck(const Stroke& stroke) override
    {
        ++strokes;
        last = stroke;
        if (rally++ == 0)
            return;
        ++heights[static_cast<int>(stroke.height)];
        bad += isBad(stroke.quality);
        perfect += stroke.quality == HitQuality::perfect;
        smashes += stroke.act == ActType::smash;
        shorts += stroke.act == ActType::hitShort;
    }
    void landed(const Landing& landing) override
    {
        ++points;
        const bool crossed = (landing.place.x - 568) * sign(last.side) > 0;
        if (landing.isOut && crossed)
            ++out;
        else if (!crossed)
            ++net;
        else if (rally == 1)
            ++unserved;
        else
            ++(last.act == ActType::smash ? smashWon : placed);
        rally = 0;
    }
    void matchDecided(bool leftWon) override
    {
        ++matches;
        leftWins += leftWon;
    }
};

void play(const MatchSimulation::Assets& assets, const Participant& left, const Participant& right,
          int count, Counts& counts)
{
    for (int i = 0; i < count; ++i) {
        MatchSetup setup;
        setup.points = 5;
        setup.rankLevel = 5;
        setup.left = left;
        setup.right = right;
        setup.seed = 1000 + i;
        MatchSimulation match(setup, assets, counts);
        match.startGame();
        counts.rally = 0;
        int frames = 0;
        for (; !match.isDecided() && frames < 600000; ++frames)
            match.step();
        if (!match.isDecided())
            std::printf("match %d never ended\n", i);
        counts.frames += frames;
    }
}

void print(const char* name, const Counts& c)
{
    const double points = std::max(c.points, 1), returns = std::max(c.strokes - c.points, 1);
    std::printf(
        "%-12s left wins %3.0f%%  rally %4.1f  %3.0f s a match | low %2.0f mid %2.0f high %2.0f "
        "smash %2.0f | short %2.0f bad %2.0f perfect %2.0f | ends: smash %2.0f placed %2.0f "
        "serve %2.0f net %2.0f out %2.0f\n",
        name, 100.0 * c.leftWins / std::max(c.matches, 1), c.strokes / points,
        c.frames / 60.0 / std::max(c.matches, 1), 100 * c.heights[0] / returns,
        100 * c.heights[1] / returns, 100 * c.heights[2] / returns, 100 * c.heights[3] / returns,
        100 * c.shorts / returns, 100 * c.bad / returns, 100 * c.perfect / returns,
        100 * c.smashWon / points, 100 * c.placed / points, 100 * c.unserved / points,
        100 * c.net / points, 100 * c.out / points);
}

} // namespace

int main(int count, char** arguments)
{
    const int matches = count > 1 ? std::atoi(arguments[1]) : 40;
    const int level = count > 2 ? std::atoi(arguments[2]) : 10;
    engine::CppSQLite3DB database;
    MatchSimulation::Assets assets;
    if (!database.open(resources + "razoruvor.ur") || !assets.shapes.load(read("Physics.plist")) ||
        !assets.strokes.load(read("gameData.json"))) {
        std::fprintf(stderr, "the package in %s is not made\n", resources.c_str());
        return 1;
    }
    assets.tables = readMatchTables(database, level);
    const auto tuning = engine::Json::parse(read("easyConfigData.json")).value_or(engine::Json());
    assets.tables.shortMin = tuning["shortHitDistance"][0].asInt();
    assets.tables.shortMax = tuning["shortHitDistance"][1].asInt();
    assets.tables.longMin = tuning["longHitDistance"][0].asInt();
    assets.tables.longMax = tuning["longHitDistance"][1].asInt();
    assets.tables.delayHitFrame = tuning["delayHitFrame"].asInt();

    const auto started = std::chrono::steady_clock::now();
    long frames = 0;
    const auto pairing = [&](int left, int right) {
        Counts counts;
        play(assets, readOpponent(database, left), readOpponent(database, right), matches, counts);
        print((std::to_string(left) + " : " + std::to_string(right)).c_str(), counts);
        frames += counts.frames;
    };
    std::puts("Equals, one pairing a rank level");
    for (int rank = 0; rank < 10; ++rank)
        pairing(10 * rank + 5, 10 * rank + 5);
    std::puts("Against two and four rank levels higher");
    for (int higher : {2, 4})
        for (int rank = 0; rank + higher < 10; rank += 2)
            pairing(10 * rank + 5, 10 * (rank + higher) + 5);

    const std::chrono::duration<double> took = std::chrono::steady_clock::now() - started;
    std::printf("%.0f times faster than real time\n", frames / 60.0 / took.count());
}
