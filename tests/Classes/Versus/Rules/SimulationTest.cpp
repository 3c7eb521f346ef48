/*
 * Plays whole points and matches through the simulation and compares frames, places and hashes
 * with fixed values. Match wraps a simulation, counts its frames and collects the events of each
 * step, so that a test can ask when something happened. The keys of a frame are a list of states
 * in order; an empty list changes nothing, so a key stays held until a later state lacks it. Being
 * plain values, matches can be copied and played on separately.
 */
#include "Classes/Versus/Rules/Fnv.h"
#include "Classes/Versus/Rules/NetVersusSimulation.h"
#include "tests/Classes/Versus/Rules/TestRules.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

using testing::ElementsAre;

constexpr InputCmd_Raw none{}, left{.left = 1}, right{.right = 1}, shortHit{.shortHit = 1},
    longHit{.longHit = 1}, smash{.smash = 1};

// A match that notes what happens, and when.
struct Match {
    struct Note {
        int frame;
        CourtEvent event;
    };
    NetVersusSimulation simulation{getTestRules()};
    std::vector<Note> notes;
    // While a step runs this is the frame being played, and events are noted under it; it goes up
    // only afterwards.
    int frame = 0; // the next one

    void step(const FrameKeys& leftKeys = {}, const FrameKeys& rightKeys = {})
    {
        simulation.step(leftKeys, rightKeys);
        for (const CourtEvent& event : simulation.takeEvents())
            notes.push_back({frame, event});
        ++frame;
    }
    // Stops before playing frame until, so a step right after run(30) is frame 30.
    void run(int until)
    {
        while (frame < until)
            step();
    }
    const CourtState::Player& get(Side side) const
    {
        return simulation.getCourt().players[static_cast<int>(side)];
    }
    std::vector<int> framesOf(CourtEvent::Kind kind) const
    {
        std::vector<int> frames;
        for (const Note& note : notes)
            if (note.event.kind == kind)
                frames.push_back(note.frame);
        return frames;
    }
    // Searches from the newest note back. The reference points into notes and holds only until the
    // next step adds to them.
    const CourtEvent& last(CourtEvent::Kind kind) const
    {
        for (auto note = notes.rbegin(); note != notes.rend(); ++note)
            if (note->event.kind == kind)
                return note->event;
        throw std::out_of_range("no such event");
    }
};

struct Serve {
    const char* name;
    // Frame in which he starts to walk back, or -1 for never, as frames count from 0.
    int backFrom;
    int at;
    InputCmd_Raw key;
    // Frames of the stroke, of the landing and of the start of the next point. The stroke comes
    // nine frames after the press: 20 gives 29, 50 gives 59.
    int met, landed, next;
    std::int64_t from, to;
};

const Serve serves[] = {
    {"short", -1, 20, shortHit, 29, 75, 162, -11796480, 21987808},
    {"long", -1, 20, longHit, 29, 75, 162, -11796480, 24137815},
    {"long from behind", 20, 50, longHit, 59, 148, 234, -20643840, 27222085},
};

TEST(NetVersusSimulation, ServesLikeTheOtherPhone)
{
    for (const Serve& serve : serves) {
        SCOPED_TRACE(serve.name);
        Match match;
        // Includes frame next itself, so the checks see the court just after the new point has
        // begun.
        while (match.frame <= serve.next) {
            FrameKeys keys;
            if (match.frame == serve.backFrom)
                keys = {left};
            if (match.frame == serve.at)
                keys = {none, serve.key};
            // In the third case the arrow from frame 20 stays held through empty keys until none
            // lets go of it at 50. By then he meets the shuttle at -315 instead of -180.
            match.step(keys);
        }
        EXPECT_THAT(match.framesOf(CourtEvent::stroke), ElementsAre(serve.met));
        EXPECT_EQ(match.last(CourtEvent::stroke).place.x, serve.from);
        EXPECT_THAT(match.framesOf(CourtEvent::landed), ElementsAre(serve.landed));
        EXPECT_EQ(match.last(CourtEvent::landed).place.x, serve.to);
        // The next point begins in exactly this frame.
        EXPECT_FALSE(match.simulation.getCourt().shuttleShown);
        EXPECT_EQ(match.get(Side::left).score, 1);
    }
}

TEST(NetVersusSimulation, AHeldArrowGoesOnMovingHimInTheNextPoint)
{
    Match match;
    match.step({shortHit});
    // By now the serve is in the air. Before the stroke no shuttle is shown, and the loop below
    // would end at once.
    match.run(30);
    match.step({none, right});
    while (match.simulation.getCourt().shuttleShown)
        match.step();
    // He serves again, at the line, and can't go on; the other way he can.
    EXPECT_EQ(match.get(Side::left).feet.x, toFixed(-255));
    EXPECT_EQ(match.get(Side::left).animation, 31);
    match.step({none, left});
    match.run(match.frame + 10);
    EXPECT_LT(match.get(Side::left).feet.x, toFixed(-255 - 40));
}

