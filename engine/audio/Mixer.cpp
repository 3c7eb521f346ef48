/*
 * Keeps a fixed set of voices and turns them into blocks of sound. play() fills a voice under the
 * lock, while the stop, pause and resume calls only set flags on it; mix() acts on those at the
 * next block, through add() when there is a buffer and through pass() when only time counts. A
 * voice is free when its id is 0, and add() and pass() free it by clearing that id alone. Its
 * sound stays referenced until play() reuses the voice, so the mixing thread doesn't free sample
 * memory.
 */
#include "engine/audio/Mixer.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// Loud moments bend instead of breaking: above the knee the sum nears 1 and never passes it.
float bend(float value)
{
    constexpr float knee = 0.75f;
    float size = std::fabs(value);
    if (size <= knee)
        return value;
    // The tanh leaves the knee with slope 1, so the curve has no corner there. A sum of 1 becomes
    // 0.75 + 0.25 * tanh(1), about 0.94.
    return std::copysign(knee + (1 - knee) * std::tanh((size - knee) / (1 - knee)), value);
}

} // namespace

int Mixer::play(std::shared_ptr<Sound> sound, const Settings& settings)
{
    std::shared_ptr<Sound> replaced; // freed after the lock
    std::lock_guard lock(mutex);
    Voice* chosen = nullptr;
    for (auto& voice : voices) {
        if (voice.id == 0) {
            chosen = &voice;
            break;
        }
        // Only reached when this voice is busy. Ids are handed out in rising order, so the lowest
        // one is the oldest. If every voice loops or plays music, nothing is chosen and the caller
        // gets 0; the sound isn't queued.
        if (voice.settings.loop || voice.settings.music)
            continue;
        if (!chosen || voice.id < chosen->id)
            chosen = &voice;
    }
    if (!chosen)
        return 0;
    // Moved out before the reset below, which could otherwise free the old samples under the lock.
    replaced = std::move(chosen->sound);
    *chosen = {};
    chosen->sound = std::move(sound);
    chosen->settings = settings;
    chosen->settings.pitch = std::clamp(settings.pitch, 0.1f, 8.0f);
    chosen->settings.pan = std::clamp(settings.pan, -1.0f, 1.0f);
    chosen->id = ++lastId;
    return lastId;
}

template <class Change> void Mixer::forEach(Group group, Change change)
{
    // Held while change runs, so change must not call a method that takes the same lock.
    std::lock_guard lock(mutex);
    for (auto& voice : voices)
        if (voice.id && voice.settings.music == (group == Group::music))
            change(voice);
}

void Mixer::stop(int id)
{
    std::lock_guard lock(mutex);
    for (auto& voice : voices)
        if (voice.id == id)
            voice.stopping = true;
}

void Mixer::stopAll(Group group)
{
    forEach(group, [](Voice& voice) { voice.stopping = true; });
}
void Mixer::pauseAll(Group group)
{
    forEach(group, [](Voice& voice) { voice.paused = true; });
}
void Mixer::resumeAll(Group group)
{
    forEach(group, [](Voice& voice) { voice.paused = false; });
}

void Mixer::setVolume(Group group, float volume)
{
    std::lock_guard lock(mutex);
    volumes[size_t(group)] = std::clamp(volume, 0.0f, 1.0f);
}

float Mixer::volume(Group group) const
{
    std::lock_guard lock(mutex);
    return volumes[size_t(group)];
}

bool Mixer::isPlaying(int id) const
{
    std::lock_guard lock(mutex);
    // Free voices carry id 0, so without this test id 0 could count as playing.
    return id && std::any_of(voices.begin(), voices.end(), [id](const Voice& voice) {
               return voice.id == id && !voice.stopping;
           });
}

bool Mixer::isPlaying(Group group) const
{
    std::lock_guard lock(mutex);
    return std::any_of(voices.begin(), voices.end(), [group](const Voice& voice) {
        return voice.id && !voice.stopping && voice.settings.music == (group == Group::music);
    });
}

void Mixer::mix(float* out, int frames)
{
    if (out)
        std::fill(out, out + 2 * frames, 0.0f);
    {
        std::lock_guard lock(mutex);
        for (auto& voice : voices) {
            if (!voice.id)
                continue;
            if (out)
                add(voice, out, frames);
            else
                pass(voice, frames);
        }
    }
    if (out)
        std::transform(out, out + 2 * frames, out, bend);
}

