/*
 * Runs the rules of a networked match in four ways: average players against each other, two ends
 * over lines of different quality, fuzzed input, and a logged match played again. The tests share
 * the rules that getRules builds once, on first use, from the hit area table. Seeds are fixed, so
 * a failure can be repeated.
 */
#include "tools/versuslab/VersusLab.h"
#include "Classes/Versus/Link/MatchLog.h"
#include "tools/versuslab/AveragePlayer.h"
#include "tools/versuslab/Fuzz.h"
#include "tools/versuslab/MadeRules.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <sstream>

namespace {

const VersusRules& getRules()
{
    static const VersusRules rules =
        makeVersusRules(SOURCE_DIR "/package/tables/hitareas_versus.table");
    return rules;
}

TEST(VersusLab, AveragePlayersHaveAMatchOfAFewMinutes)
{
    VersusTally tally;
    for (unsigned seed = 1; seed <= 50; ++seed)
        playMatch(getRules(), seed, tally);
    // Frames of 0.017 seconds give the mean length in seconds; 90 to 180 pass.
    EXPECT_NEAR(0.017 * double(tally.frames) / tally.matches, 135, 45);
    // The sides are alike.
    EXPECT_NEAR(tally.leftWins, 25, 12);
    // Who met the shuttle well and wants it far shouldn't see it fall at his feet.
    for (const auto& [all, own] : tally.longStrokes)
        EXPECT_LT(own, 0.02 * all);
}

TEST(VersusLab, TwoPhonesSeeTheSameMatchOnAnyLine)
{
    struct Case {
        const char* name;
        LineQuality line;
        double speed;
    };
    const Case cases[] = {
        {"home network", {0, 0, 2, 8}, 0.99},
        {"next room", {0.01, 0, 5, 40}, 0.98},
        {"bad line", {0.2, 0.05, 0, 200}, 0.9},
    };
    for (const Case& row : cases)
        for (unsigned seed = 1; seed <= 3; ++seed) {
            SCOPED_TRACE(row.name);
            const LineResult result = playOverLine(getRules(), row.line, seed);
            EXPECT_TRUE(result.isDecided);
            // With -1 no frame differed between the two ends.
            EXPECT_EQ(result.firstDifference, -1);
            EXPECT_TRUE(result.isSameScore);
            EXPECT_GT(result.speed, row.speed);
            EXPECT_LT(result.longestStop, 2000);
        }
}

TEST(VersusLab, AHostileDeviceHarmsNobody)
{
    EXPECT_EQ(fuzzMessages(5000, 1), "");
    EXPECT_EQ(fuzzDevices(std::make_shared<VersusRules>(getRules()), 1), "");
}

TEST(VersusLab, ReplaysALogAndNamesTheFirstFrameThatDiffers)
{
    const std::string path = std::filesystem::temp_directory_path() / "versuslab-test.log";
    {
        // The log lives only within this block, so it is gone before the file is read back.
        MatchLog log(path, getRules().getDigest());
        NetVersusSimulation match(getRules());
        AveragePlayer player(Side::left, 1);
        for (int number = 0; number < 300; ++number) {
            InputCmdCenterMgr::Frame frame;
            if (const auto keys = player.act(match))
                frame.left = {{}, *keys};
            // The player acts on the state before the step and the hash is taken after it, so a
            // logged frame holds an input and the state it led to.
            match.step(frame.left, frame.right);
            log.add(number, frame, match.getHash());
        }
    }
    std::ostringstream read;
    read << std::ifstream(path).rdbuf();
    std::filesystem::remove(path);
    const std::string text = read.str();

    const auto play = [](const std::string& log) {
        std::istringstream lines(log);
        return replay(getRules(), lines);
    };
    EXPECT_EQ(play(text), "");
    EXPECT_EQ(play(text.substr(0, text.size() - 9)), ""); // stopped in the middle of a line
    std::string other = text;
    // Finds the last character of frame 200's line: the inner search stops at the newline before
    // it, one further is the line itself, and its own newline less one is the place. The swap
    // below always changes that character.
    const std::size_t hash = other.find('\n', other.find("\n200 ") + 1) - 1;
    other[hash] = other[hash] == '0' ? '1' : '0';
    EXPECT_EQ(play(other), "frame 200 differs");
    other = text;
    // This character belongs to what the log's head says of the rules, so a change there must be
    // told apart from a differing frame.
    other[6] = other[6] == '1' ? '2' : '1';
    EXPECT_EQ(play(other), "played by other rules");
    EXPECT_EQ(play("something"), "not a match log");
}

} // namespace
