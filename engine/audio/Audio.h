#pragma once

#include <memory>
#include <string>
#include <vector>

namespace engine {

// Plays the game's sounds: any number of effects, which may overlap, and one track of music.
// Names are looked up through Files. A file that is missing is logged once and stays silent.
// Preloading may run on any thread while the main thread plays.
class Audio {
public:
    enum class Output { device, none };
    // Without a device everything answers alike, and time passes through advance().
    explicit Audio(Output output);
    ~Audio();

    // Returns the id of this playing, or 0 when there is no such file.
    // Pan runs from -1 (left) to 1 (right).
    int playEffect(const std::string& name, bool loop = false, float pitch = 1, float pan = 0,
                   float gain = 1);
    void stopEffect(int id);
    void stopAllEffects();
    void pauseAllEffects();
    void resumeAllEffects();
    void setEffectsVolume(float volume);
    float effectsVolume() const;
    void preloadEffect(const std::string& name);

    // Replaces the track that plays.
    void playMusic(const std::string& name, bool loop = true);
    // The track's data stays loaded.
    void stopMusic();
    void pauseMusic();
    void resumeMusic();
    // True from playMusic on, also while paused, until the track is stopped or has ended.
    bool isMusicPlaying() const;
    void setMusicVolume(float volume);
    float musicVolume() const;
    void preloadMusic(const std::string& name);

    // Without a device it moves the sounds on; with one it does nothing, for they move by
    // themselves.
    void advance(float seconds);
    // Silent, and every sound stands still, while the player is away.
    void hold(bool away);

    // For tests: what was asked for since startRecording(), in order.
    struct Played {
        std::string name;
        bool loop;
        int id; // 0: music, or a missing file
        bool music;
    };
    void startRecording();
    std::vector<Played> recorded() const;

private:
    struct Machinery;
    std::unique_ptr<Machinery> machinery;
};

// The game's own. The first use opens the sound device, if there is one.
Audio& audio();
// Before the first use: never open a device.
void playNoSound();
// Called by the frame loop once a frame.
void advanceAudio(float seconds);
// Called when the frame loop stops and starts.
void holdAudio(bool away);
// Closes the device; the next use opens it again.
void closeAudio();

} // namespace engine
