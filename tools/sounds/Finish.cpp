/*
 * Gives a rendered stereo sound its echo and its final level. addRoom runs the wet signal through
 * one Room per ear and adds the result to the dry one. finish removes the lowest frequencies,
 * scales the sound to the loudness that the recipe asks for, limits the peaks, and trims and fades
 * the end unless it loops. For loops, the filters run through the sound once beforehand and the
 * limiter reads around the seam, so that the end leads into the start.
 */
#include "tools/sounds/Finish.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <deque>

namespace {

// One ear's part of the hall: parallel echoes that grow duller, then passes that blur them.
class Room {
public:
    Room(float seconds, int offset)
    {
        constexpr int combLengths[] = {1214, 1293, 1390, 1476, 1548, 1623, 1695, 1760};
        constexpr int passLengths[] = {605, 480, 371, 245};
        for (size_t i = 0; i < combs.size(); ++i) {
            combs[i].line.resize(size_t(combLengths[i] + offset));
            // Chosen so that each echo falls by 60 dB in `seconds`, whatever its line's length:
            // 1214 samples at 48 kHz and 1 s come round about 39.5 times, each time multiplied by
            // 0.84.
            combs[i].feedback =
                std::pow(10.0f, -3 * float(combLengths[i] + offset) / sampleRate / seconds);
        }
        for (size_t i = 0; i < passes.size(); ++i)
            passes[i].line.resize(size_t(passLengths[i] + offset));
    }

    float operator()(float in)
    {
        float sum = 0;
        for (auto& comb : combs) {
            float& cell = comb.line[comb.at];
            float out = cell;
            // Averaging with the previous value inside the loop takes away some treble on every
            // round, so the echo gets duller as it fades.
            comb.dull = out * 0.75f + comb.dull * 0.25f;
            cell = in + comb.dull * comb.feedback;
            comb.at = (comb.at + 1) % comb.line.size();
            sum += out;
        }
        for (auto& pass : passes) {
            float& cell = pass.line[pass.at];
            // A single 1 comes out as -0.5 at once, then as 1, 0.5, 0.25 and so on, one line
            // length apart. The old cell has to be read before it is overwritten.
            float out = cell - sum * 0.5f;
            cell = sum + cell * 0.5f;
            pass.at = (pass.at + 1) % pass.line.size();
            sum = out;
        }
        return sum * 0.12f;
    }

private:
    struct Line {
        std::vector<float> line;
        size_t at = 0;
        float feedback = 0, dull = 0;
    };
    std::array<Line, 8> combs;
    std::array<Line, 4> passes;
};

// The two filters of ITU-R BS.1770 at 48 kHz: a head's shadow, and deaf to rumble.
struct EarFilter {
    double b0, b1, b2, a1, a2, z1 = 0, z2 = 0;
    double operator()(double in)
    {
        double out = b0 * in + z1;
        // Takes z2 from the previous sample, so it must come before z2 is renewed.
        z1 = b1 * in - a1 * out + z2;
        z2 = b2 * in - a2 * out;
        return out;
    }
};

std::vector<double> heardPower(const std::vector<float>& side)
{
    EarFilter head{1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241,
                   0.73248077421585};
    EarFilter rumble{1, -2, 1, -1.99004745483398, 0.99007225036621};
    std::vector<double> power(side.size());
    for (size_t i = 0; i < side.size(); ++i) {
        double heard = rumble(head(side[i]));
        power[i] = heard * heard;
    }
    return power;
}

// What no loudspeaker plays (below 30 Hz) would only take room from the rest.
void removeRumble(std::vector<float>& side, bool loops)
{
    constexpr float follow = 2 * 3.14159265f * 30 / sampleRate;
    float slow = 0;
    if (loops) // once unheard, so that the seam stays smooth
        for (float sample : side)
            slow += follow * (sample - slow);
    for (float& sample : side) {
        slow += follow * (sample - slow);
        sample -= slow;
    }
}

void limit(Stereo& sound, bool loops)
{
    constexpr float ceiling = 0.89f;
    constexpr size_t ahead = 96; // 2 ms
    const size_t size = sound.size();
    // The gain each frame needs, then the least within reach, then its average: no corner is heard.
    std::vector<float> gain(size, 1), least(size), smooth(size);
    for (size_t i = 0; i < size; ++i) {
        float peak = std::max(std::fabs(sound.left[i]), std::fabs(sound.right[i]));
        if (peak > ceiling)
            gain[i] = ceiling / peak;
    }
    // Adding the size once covers indexes down to -size, so a loop needs at least 96 frames.
    // Outside a sound that doesn't loop the gain counts as 1.
    auto at = [&](const std::vector<float>& values, ptrdiff_t i) {
        if (loops)
            return values[size_t((i + ptrdiff_t(size)) % ptrdiff_t(size))];
        return i < 0 || i >= ptrdiff_t(size) ? 1.0f : values[size_t(i)];
    };
    const auto reach = ptrdiff_t(ahead);
    std::deque<ptrdiff_t> window;
    // The window keeps indexes whose gains rise from front to back, so its front is the least of
    // the last 193. After gains of 1, 0.5 and 0.8 it holds the last two: the 1 can't be the least
    // again. The result belongs to the middle, 96 frames back.
    for (ptrdiff_t i = -reach; i < ptrdiff_t(size) + reach; ++i) {
        while (!window.empty() && at(gain, window.back()) >= at(gain, i))
            window.pop_back();
        window.push_back(i);
        while (window.front() < i - 2 * reach)
            window.pop_front();
        if (i >= reach)
            least[size_t(i - reach)] = at(gain, window.front());
    }
    double sum = 0;
    for (ptrdiff_t i = -reach; i < ptrdiff_t(size) + reach; ++i) {
        // A running sum of 193 values. Where they all lie within the sound, each is a minimum that
        // already covers the middle frame, so their average doesn't exceed the gain that this
        // frame needs.
        sum += at(least, i);
        if (i - 2 * reach - 1 >= -reach)
            sum -= at(least, i - 2 * reach - 1);
        if (i >= reach)
            smooth[size_t(i - reach)] = float(sum / double(2 * reach + 1));
    }
    for (size_t i = 0; i < size; ++i) {
        sound.left[i] *= smooth[i];
        sound.right[i] *= smooth[i];
    }
}

} // namespace

