#pragma once

#include <string>

// The one place through which the game plays music and effects. It keeps the player's switches and
// volumes, and makes file names of short sound names: "score/Out" is "sounds/score/Out.mp3".
// Main thread only, but for globalLoad.
class SoundControl {
public:
    static constexpr int tracks = 3;
    // The player's choice of the menus' music, from 1.
    static int getTrack();

    // The first use applies the stored volumes.
    static SoundControl& sharedCenter();
    SoundControl();

    // 0 to 1; stored.
    void setMusicVolumn(float volume);
    void setSFXVolumn(float volume);

    // Return an id for myStopEffect, or 0 when nothing plays.
    int myPlayEffect(const std::string& name, bool loop = false);
    int myPlayEffectOgg(const std::string& name, bool loop = false);
    void myStopEffect(int id);
    void myResumeAllEffects();
    // Whatever the switch says.
    void myStopAll();

    // Music that plays goes on: a change of the track needs myStopBackMusic first.
    void myPlayBackgroundMusic(const std::string& name, bool loop = true);
    void myPauseBackgroundMusic();
    void myResumeBackgroundMusic();
    // Whatever the switch says.
    void myStopBackMusic();

    // Loads what a match and the menus need, so that no first stroke comes late. On any thread.
    static void globalLoad();

    // The player's switches. Whoever flips one stores it too, as "voiceOn" or "effectOn".
    bool musicOn, effectsOn;
};
