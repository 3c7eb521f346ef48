#include "Classes/Core/SoundControl.h"

#include "Classes/Core/MyLog.h"
#include "engine/audio/Audio.h"
#include "engine/files/Preferences.h"

#include <algorithm>

using engine::audio;
using engine::preferences;

namespace {

std::string path(const std::string& name, const char* kind = ".mp3")
{
    return "ResourcesV300/sounds/" + name + kind;
}

// clang-format off
const char* const preloaded[] = {
    "AbilityAdd.mp3", "button.mp3", "buttonNormal.mp3", "buy.mp3", "ChestOpen.mp3",
    "ChestReward.mp3", "ChestReward-Special.mp3", "coin.mp3", "Equip.mp3", "Inject.mp3",
    "popUp.mp3", "SkillActive.mp3", "SkillUse.mp3", "SkillReady.mp3", "fail.mp3", "win.ogg",
    "Panel_change.mp3", "count.mp3", "Scroll.mp3", "Crowd-Boo.mp3", "Crowd-Cheering.mp3",
    "HitL.mp3", "HitR.mp3", "HitH.mp3", "HitM.mp3", "HitL-halloween.mp3", "HitR-halloween.mp3",
    "HitH-halloween.mp3", "HitM-halloween.mp3", "Smash-halloween.mp3",
    "Strong Smash-halloween.mp3", "footstepL.mp3", "footstepR.mp3", "Smash.mp3",
    "Strong Smash.mp3", "betCoin.mp3", "Clothes-Pick.mp3", "Tips.mp3", "Entrance-Left.mp3",
    "Entrance-Right.mp3", "Out.mp3", "Set.mp3", "victoryver5.mp3", "crowd_new2.mp3",
    "losemix.mp3", "startver1.mp3", "score/all.mp3", "score/one.mp3", "score/two.mp3",
    "score/three.mp3", "score/four.mp3", "score/five.mp3", "score/six.mp3", "score/seven.mp3",
    "score/eight.mp3", "score/nine.mp3", "score/love.mp3", "score/game point2.mp3",
    "score/match point2.mp3", "score/service over.mp3", "Hitair.mp3",
};
// clang-format on

} // namespace

int SoundControl::getTrack()
{
    return std::clamp(preferences().getInt("trackID", 1), 1, tracks);
}

SoundControl& SoundControl::sharedCenter()
{
    static SoundControl shared;
    return shared;
}

SoundControl::SoundControl()
    : musicOn(preferences().getBool("voiceOn", true)),
      effectsOn(preferences().getBool("effectOn", true))
{
    setMusicVolumn(preferences().getFloat("musicVolumn", 0.35f));
    setSFXVolumn(preferences().getFloat("sfxVolumn", 0.75f));
}

void SoundControl::setMusicVolumn(float volume)
{
    audio().setMusicVolume(volume);
    preferences().setFloat("musicVolumn", volume);
}

void SoundControl::setSFXVolumn(float volume)
{
    audio().setEffectsVolume(volume);
    preferences().setFloat("sfxVolumn", volume);
}

int SoundControl::myPlayEffect(const std::string& name, bool loop)
{
    return effectsOn ? audio().playEffect(path(name), loop) : 0;
}

int SoundControl::myPlayEffectOgg(const std::string& name, bool loop)
{
    return effectsOn ? audio().playEffect(path(name, ".ogg"), loop) : 0;
}

void SoundControl::myStopEffect(int id)
{
    if (effectsOn)
        audio().stopEffect(id);
}

void SoundControl::myResumeAllEffects()
{
    if (effectsOn)
        audio().resumeAllEffects();
}

void SoundControl::myStopAll()
{
    audio().stopAllEffects();
}

void SoundControl::myPlayBackgroundMusic(const std::string& name, bool loop)
{
    if (!musicOn || audio().isMusicPlaying())
        return;
    myLog::bremLog("myPlayBackgroundMusic");
    audio().playMusic(path(name), loop);
}

void SoundControl::myPauseBackgroundMusic()
{
    if (musicOn)
        audio().pauseMusic();
}

void SoundControl::myResumeBackgroundMusic()
{
    if (musicOn)
        audio().resumeMusic();
}

void SoundControl::myStopBackMusic()
{
    audio().stopMusic();
}

void SoundControl::globalLoad()
{
    audio().preloadMusic("sounds/christmas2018bgm.mp3");
    for (const char* name : preloaded)
        audio().preloadEffect(std::string("sounds/") + name);
}