void addRoom(Stereo& dry, const Stereo& wet, const Recipe& recipe)
{
    Room left(recipe.roomSeconds, 0), right(recipe.roomSeconds, 23);
    const size_t size = wet.size();
    if (recipe.loops) // once unheard, so that the start already has the end's echo
        for (size_t i = 0; i < size; ++i) {
            left(wet.left[i]);
            right(wet.right[i]);
        }
    size_t heard = size;
    // Without a fixed length the sound grows by the time the echo takes to fade, 72000 frames for
    // 1.5 s. Otherwise the echo stops with `wet`, and `dry` must be at least as long.
    if (!recipe.loops && recipe.length == 0) {
        heard += size_t(recipe.roomSeconds * sampleRate);
        dry.resize(heard);
    }
    for (size_t i = 0; i < heard; ++i) {
        float inLeft = i < size ? wet.left[i] : 0, inRight = i < size ? wet.right[i] : 0;
        dry.left[i] += recipe.roomAmount * left(inLeft);
        dry.right[i] += recipe.roomAmount * right(inRight);
    }
}

float loudness(const Stereo& sound, bool whole)
{
    auto left = heardPower(sound.left), right = heardPower(sound.right);
    size_t window = whole ? sound.size() : std::min<size_t>(sound.size(), sampleRate / 10);
    double sum = 0, loudest = 0;
    for (size_t i = 0; i < sound.size(); ++i) {
        // The sum covers the last `window` frames, a tenth of a second, and the loudest such
        // stretch counts. With `whole` nothing is ever subtracted, so the last sum is the total.
        sum += left[i] + right[i];
        if (i >= window)
            sum -= left[i - window] + right[i - window];
        loudest = std::max(loudest, sum);
    }
    // The two lower bounds keep an empty sound from dividing by zero and silence from taking the
    // logarithm of zero; both give about -120.7.
    return float(-0.691 +
                 10 * std::log10(std::max(loudest / double(std::max<size_t>(window, 1)), 1e-12)));
}

void finish(Stereo& sound, const Recipe& recipe)
{
    removeRumble(sound.left, recipe.loops);
    removeRumble(sound.right, recipe.loops);
    // From decibels to a factor: 6 dB too quiet gives about 2. It is measured after the rumble is
    // gone, and the limiter comes later to catch the peaks that this raises.
    float gain = std::pow(10.0f, (recipe.loudness - loudness(sound, recipe.loops)) / 20);
    for (size_t i = 0; i < sound.size(); ++i) {
        sound.left[i] *= gain;
        sound.right[i] *= gain;
    }
    limit(sound, recipe.loops);
    if (recipe.loops)
        return;
    size_t end = sound.size();
    // Cuts the end where both ears are nearly silent, but leaves one frame.
    while (end > 1 && std::fabs(sound.left[end - 1]) < 0.0005f &&
           std::fabs(sound.right[end - 1]) < 0.0005f)
        --end;
    sound.resize(end);
    size_t fade = std::min<size_t>(end, sampleRate / 50);
    // Counts back from the last frame, which becomes 0. The fade takes 20 ms, or the whole sound
    // if that is shorter.
    for (size_t i = 0; i < fade; ++i) {
        sound.left[end - 1 - i] *= float(i) / float(fade);
        sound.right[end - 1 - i] *= float(i) / float(fade);
    }
}
