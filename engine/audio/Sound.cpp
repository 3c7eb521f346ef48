/*
 * Decodes a sound file held in memory into 16-bit samples through libsndfile, or only finds out
 * its length. decode() and measure() share read(), and the first call of either claims the sound
 * for good, so a measured sound isn't decoded later. read() sets the rate, the channels and the
 * buffer first and then publishes them through the atomic counts, which lets another thread play
 * the ready part while decoding goes on.
 */
#include "engine/audio/Sound.h"

#include "engine/base/Log.h"

#include <algorithm>
#include <cstring>
#include <sndfile.h>

namespace engine {

namespace {

// libsndfile reads the package's files through us, because on a phone they are no files.
struct Source {
    const std::string& bytes;
    sf_count_t at = 0;
};

sf_count_t sourceLength(void* user)
{
    return sf_count_t(static_cast<Source*>(user)->bytes.size());
}
sf_count_t sourceSeek(sf_count_t offset, int whence, void* user)
{
    auto& source = *static_cast<Source*>(user);
    sf_count_t base = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? source.at : sourceLength(user);
    // Kept within the bytes, so that the rest computed in sourceRead() can't be negative.
    source.at = std::clamp<sf_count_t>(base + offset, 0, sourceLength(user));
    return source.at;
}
sf_count_t sourceRead(void* to, sf_count_t count, void* user)
{
    auto& source = *static_cast<Source*>(user);
    count = std::min(count, sourceLength(user) - source.at);
    std::memcpy(to, source.bytes.data() + source.at, size_t(count));
    source.at += count;
    return count;
}
sf_count_t sourceWrite(const void*, sf_count_t, void*)
{
    return 0;
}
sf_count_t sourceTell(void* user)
{
    return static_cast<Source*>(user)->at;
}

constexpr sf_count_t blockFrames = 8192;
// Ten minutes: a broken file must not claim all memory.
constexpr sf_count_t mostFrames = 48000 * 600;

} // namespace

void Sound::decode(const std::string& encoded, const std::string& nameForLog)
{
    read(encoded, nameForLog, true);
}

void Sound::measure(const std::string& encoded, const std::string& nameForLog)
{
    read(encoded, nameForLog, false);
}

void Sound::read(const std::string& encoded, const std::string& nameForLog, bool keepSamples)
{
    if (begun.exchange(true))
        return;
    Source source{encoded};
    SF_VIRTUAL_IO io{sourceLength, sourceSeek, sourceRead, sourceWrite, sourceTell};
    SF_INFO info{};
    SNDFILE* file = sf_open_virtual(&io, SFM_READ, &info, &source);
    if (!file || info.channels < 1 || info.channels > 2 || info.frames < 0 ||
        info.frames > mostFrames || info.samplerate < 1) {
        log("sound %s can't be read: %s", nameForLog.c_str(),
            file ? "more than stereo, or too long" : sf_strerror(nullptr));
        if (file)
            sf_close(file);
        // Otherwise the length would stay unknownLength, and a voice with this sound would wait
        // forever.
        frames.store(0, std::memory_order_release);
        return;
    }
    samplesPerSecond = info.samplerate;
    channelCount = info.channels;
    if (!keepSamples) {
        // ready() stays 0 here, so Mixer::add() would hold such a voice still; only Mixer::pass()
        // moves it on.
        frames.store(size_t(info.frames), std::memory_order_release);
        sf_close(file);
        return;
    }
    // Sized once, before anything is ready: a later resize could move the samples away from a
    // thread that plays them.
    data.resize(size_t(info.frames * info.channels));
    frames.store(size_t(info.frames), std::memory_order_release);
    sf_count_t done = 0;
    while (done < info.frames) {
        // For 20000 frames read in full blocks, ready() goes through 8192, 16384 and 20000.
        sf_count_t wanted = std::min(blockFrames, info.frames - done);
        sf_count_t got = sf_readf_short(file, data.data() + done * info.channels, wanted);
        if (got <= 0)
            break;
        done += got;
        readyFrames.store(size_t(done), std::memory_order_release);
    }
    // A truncated file ends where its data does.
    frames.store(size_t(done), std::memory_order_release);
    sf_close(file);
}

} // namespace engine
