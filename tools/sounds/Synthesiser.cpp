/*
 * Renders the notes of a recipe into stereo samples. synthesise() first plays one probe note per
 * instrument to find its gain, then has Render play the layers of each note: play() splits a layer
 * into repeats and unison strings, sound() runs each through oscillator, filters, envelope and
 * drive, and add() sums it into a dry buffer and a wet one that feeds the room. Echo and final
 * loudness come last. Chance comes from a generator with a fixed seed, so the order and number of
 * draws are part of the sound: one draw more changes those after it.
 */
#include "tools/sounds/Synthesiser.h"

#include "tools/sounds/Finish.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <random>

namespace {

constexpr float pi = 3.14159265f;
// Pitch, filters and levels follow their curves in steps of a third of a millisecond.
constexpr int controlStep = 16;

using Random = std::minstd_rand;
// Both ends can occur. The standard leaves the results of std::uniform_real_distribution to each
// library, while std::minstd_rand and this formula don't depend on that choice.
float uniform(Random& random, float low, float high)
{
    return low +
           (high - low) * float(random() - Random::min()) / float(Random::max() - Random::min());
}

// A two-pole filter that stays stable while its frequency moves.
struct Filter {
    float g = 0, k = 1, a = 1, low = 0, band = 0;

    // The tangent runs off to infinity at half the sample rate, so the frequency stops at 21600
    // Hz. low and band are left alone, which lets a moving filter carry on without starting
    // afresh.
    void set(float frequency, float sharpness)
    {
        g = std::tan(pi * std::clamp(frequency, 10.0f, 0.45f * sampleRate) / sampleRate);
        k = 1 / sharpness;
        a = 1 / (1 + g * (g + k));
    }
    struct Out {
        float low, band, high;
    };
    // The outputs depend on each other within the same sample, so high is solved for first and the
    // rest follow from it. The factor k gives the band a gain of 1 at its centre, however sharp it
    // is.
    Out operator()(float in)
    {
        float high = (in - (g + k) * band - low) * a;
        float newBand = g * high + band;
        float newLow = g * newBand + low;
        band = g * high + newBand;
        low = g * newBand + newLow;
        return {newLow, k * newBand, high};
    }
};

// Rounds the corner of a saw or square, whose jump would otherwise fold back as a whistle.
float corner(float phase, float step)
{
    // A saw falls from 1 to -1 where the phase wraps. Taking off 1 just before and -1 just after
    // pulls both sides to 0, and the correction fades out within one step. With a step of 0
    // neither branch is taken, so nothing is divided by it.
    if (phase < step) {
        float t = phase / step;
        return t + t - t * t - 1;
    }
    if (phase > 1 - step) {
        float t = (phase - 1) / step;
        return t * t + t + t + 1;
    }
    return 0;
}

struct Vowel {
    float formants[3], levels[3];
};
Vowel vowel(char letter)
{
    switch (letter) {
    case 'e':
        return {{530, 1840, 2480}, {1, 0.45f, 0.3f}};
    case 'i':
        return {{290, 2250, 3000}, {1, 0.3f, 0.25f}};
    case 'o':
        return {{480, 830, 2500}, {1, 0.5f, 0.08f}};
    case 'u':
        return {{320, 700, 2400}, {1, 0.25f, 0.04f}};
    default:
        return {{760, 1220, 2600}, {1, 0.6f, 0.25f}};
    }
}

// One oscillator: a layer sounding once.
class Source {
public:
    // Both draws are made for each wave, used or not, and in the order in which the members are
    // declared. Declaring size before phase would change the sound.
    Source(const Layer& layer, float pitch, Random& random)
        : layer(layer), random(random), phase(uniform(random, 0, 1)),
          size(uniform(random, 0.9f, 1.12f))
    {
        if (layer.wave == Wave::sine || layer.wave == Wave::triangle)
            phase = 0;
        // The string is tuned once, here; a pluck doesn't follow a pitch curve or vibrato
        // afterwards.
        if (layer.wave == Wave::pluck)
            pluck(pitch);
    }

