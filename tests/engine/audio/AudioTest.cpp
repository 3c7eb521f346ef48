/*
 * Checks the mixer's sums, the handling of missing and broken files, the state of the music and
 * the record of requests, with sound files that the tests write themselves. The files hold one
 * constant level, so a single output sample tells which sounds play and how loud. Mixer tests
 * decide through mixed() how many frames pass; music tests use pass(), which waits for a device or
 * advances an Audio that has none. The shared files() is reset before and after each test, so
 * search paths do not carry over.
 */
#include "engine/audio/Audio.h"
#include "engine/audio/Mixer.h"
#include "engine/files/Files.h"
#include "tests/engine/TemporaryFolder.h"

#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <gtest/gtest.h>
#include <sndfile.h>
#include <thread>

using namespace engine;

namespace {

constexpr int rate = 48000;

// Writes one channel that stays at the given level, 0.5 unless told otherwise. Without a wave,
// each expected sample is simply level times gain.
std::string tone(const std::string& path, int frames, int format = SF_FORMAT_WAV | SF_FORMAT_PCM_16,
                 float level = 0.5f)
{
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    SF_INFO info{};
    info.samplerate = rate;
    info.channels = 1;
    info.format = format;
    std::vector<float> samples(size_t(frames), level);
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    sf_writef_float(file, samples.data(), frames);
    sf_close(file);
    return path;
}

struct AudioTest : testing::Test {
    TemporaryFolder temporary;
    // Copied from the member above, which therefore has to be declared first.
    std::string folder = temporary.path;

    void SetUp() override
    {
        files().reset();
        files().setPackageRoot(folder);
    }
    void TearDown() override { files().reset(); }

    std::shared_ptr<Sound> constant(int frames)
    {
        std::string path = tone(folder + "constant.wav", frames);
        auto sound = std::make_shared<Sound>();
        // Decodes straight into a Sound, so the mixer can be tested without an Audio.
        sound->decode(*files().readBytes(path), path);
        return sound;
    }
};

std::vector<float> mixed(Mixer& mixer, int frames)
{
    // Two channels, interleaved: frame i has its left sample at 2 * i and its right one at 2 * i +
    // 1.
    std::vector<float> out(size_t(2 * frames));
    mixer.mix(out.data(), frames);
    return out;
}

} // namespace

TEST_F(AudioTest, EffectsOverlapPanEndAndLoop)
{
    Mixer mixer(rate);
    auto sound = constant(100);
    mixer.play(sound, {.gain = 0.5f});
    EXPECT_NEAR(mixed(mixer, 10)[0], 0.25f, 0.001f) << "the attack must not fade in";
    // Panned fully to the left it adds 0.25 there and nothing on the right, so the sides become
    // 0.5 and 0.25.
    int left = mixer.play(sound, {.loop = true, .pan = -1, .gain = 0.5f});
    auto both = mixed(mixer, 10);
    EXPECT_NEAR(both[0], 0.5f, 0.001f);
    EXPECT_NEAR(both[1], 0.25f, 0.001f);

    // The first sound has played 20 of its 100 frames, so it ends early in this stretch and frame
    // 299 holds the loop alone.
    auto later = mixed(mixer, 300);
    EXPECT_NEAR(later[2 * 299], 0.25f, 0.001f) << "the loop goes on";
    EXPECT_EQ(later[2 * 299 + 1], 0) << "the other has ended";
    mixer.stop(left);
    // A stopped sound is still near its level at first and has faded out by the end of these 256
    // frames.
    auto stopped = mixed(mixer, 256);
    EXPECT_GT(stopped[0], 0.2f) << "it fades instead of clicking";
    EXPECT_EQ(mixed(mixer, 10)[0], 0);
}

TEST_F(AudioTest, PitchShortensAndPauseKeepsThePlace)
{
    Mixer mixer(rate);
    int id = mixer.play(constant(1000), {.pitch = 2});
    // At double pitch 256 frames use up 512 of the 1000. The 488 left must outlast the pause, and
    // 256 more frames after the resume finish them.
    mixed(mixer, 256);
    mixer.pauseAll(Mixer::Group::effects);
    mixed(mixer, 256); // fades out
    EXPECT_EQ(mixed(mixer, 5000)[100], 0);
    EXPECT_TRUE(mixer.isPlaying(id));
    mixer.resumeAll(Mixer::Group::effects);
    mixed(mixer, 256);
    EXPECT_FALSE(mixer.isPlaying(id)) << "1000 frames at twice the speed are 500";
}

