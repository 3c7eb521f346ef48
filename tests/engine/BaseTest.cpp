/*
 * Checks the small engine helpers one by one: logging, text filling, values, random numbers, the
 * clock, the main thread's queue, UTF conversion and MD5. Most tests compare results with literal
 * texts and numbers, while the whole-number generator is held against the C library. The log sink,
 * the remembered missing names and the wall clock outlive a test, so the tests that change them
 * put them back before they end.
 */
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/base/Md5.h"
#include "engine/base/Random.h"
#include "engine/base/TextPattern.h"
#include "engine/base/Utf8.h"
#include "engine/base/Value.h"

#include <gtest/gtest.h>
#include <stdlib.h>
#include <thread>

using namespace engine;

TEST(Log, WritesALineAMessageAndAMissingNameOnce)
{
    std::vector<std::string> lines;
    setLogSink([&](const std::string& line) { lines.push_back(line); });
    forgetMissingNames();
    // A text of 600 characters shows that a long message isn't cut.
    log("%s has %d", std::string(600, 'x').c_str(), 5);
    // The name holds a %s and has to come out as it is, not be taken for a format. The second,
    // equal call adds no line.
    logMissing("file", "a%s.png");
    logMissing("file", "a%s.png");
    // The sink refers to the local vector, so it has to go before the test returns.
    setLogSink({});
    EXPECT_EQ(lines, (std::vector{std::string(600, 'x') + " has 5",
                                  std::string("missing file: a%s.png")}));
    EXPECT_EQ(missingNames(), std::vector<std::string>{"file: a%s.png"});
    forgetMissingNames();
}

TEST(TextPattern, FillsWhatIsThereAndHarmsNothingElse)
{
    EXPECT_EQ(fillText("%s won %i of %d, 100%%", "Ann", 3, 5L), "Ann won 3 of 5, 100%");
    // One argument fills one place. The %s it brings in isn't filled in turn, and %n and the lone
    // % stay as written.
    EXPECT_EQ(fillText("%s %s %n %", "%s"), "%s %s %n %");
    EXPECT_EQ(fillText("nothing", 1), "nothing");
    // A pair in braces follows the number before it: 1 takes the first word, 21 the second. Braces
    // without a bar are plain text, and %i stays because the arguments have run out.
    EXPECT_EQ(fillText("%s {match|matches}, %s {set|sets}, {%i}", 1, 21), "1 match, 21 sets, {%i}");
    EXPECT_EQ(fillText("%s {%s}", 1, 2), "1 {2}");
    EXPECT_EQ(fillText("Win %s {match|matches}", "0/1"), "Win 0/1 match");
}

TEST(Value, ConvertsScalars)
{
    // Numbers out of range behave in two ways: the unsigned 4294967295 wraps to -1, while the text
    // 99999999999 and the double 1e99 stop at 2147483647. Texts count as false when they are
    // empty, "0" or "false".
    struct Case {
        Value value;
        int asInt;
        bool asBool;
        std::string text;
    };
    const Case cases[] = {
        {Value(), 0, false, ""},
        {Value(1), 1, true, "1"},
        {Value(0), 0, false, "0"},
        {Value(-7), -7, true, "-7"},
        {Value(4294967295u), -1, true, "4294967295"},
        {Value("12"), 12, true, "12"},
        {Value("0"), 0, false, "0"},
        {Value("false"), 0, false, "false"},
        {Value("true"), 1, true, "true"},
        {Value("99999999999"), 2147483647, true, "99999999999"},
        {Value(true), 1, true, "true"},
        {Value(false), 0, false, "false"},
        {Value(2.5f), 2, true, "2.5000000"},
        {Value(-2.5), -2, true, "-2.5000000000000000"},
        {Value(1e99), 2147483647, true, Value(1e99).asString()},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.text);
        EXPECT_EQ(c.value.asInt(), c.asInt);
        EXPECT_EQ(c.value.asBool(), c.asBool);
        EXPECT_EQ(c.value.asString(), c.text);
    }
    // The type numbers themselves are pinned here, so reordering the enum fails.
    EXPECT_EQ(static_cast<int>(Value(ValueMapIntKey()).getType()), 10);
    EXPECT_EQ(static_cast<int>(Value("").getType()), 7);
}