    void control(float pitch, float progress)
    {
        step = std::min(pitch / sampleRate, 0.45f);
        if (layer.wave != Wave::voice)
            return;
        // The vowels are spread evenly over the sound: with "aou", a progress of 0.75 gives place
        // 1.5, half way between o and u.
        float place = progress * float(layer.vowels.size() - 1);
        size_t index = std::min(size_t(place), layer.vowels.size() - 1);
        Vowel from = vowel(layer.vowels[index]);
        Vowel to = vowel(layer.vowels[std::min(index + 1, layer.vowels.size() - 1)]);
        float between = place - float(index);
        for (size_t i = 0; i < 3; ++i) {
            float formant = from.formants[i] + (to.formants[i] - from.formants[i]) * between;
            formants[i].set(formant * size, 7 + 3 * float(i));
            levels[i] = from.levels[i] + (to.levels[i] - from.levels[i]) * between;
        }
    }

    float next(float modulator, float index)
    {
        phase += step;
        phase -= std::floor(phase);
        switch (layer.wave) {
        case Wave::sine:
            return std::sin(2 * pi * phase + index * modulator);
        case Wave::saw:
            return 2 * phase - 1 - corner(phase, step);
        case Wave::square: {
            // The jump down comes half a wave after the jump up, so its corner is taken at a
            // shifted phase and subtracted.
            float half = phase + 0.5f - std::floor(phase + 0.5f);
            return (phase < 0.5f ? 1.0f : -1.0f) + corner(phase, step) - corner(half, step);
        }
        case Wave::triangle:
            return 4 * std::fabs(phase - 0.5f) - 1;
        case Wave::noise:
            return uniform(random, -1, 1);
        case Wave::pluck:
            return string();
        case Wave::voice:
            break;
        }
        float throat = 2 * phase - 1 - corner(phase, step) + uniform(random, -0.25f, 0.25f);
        float sum = 0;
        for (size_t i = 0; i < 3; ++i)
            sum += levels[i] * formants[i](throat).band;
        return sum;
    }

private:
    // A plucked string: noise that runs round a line as long as one wave and loses its edge.
    void pluck(float pitch)
    {
        // The floor of 20 Hz bounds the line's length. The half sample taken off roughly makes up
        // for the delay of the smoothing in string(). 440 Hz gives 108.59 samples and a line of
        // 110 slots, enough for the extra one that string() reads.
        period = float(sampleRate) / std::max(pitch, 20.0f) - 0.5f;
        line.resize(size_t(period) + 2);
        float last = 0;
        for (float& sample : line)
            last = sample =
                last + (uniform(random, -1, 1) - last) * (0.2f + 0.8f * layer.brightness);
    }
    // Reads between two samples, as a period is seldom whole, and writes the smoothed result back
    // for the next round. Each round keeps 0.998 of it, so high notes die sooner: at 440 Hz, 0.41
    // is left after a second, before smoothing takes its share.
    float string()
    {
        size_t length = line.size();
        float back = period;
        auto whole = size_t(back);
        float part = back - float(whole);
        float a = line[(write + length - whole) % length];
        float b = line[(write + length - std::min(whole + 1, length - 1)) % length];
        float delayed = a + (b - a) * part;
        float kept = 0.5f + 0.49f * layer.brightness;
        smooth = delayed * kept + smooth * (1 - kept);
        line[write] = smooth * 0.998f;
        write = (write + 1) % length;
        return delayed * 1.5f;
    }

    const Layer& layer;
    Random& random;
    float phase, size, step = 0;
    std::array<Filter, 3> formants;
    std::array<float, 3> levels{};
    std::vector<float> line;
    size_t write = 0;
    float period = 0, smooth = 0;
};

struct Render {
    const Recipe& recipe;
    Stereo dry, wet;
    // Each Render starts from this seed, so measuring the instruments doesn't disturb the draws of
    // the real rendering.
    Random random{1234567};