TEST_F(AudioTest, ManyLoudEffectsNeverPassFullScale)
{
    Mixer mixer(rate);
    auto sound = constant(5000);
    int loop = mixer.play(sound, {.loop = true});
    // Together these would reach about 100 times full scale. Each call must still get an id, even
    // if older effects have to make room.
    for (int i = 0; i < 200; ++i)
        EXPECT_NE(mixer.play(sound, {}), 0);
    EXPECT_TRUE(mixer.isPlaying(loop)) << "a loop is not thrown out for short effects";
    for (float sample : mixed(mixer, 1000))
        EXPECT_LE(std::fabs(sample), 1);
}

TEST_F(AudioTest, MissingAndBrokenFilesAreSilent)
{
    std::filesystem::create_directories(folder + "score");
    tone(folder + "score/service over.ogg", 4800, SF_FORMAT_OGG | SF_FORMAT_VORBIS);
    tone(folder + "hit.mp3", 4800, SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III);
    files().write(folder + "broken.mp3", "this is no sound");
    Audio audio(Audio::Output::none);
    EXPECT_EQ(audio.playEffect("nowhere.mp3"), 0);
    audio.playMusic("nowhere.mp3");
    EXPECT_FALSE(audio.isMusicPlaying());
    EXPECT_NE(audio.playEffect("score/service over.ogg"), 0);
    EXPECT_NE(audio.playEffect("hit.mp3"), 0);
    // A missing file shows at the call itself; for a broken one the test lets some time pass
    // before it looks.
    audio.playMusic("broken.mp3");
    audio.advance(0.1f);
    EXPECT_FALSE(audio.isMusicPlaying());
}

// The same on a machine with and without a sound device.
struct MusicTest : AudioTest, testing::WithParamInterface<Audio::Output> {
    void SetUp() override
    {
        AudioTest::SetUp();
        // SDL's dummy driver takes sound without any hardware. It has to be chosen before a test
        // creates its Audio.
        setenv("SDL_AUDIODRIVER", "dummy", 1);
    }
    void TearDown() override
    {
        unsetenv("SDL_AUDIODRIVER");
        AudioTest::TearDown();
    }
    static void pass(Audio& audio, float seconds)
    {
        // A real device runs on its own clock, so the wait gets 0.1 s to spare; without a device
        // exactly the given time passes.
        if (GetParam() == Audio::Output::device)
            std::this_thread::sleep_for(std::chrono::duration<float>(seconds + 0.1f));
        else
            audio.advance(seconds);
    }
};

TEST_P(MusicTest, IsPlayingFollowsTheCallsAndTheEnd)
{
    tone(folder + "long.wav", 10 * rate);
    // 2400 frames, or 0.05 s, so the 0.2 s below are several times its length.
    tone(folder + "short.wav", rate / 20);
    Audio audio(GetParam());
    EXPECT_FALSE(audio.isMusicPlaying());
    audio.playMusic("long.wav");
    EXPECT_TRUE(audio.isMusicPlaying()) << "from the call on";
    audio.pauseMusic();
    pass(audio, 0.1f);
    EXPECT_TRUE(audio.isMusicPlaying()) << "also while paused";
    audio.stopMusic();
    EXPECT_FALSE(audio.isMusicPlaying());

    audio.playMusic("short.wav", true);
    pass(audio, 0.2f);
    EXPECT_TRUE(audio.isMusicPlaying()) << "a loop has no end";
    audio.playMusic("short.wav", false);
    pass(audio, 0.2f);
    EXPECT_FALSE(audio.isMusicPlaying());
}

TEST_P(MusicTest, PreloadingRunsBesideThePlaying)
{
    for (int i = 0; i < 20; ++i)
        tone(folder + "sounds/" + std::to_string(i) + ".wav", 2000);
    Audio audio(GetParam());
    // Changes the search paths and loads the same files under their short names while the main
    // thread plays them by full path. It uses audio by reference and so must be joined before that
    // goes.
    std::thread preloading([&] {
        files().addSearchPath("sounds");
        for (int i = 0; i < 20; ++i)
            audio.preloadEffect(std::to_string(i) + ".wav");
    });
    for (int i = 0; i < 20; ++i)
        EXPECT_NE(audio.playEffect("sounds/" + std::to_string(i) + ".wav"), 0);
    preloading.join();
}

INSTANTIATE_TEST_SUITE_P(Outputs, MusicTest,
                         testing::Values(Audio::Output::none, Audio::Output::device));

TEST_F(AudioTest, RecordsWhatWasAskedFor)
{
    tone(folder + "a.wav", 100);
    Audio audio(Audio::Output::none);
    audio.startRecording();
    int id = audio.playEffect("a.wav", true);
    audio.playMusic("a.wav");
    auto record = audio.recorded();
    ASSERT_EQ(record.size(), 2u);
    // The record keeps the name as it was asked for, in the order of the calls, not the path where
    // the file was found.
    EXPECT_EQ(record[0].name, "a.wav");
    EXPECT_EQ(record[0].id, id);
    EXPECT_TRUE(record[0].loop);
    EXPECT_TRUE(record[1].music);
}