TEST(Random, DrawsLikeTheCLibrary)
{
    for (const std::int32_t seed : {0, 1, -5, 1234567}) {
        ::srand48(seed);
        engine::srand48(seed);
        // Both generators start from the same seed, so draw must match draw. The first difference
        // ends the test, as later draws would tell nothing new.
        for (int i = 0; i < 50; ++i)
            ASSERT_EQ(engine::lrand48(), ::lrand48()) << seed;
    }
}

TEST(Random, FloatsFillTheRange)
{
    seedRandomFloat(1);
    double sum = 0;
    for (int i = 0; i < 10000; ++i) {
        const float drawn = randomFloat();
        ASSERT_GE(drawn, 0);
        ASSERT_LT(drawn, 1);
        sum += drawn;
    }
    // The mean of 10000 even draws strays by about 0.003, so 0.02 leaves ample room, and the fixed
    // seed makes the run repeatable.
    EXPECT_NEAR(sum / 10000, 0.5, 0.02);
}

TEST(Clock, StandsWhereATestPutsIt)
{
    setWallClock(1000);
    advanceWallClock(0.5);
    EXPECT_EQ(secondsSince1970(), 1000.5);
    EXPECT_EQ(millisecondsSince1970(), 1000500);
    useSystemWallClock();
    EXPECT_GT(secondsSince1970(), 1.7e9);
}

TEST(MainThreadQueue, RunsInOrderAndLeavesNewWorkForTheNextTurn)
{
    MainThreadQueue queue;
    std::string ran;
    // The other thread is joined before the queue runs, so a and b are both waiting in a known
    // order.
    std::thread([&] {
        queue.post([&] {
            ran += 'a';
            // Work posted by running work waits for the next turn. Otherwise a job that posts
            // itself again would keep runWaiting from ever returning.
            queue.post([&] { ran += 'c'; });
        });
        queue.post([&] { ran += 'b'; });
    }).join();
    queue.runWaiting();
    EXPECT_EQ(ran, "ab");
    queue.runWaiting();
    EXPECT_EQ(ran, "abc");
}

TEST(Utf8, GoesToUtf16AndBack)
{
    // The four characters take 1, 2, 3 and 4 bytes, and the last becomes a surrogate pair in
    // UTF-16.
    const std::string text = "a\u00e9\u20ac\U0001F3F8";
    EXPECT_EQ(toUtf16(text), u"a\u00e9\u20ac\U0001F3F8");
    EXPECT_EQ(toUtf8(toUtf16(text)), text);
    // A cut character, a lone continuation, an overlong slash, half a pair.
    EXPECT_EQ(toUtf16("x\xE2\x82"), u"x\uFFFD");
    EXPECT_EQ(toUtf16("\x80y"), u"\uFFFDy");
    EXPECT_EQ(toUtf16("\xC0\xAF"), u"\uFFFD\uFFFD");
    EXPECT_EQ(toUtf8(std::u16string(1, 0xD83C)), "\uFFFD");
}

TEST(Md5, GivesThePublishedDigests)
{
    EXPECT_EQ(md5(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(md5("abc"), "900150983cd24fb0d6963f7d28e17f72");
    // The longest that the last block holds beside its length, and one more
    EXPECT_EQ(md5(std::string(55, 'a')), "ef1772b6dff9a122358552954ad0df65");
    // With 55 bytes, the end mark and the 8 bytes of length make exactly 64. One byte more needs a
    // second block.
    EXPECT_EQ(md5(std::string(56, 'a')), "3b0c8ac703f828b04c6c197006d17218");
}