    // Sounds past the end of a loop are heard at its start.
    void add(size_t frame, float left, float right, float wetness)
    {
        if (frame >= dry.size()) {
            if (recipe.loops)
                frame %= dry.size();
            else if (recipe.length > 0)
                return;
            else {
                dry.resize(frame + sampleRate);
                wet.resize(frame + sampleRate);
            }
        }
        dry.left[frame] += left;
        dry.right[frame] += right;
        wet.left[frame] += left * wetness;
        wet.right[frame] += right * wetness;
    }

    void play(const Layer& layer, const Note& note)
    {
        for (int i = 0; i < layer.times; ++i) {
            float start = note.start + layer.start, level = note.level, pan = note.pan, ratio = 1;
            // Repeats are scattered in time, loudness, side and pitch. vary counts in octaves: 0.5
            // allows ratios from 0.71 to 1.41.
            if (layer.times > 1) {
                start += uniform(random, 0, layer.within);
                level *= uniform(random, 0.35f, 1);
                pan += uniform(random, -0.8f, 0.8f);
                ratio = std::pow(2.0f, uniform(random, -layer.vary, layer.vary));
            }
            // Three strings get a spread of -1, 0 and 1, so detune is the distance in cents from
            // the middle to the outermost. Strings out of step add up in power, which the square
            // root evens out.
            for (int string = 0; string < layer.unison; ++string) {
                float spread =
                    layer.unison > 1 ? 2 * float(string) / float(layer.unison - 1) - 1 : 0;
                sound(layer, note, start, level / std::sqrt(float(layer.unison)),
                      pan + 0.5f * spread, ratio * std::pow(2.0f, spread * layer.detune / 1200));
            }
        }
    }

