/*
 * Decodes packed sounds, and one made on the spot, to 16-bit samples and judges them by their
 * loudest sample or by the joint between end and start. makeSound runs the recipe tool as a
 * process of its own and leaves its messages in a log beside the output.
 */
#include "engine/audio/Sound.h"
#include "engine/files/Files.h"
#include "tests/engine/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>

using engine::Sound;

namespace {

const std::string sounds = PACKAGE_DIR "/ResourcesV300/sounds/";

void load(Sound& sound, const std::string& path)
{
    sound.decode(engine::files().readBytes(path).value_or(""), path);
}

int peak(const Sound& sound, size_t from, size_t to)
{
    int most = 0;
    // The end is given in frames with one sample for each channel: 240 frames of stereo are 480
    // samples.
    for (size_t i = from; i < to * size_t(sound.channels()); ++i)
        most = std::max(most, std::abs(int(sound.samples()[i])));
    return most;
}

int makeSound(const std::string& recipe, const std::string& out)
{
    return std::system(
        ("'" MAKE_SOUND "' '" + recipe + "' '" + out + "' 2> '" + out + ".log'").c_str());
}

} // namespace

TEST(Sounds, AllCanBeHeard)
{
    int count = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(sounds)) {
        if (!entry.is_regular_file())
            continue;
        Sound sound;
        load(sound, entry.path());
        // A sound of which nothing was decoded counts as a peak of 0 and fails as well.
        EXPECT_GT(sound.ready() ? peak(sound, 0, sound.ready()) : 0, 2000) << entry.path();
        ++count;
    }
    EXPECT_GT(count, 60);
}

TEST(Sounds, StrokesBeginAtOnce)
{
    for (const char* name : {"HitL", "HitM", "HitH", "HitR", "Smash", "Strong Smash"}) {
        Sound sound;
        load(sound, sounds + name + ".mp3");
        // Fatal, because peak reads 240 frames without asking whether they are there.
        ASSERT_GT(sound.ready(), 240u) << name;
        EXPECT_GT(peak(sound, 0, 240), 6000) << name << " comes later than 5 ms";
    }
}

TEST(Sounds, MusicLoopsWithoutASeam)
{
    // Half a second of a steady tone in whole waves: its end must lead into its start.
    const TemporaryFolder folder;
    const std::string recipe = folder.path + "loop.txt", out = folder.path + "loop.mp3";
    std::ofstream(recipe) << "length 0.5\nloops\nsine 200 attack 0 hold 0.5 decay 0\n";
    ASSERT_EQ(makeSound(recipe, out), 0);
    Sound sound;
    load(sound, out);
    // Exactly half a second at 48000 a second; padding left over from the MP3 coding would make it
    // longer and be heard as a gap.
    ASSERT_EQ(sound.length(), 24000u);
    const int16_t* samples = sound.samples();
    // The steepest step of a sine is peak * 2 * pi * 200 / 48000, with 314 / 100 for pi. A peak of
    // 10000 gives 261, so the joint must jump by less than 522.
    const int step = peak(sound, 0, 24000) * 2 * 314 * 200 / 48000 / 100;
    EXPECT_LT(std::abs(samples[0] - samples[23999]), 2 * step);
}

TEST(Sounds, AMistakeIsNamedWithItsLine)
{
    const TemporaryFolder folder;
    const std::string recipe = folder.path + "wrong.txt", out = folder.path + "wrong.mp3";
    std::ofstream(recipe) << "loudness -20\nsine 200 atack 1\n";
    EXPECT_NE(makeSound(recipe, out), 0);
    EXPECT_NE(engine::files().readText(out + ".log").find("wrong.txt:2: unknown word atack"),
              std::string::npos);
}
