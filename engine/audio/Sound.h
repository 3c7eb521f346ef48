#pragma once

#include <atomic>
#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

namespace engine {

// The samples of one sound file. One thread decodes while others already play what is there, so
// that a long track starts at once.
class Sound {
public:
    // Does nothing when somebody has begun already. A file that can't be read is an empty sound.
    void decode(const std::string& encoded, const std::string& nameForLog);
    // Only finds out how long the sound is: enough where nobody hears it.
    void measure(const std::string& encoded, const std::string& nameForLog);

    // Frames that can be played now.
    size_t ready() const { return readyFrames.load(std::memory_order_acquire); }
    // The sound's length, or unknownLength before its file was opened.
    size_t length() const { return frames.load(std::memory_order_acquire); }
    static constexpr size_t unknownLength = SIZE_MAX;

    // Valid once something is ready.
    int rate() const { return samplesPerSecond; }
    int channels() const { return channelCount; }
    const int16_t* samples() const { return data.data(); }

private:
    void read(const std::string& encoded, const std::string& nameForLog, bool keepSamples);

    std::atomic<bool> begun{false};
    std::atomic<size_t> readyFrames{0};
    std::atomic<size_t> frames{unknownLength};
    int samplesPerSecond = 48000;
    int channelCount = 1;
    std::vector<int16_t> data;
};

} // namespace engine