    void sound(const Layer& layer, const Note& note, float start, float level, float pan,
               float ratio)
    {
        // The attack counts as part of the note, so the decay begins about where the note ends. A
        // note shorter than the attack still gets all of it.
        float hold = layer.holdsNote ? std::max(note.length - layer.attack, 0.0f) : layer.hold;
        float whole = layer.attack + hold + layer.decay;
        auto frames = size_t(whole * sampleRate);
        auto first = size_t(std::max(start, 0.0f) * sampleRate);
        auto pitchAt = [&](float time) {
            float pitch = layer.pitch.at(time, whole, true) * ratio;
            return layer.pitch.relative ? pitch * note.pitch : pitch;
        };
        Source source(layer, pitchAt(0), random);
        Filter lowpass, highpass, band;
        float modulatorPhase = 0, modulatorStep = 0, modulatorIndex = 0;
        float left = 0, right = 0, envelope = 0;
        // e to the power of -6.9 is about 0.001, so the level falls by 60 dB over the decay and
        // little is left to cut at its end.
        const float fall = std::exp(-6.9f / (std::max(layer.decay, 0.001f) * sampleRate));
        const float wobble = uniform(random, 0, 2 * pi);
        auto attackFrames = std::max<size_t>(1, size_t(layer.attack * sampleRate));
        auto holdEnd = attackFrames + size_t(hold * sampleRate);

        for (size_t i = 0; i < frames; ++i) {
            if (i % controlStep == 0) {
                float time = float(i) / sampleRate;
                float pitch = pitchAt(time);
                if (layer.vibratoRate > 0)
                    pitch *=
                        std::pow(2.0f, layer.vibratoDepth / 1200 * std::min(1.0f, time * 4) *
                                           std::sin(2 * pi * layer.vibratoRate * time + wobble));
                source.control(pitch, time / whole);
                // A relative filter follows the note's pitch; a fixed one shifts with the ratio
                // from detune and vary instead.
                auto tune = [&](Filter& filter, const Curve& curve, float sharpness) {
                    float frequency = curve.at(time, whole, true);
                    filter.set(curve.relative ? frequency * note.pitch : frequency * ratio,
                               sharpness);
                };
                tune(lowpass, layer.lowpass, layer.sharpness);
                tune(highpass, layer.highpass, 0.7f);
                tune(band, layer.band, layer.sharpness);
                modulatorStep = pitch * layer.modulatorRatio / sampleRate;
                modulatorIndex = layer.modulatorIndex.at(time, whole, false);
                float loud = level * layer.level.at(time, whole, false);
                if (layer.tremoloRate > 0)
                    loud *= 1 - layer.tremoloDepth *
                                    (0.5f +
                                     0.5f * std::sin(2 * pi * layer.tremoloRate * time + wobble));
                float side = std::clamp(pan + layer.pan.at(time, whole, false), -1.0f, 1.0f);
                // Both sides together keep the same power wherever the sound sits: 1 and 1 in the
                // middle, 0 and 1.414 at the right edge.
                left = loud * std::cos((side + 1) * pi / 4) * 1.414f;
                right = loud * std::sin((side + 1) * pi / 4) * 1.414f;
            }
            if (i < attackFrames)
                envelope = float(i + 1) / float(attackFrames);
            else if (i > holdEnd)
                envelope *= fall;
            modulatorPhase += modulatorStep;
            modulatorPhase -= std::floor(modulatorPhase);
            float sample = source.next(std::sin(2 * pi * modulatorPhase), modulatorIndex);
            // The first point decides: a curve that starts at 0 leaves its filter off throughout.
            if (layer.band.points[0] > 0)
                sample = band(sample).band;
            if (layer.lowpass.points[0] > 0)
                sample = lowpass(sample).low;
            if (layer.highpass.points[0] > 0)
                sample = highpass(sample).high;
            sample *= envelope;
            // Comes after the envelope, so the distortion fades along with the sound. The divisor
            // keeps an input of 1 at 1.
            if (layer.drive > 0)
                sample = std::tanh(sample * (1 + layer.drive)) / std::tanh(1 + layer.drive);
            add(first + i, sample * left, sample * right, note.wet * layer.wet);
        }
    }
};

// Every instrument is brought to the same loudness, so that the levels in a recipe are a mix and
// not repairs. Measured at the middle one of the notes it plays.
std::map<std::string, float> instrumentGains(const Recipe& recipe)
{
    std::map<std::string, std::vector<Note>> played;
    for (const auto& note : recipe.notes)
        played[note.instrument].push_back(note);
    std::map<std::string, float> gains;
    for (auto& [name, notes] : played) {
        auto middle = notes.begin() + ptrdiff_t(notes.size() / 2);
        std::nth_element(notes.begin(), middle, notes.end(),
                         [](const Note& a, const Note& b) { return a.pitch < b.pitch; });
        Note probe{name, 0, middle->length, middle->pitch, 1, 0, 0};
        // An empty recipe has no length and no loop, so add() lets the buffers grow for as long as
        // the probe sounds.
        Recipe alone;
        Render render{alone, {}, {}};
        for (const auto& layer : recipe.instruments.at(name))
            render.play(layer, probe);
        // A probe of -20 dB is 6 dB short of -14 and gets a gain of about 2.
        gains[name] = std::pow(10.0f, (-14 - loudness(render.dry, false)) / 20);
    }
    return gains;
}

} // namespace

Stereo synthesise(const Recipe& recipe)
{
    Render render{recipe, {}, {}};
    // Without a length the buffers begin at one second. add() extends them, except in a loop,
    // which wraps round that second.
    size_t frames =
        recipe.length > 0 ? size_t(std::lround(recipe.length * sampleRate)) : sampleRate;
    render.dry.resize(frames);
    render.wet.resize(frames);
    auto gains = instrumentGains(recipe);
    for (Note note : recipe.notes) {
        note.level *= gains.at(note.instrument);
        for (const auto& layer : recipe.instruments.at(note.instrument))
            render.play(layer, note);
    }
    if (recipe.roomAmount > 0)
        addRoom(render.dry, render.wet, recipe);
    // Comes after the room, so that the echo counts towards loudness and peaks.
    finish(render.dry, recipe);
    return std::move(render.dry);
}