// Else he who struck just before the next point would serve without a press.
TEST(NetVersusSimulation, ASwingEndsWithThePoint)
{
    Match match;
    match.step({shortHit});
    match.run(15);
    // The copy plays ahead to find the frame in which the next point begins; the match itself
    // stays at frame 15.
    Match trial = match;
    while (trial.simulation.getCourt().shuttleShown)
        trial.step();
    // The step that began the point has already raised the counter, hence one less.
    const int next = trial.frame - 1;

    match.run(next - 5);
    // Five frames are too few for a swing to reach its stroke, so both are cut off by the new
    // point. The none lets go of the key held since frame 0, so that longHit is a new press.
    match.step({none, longHit}, {smash});
    match.run(next + 40);
    EXPECT_FALSE(match.simulation.getCourt().shuttleShown);
    for (const Side side : {Side::left, Side::right})
        EXPECT_EQ(match.get(side).feet.y, toFixed(190));
}

TEST(NetVersusSimulation, TheArrowPressedLastCounts)
{
    Match match;
    // Gives the way covered in two frames, the second without a change of keys, so the arrow must
    // still be held there.
    const auto move = [&](const FrameKeys& keys) {
        const std::int64_t before = match.get(Side::right).feet.x;
        match.step({}, keys);
        match.step();
        return match.get(Side::right).feet.x - before;
    };
    constexpr InputCmd_Raw both{.left = 1, .right = 1};
    EXPECT_GT(move({right}), 0);
    // Right is still held from the call before, so left is the newer press and wins.
    EXPECT_LT(move({both}), 0);
    EXPECT_GT(move({right}), 0);
    EXPECT_EQ(move({none}), 0);
    // A press and its release within a frame still strike.
    match.step({shortHit, none});
    EXPECT_EQ(match.get(Side::left).animation, 28);
}

TEST(NetVersusSimulation, RunningTiresInARallyOnly)
{
    Match match;
    match.step({}, {right});
    match.run(20);
    EXPECT_EQ(match.get(Side::right).endurance, toFixed(100));
    match.step({longHit});
    // The serve was pressed in frame 20 and is struck in 29, so the next step is the first one
    // wholly within the rally.
    match.run(30);
    const std::int64_t before = match.get(Side::right).endurance;
    match.step();
    // About 0.3 comes back and 0.5 is lost, which leaves -0.2 for a frame of running.
    EXPECT_EQ(match.get(Side::right).endurance - before, 19660 - 32768);
}

TEST(NetVersusSimulation, CopiesAreMatchesOfTheirOwn)
{
    Match match;
    match.run(10);
    Match other = match;
    match.step({longHit});
    match.run(60);
    other.step({longHit});
    // One match is at frame 60, the other still at 11: playing the first has not touched its copy.
    EXPECT_NE(match.simulation.getHash(), other.simulation.getHash());
    other.run(60);
    EXPECT_EQ(match.simulation.getHash(), other.simulation.getHash());
}

// Changes with every rule, with the hit areas and the flights, and must be the same on every phone.
// When it changes after a release, two versions of the game no longer play the same match: raise
// versusVersion, so that they refuse each other.
TEST(NetVersusSimulation, PlaysTheSameMatchesWithEveryCompiler)
{
    constexpr int frames = 5'000'000;
    NetVersusSimulation simulation(getTestRules());
    Fnv all;
    // Must stay unsigned with 32 bits, as the draws rely on its wrapping around.
    std::uint32_t luck = 1;
    const auto keys = [&]() -> FrameKeys {
        luck = luck * 1664525 + 1013904223;
        // The lowest bits of such a generator repeat after few draws, so they are dropped. The
        // first draw gives 3967065, which leaves 1 when divided by 8 and so changes no key.
        const std::uint32_t drawn = luck >> 8;
        if (drawn % 8 != 0)
            return {};
        const auto bit = [&](int at) { return static_cast<std::uint8_t>(drawn >> at & 1); };
        // The smash needs two set bits and so comes up half as often as the other keys.
        return {{bit(3), bit(4), bit(5), bit(6), static_cast<std::uint8_t>(bit(7) & bit(8))}};
    };
    int matches = 0;
    for (int frame = 0; frame < frames; ++frame) {
        // Drawn in a statement of its own: the order in which arguments are evaluated is up to the
        // compiler, and two draws within the call could swap the players.
        const FrameKeys leftKeys = keys();
        simulation.step(leftKeys, keys());
        // Takes 78125 hashes in all, each before a finished match is replaced.
        if (frame % 64 == 0)
            all.add(static_cast<std::int64_t>(simulation.getHash()));
        if (simulation.isOver()) {
            ++matches;
            simulation = NetVersusSimulation(getTestRules());
        }
    }
    // Makes sure that the hash covers finished matches and new starts, not one endless rally.
    EXPECT_GT(matches, 500);
    EXPECT_EQ(all.get(), 1179633771082759892u);
}

} // namespace
