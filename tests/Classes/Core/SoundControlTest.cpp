#include "Classes/Core/SoundControl.h"

#include "engine/audio/Audio.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "tests/engine/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace {

struct SoundControlTest : testing::Test {
    void SetUp() override
    {
        engine::files().reset();
        engine::files().setWritableFolder(folder.path + "saved");
        engine::files().setPackageRoot(PACKAGE_DIR);
        engine::closePreferences();
        engine::closeAudio();
        engine::playNoSound();
        engine::audio().startRecording();
    }
    void TearDown() override
    {
        engine::closeAudio();
        engine::closePreferences();
        engine::files().reset();
    }
    TemporaryFolder folder;
};

} // namespace

TEST_F(SoundControlTest, AFirstStartStoresItsVolumes)
{
    SoundControl sound;
    EXPECT_FLOAT_EQ(engine::audio().musicVolume(), 0.35f);
    EXPECT_FLOAT_EQ(engine::preferences().getFloat("musicVolumn"), 0.35f);
    EXPECT_FLOAT_EQ(engine::preferences().getFloat("sfxVolumn"), 0.75f);
    sound.setSFXVolumn(0.5f);
    EXPECT_FLOAT_EQ(SoundControl().effectsOn ? engine::audio().effectsVolume() : 0, 0.5f);
}

TEST_F(SoundControlTest, PlaysThePackageAndKeepsTheTrackThatPlays)
{
    SoundControl sound;
    EXPECT_NE(sound.myPlayEffect("score/service over"), 0);
    EXPECT_NE(sound.myPlayEffectOgg("win"), 0);
    sound.myPlayBackgroundMusic("MainMusic1");
    sound.myPlayBackgroundMusic("MainMusic2");
    sound.myStopBackMusic();
    sound.myPlayBackgroundMusic("MainMusic3");
    auto played = engine::audio().recorded();
    ASSERT_EQ(played.size(), 4u);
    EXPECT_EQ(played[2].name, "ResourcesV300/sounds/MainMusic1.mp3");
    EXPECT_EQ(played[3].name, "ResourcesV300/sounds/MainMusic3.mp3");
}

TEST_F(SoundControlTest, SwitchesSilenceWhatStartsAfterThem)
{
    engine::preferences().setBool("effectOn", false);
    engine::preferences().setBool("voiceOn", false);
    SoundControl sound;
    EXPECT_EQ(sound.myPlayEffect("button"), 0);
    sound.myPlayBackgroundMusic("MainMusic1");
    EXPECT_TRUE(engine::audio().recorded().empty());
}

TEST_F(SoundControlTest, EverythingPreloadedIsInThePackage)
{
    engine::files().addSearchPath("ResourcesV300");
    engine::forgetMissingNames();
    SoundControl::globalLoad();
    EXPECT_TRUE(engine::missingNames().empty());
}
