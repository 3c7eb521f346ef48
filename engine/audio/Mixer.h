#pragma once

#include "engine/audio/Sound.h"

#include <array>
#include <memory>
#include <mutex>

namespace engine {

// Adds up everything that plays into one stereo stream. mix() belongs to the sound device's
// thread, the rest to the game's; neither ever holds the lock longer than one short block takes.
class Mixer {
public:
    explicit Mixer(int rate) : rate(rate) {}

    struct Settings {
        bool loop = false;
        float pitch = 1, pan = 0, gain = 1;
        bool music = false;
    };
    // When all voices are busy, the oldest effect that doesn't loop makes room.
    int play(std::shared_ptr<Sound> sound, const Settings& settings);
    void stop(int id);
    enum class Group { effects, music };
    void stopAll(Group group);
    void pauseAll(Group group);
    void resumeAll(Group group);
    void setVolume(Group group, float volume);
    float volume(Group group) const;
    bool isPlaying(int id) const;
    bool isPlaying(Group group) const;

    // Writes interleaved stereo. Without a place to write, only time passes.
    void mix(float* out, int frames);

private:
    struct Voice {
        std::shared_ptr<Sound> sound;
        Settings settings;
        int id = 0; // 0: free
        double at = 0;
        bool paused = false, stopping = false;
        // Volumes as last heard. They glide to new ones within a block, so that nothing clicks.
        float left = -1, right = -1;
    };
    template <class Change> void forEach(Group group, Change change);
    void add(Voice& voice, float* out, int frames);
    void pass(Voice& voice, int frames);

    mutable std::mutex mutex;
    std::array<Voice, 48> voices;
    std::array<float, 2> volumes{1, 1};
    int lastId = 0;
    int rate;
};

} // namespace engine