void Mixer::pass(Voice& voice, int frames)
{
    size_t length = voice.sound->length();
    if (voice.stopping || length == 0)
        voice.id = 0;
    if (voice.paused || length == Sound::unknownLength)
        return;
    // Device frames become frames of the sound: 480 at pitch 2, from a 24000 Hz sound into a 48000
    // Hz stream, move it on by 480 * 2 * 24000 / 48000 = 480.
    voice.at += double(frames) * voice.settings.pitch * voice.sound->rate() / rate;
    if (!voice.settings.loop && voice.at >= double(length))
        voice.id = 0;
}

void Mixer::add(Voice& voice, float* out, int frames)
{
    const Sound& sound = *voice.sound;
    size_t ready = sound.ready(), length = sound.length();
    bool silent = voice.stopping || voice.paused;
    if (length == 0 || (ready == 0 && voice.stopping)) {
        voice.id = 0;
        return;
    }
    // Either nothing is decoded yet and the voice waits where it is, or it is paused and its fade
    // has run out.
    if (ready == 0 || (voice.paused && voice.left == 0 && voice.right == 0 && !voice.stopping))
        return;

    float loudness = silent ? 0 : voice.settings.gain * volumes[voice.settings.music ? 1 : 0];
    // The nearer side keeps its full volume and only the other one falls: pan 0.5 gives left 0.5
    // and right 1.
    float left = loudness * std::min(1.0f, 1 - voice.settings.pan);
    float right = loudness * std::min(1.0f, 1 + voice.settings.pan);
    if (voice.left < 0) { // its first block: the attack must not be softened
        voice.left = left;
        voice.right = right;
    }
    float leftStep = (left - voice.left) / float(frames);
    float rightStep = (right - voice.right) / float(frames);

    const int16_t* samples = sound.samples();
    const size_t channels = size_t(sound.channels());
    const double step = double(voice.settings.pitch) * sound.rate() / rate;
    // The fade into a pause is heard again at the resume: the place is kept.
    const bool pausing = voice.paused && !voice.stopping;
    const double place = voice.at;
    const bool complete = ready >= length;
    // A sample near the seam of a loop has its neighbours on the other side of it.
    auto sample = [&](ptrdiff_t frame, size_t channel) -> float {
        if (frame < 0 || size_t(frame) >= ready) {
            if (!voice.settings.loop || !complete)
                return 0;
            // With 100 frames, -1 becomes 99 and 101 becomes 1.
            frame = (frame + ptrdiff_t(ready)) % ptrdiff_t(ready);
        }
        return samples[size_t(frame) * channels + channel];
    };
    for (int i = 0; i < frames; ++i) {
        if (voice.at >= double(length)) {
            if (pausing)
                break;
            if (!voice.settings.loop) {
                voice.id = 0;
                return;
            }
            // A remainder rather than one subtraction, because at a high pitch a single step can
            // pass a very short loop more than once.
            voice.at = std::fmod(voice.at, double(length));
        }
        // The cubic reads two frames ahead. With 8192 ready, the last place played is below 8190
        // and so reads up to 8191. After that the voice keeps its place and goes on once more is
        // ready.
        if (!complete && voice.at + 2 >= double(ready)) { // the rest is still being decoded
            if (voice.stopping)
                voice.id = 0;
            return;
        }
        auto frame = ptrdiff_t(voice.at);
        float between = float(voice.at - double(frame));
        float heard[2];
        for (size_t channel = 0; channel < channels; ++channel) {
            float b = sample(frame, channel);
            if (between > 0) {
                // A cubic through four samples: a straight line would dull the shuttle's crack.
                float a = sample(frame - 1, channel), c = sample(frame + 1, channel),
                      d = sample(frame + 2, channel);
                b += 0.5f * between *
                     (c - a +
                      between * (2 * a - 5 * b + 4 * c - d + between * (3 * (b - c) + d - a)));
            }
            heard[channel] = b / 32768;
        }
        voice.left += leftStep;
        voice.right += rightStep;
        out[2 * i] += voice.left * heard[0];
        out[2 * i + 1] += voice.right * heard[channels - 1];
        voice.at += step;
    }
    // Set exactly, since adding up the steps leaves rounding errors, and a paused voice is skipped
    // above only when both volumes are 0.
    voice.left = left;
    voice.right = right;
    if (pausing)
        voice.at = place;
    if (voice.stopping)
        voice.id = 0;
}

} // namespace engine
