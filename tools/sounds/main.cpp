// make_sound RECIPE OUT.mp3|OUT.ogg|OUT.wav [DEPFILE]: makes the sound file that a recipe
// describes. The depfile tells the build which files the sound was made from.

#include "tools/sounds/Synthesiser.h"

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <sndfile.h>

namespace {

bool write(const Stereo& sound, const std::filesystem::path& path)
{
    // A sound that is the same on both sides is stored as one channel.
    bool oneSided = sound.left == sound.right;
    SF_INFO info{};
    info.samplerate = sampleRate;
    info.channels = oneSided ? 1 : 2;
    // Endings other than .ogg and .wav give MP3.
    info.format = path.extension() == ".ogg"   ? SF_FORMAT_OGG | SF_FORMAT_VORBIS
                  : path.extension() == ".wav" ? SF_FORMAT_WAV | SF_FORMAT_PCM_16
                                               : SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III;
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    if (!file)
        return false;
    // The encoder takes these settings only before the first samples are written. A higher
    // compression level means a smaller file.
    if (path.extension() == ".mp3") {
        int mode = SF_BITRATE_MODE_VARIABLE;
        sf_command(file, SFC_SET_BITRATE_MODE, &mode, sizeof mode);
        double level = 0.4;
        sf_command(file, SFC_SET_COMPRESSION_LEVEL, &level, sizeof level);
    }
    std::vector<float> samples;
    samples.reserve(sound.size() * 2);
    for (size_t i = 0; i < sound.size(); ++i) {
        samples.push_back(sound.left[i]);
        if (!oneSided)
            samples.push_back(sound.right[i]);
    }
    // sf_writef_float() counts frames, not samples: a stereo frame is two floats but counts once.
    auto frames = sf_count_t(sound.size());
    bool written = sf_writef_float(file, samples.data(), frames) == frames;
    // Closing stands first so that it happens after a failed write too; with the operands swapped,
    // && would skip it.
    return sf_close(file) == 0 && written;
}

// In a Make rule a space would split a name and a number sign would start a comment, so each gets
// a backslash.
std::string escaped(const std::string& path)
{
    std::string out;
    for (char letter : path) {
        if (letter == ' ' || letter == '#')
            out += '\\';
        out += letter;
    }
    return out;
}

} // namespace

// Returns 0 when the sound is written, 2 when arguments are missing and 1 when reading, rendering
// or writing fails.
int main(int count, char** arguments)
{
    if (count < 3) {
        std::fprintf(stderr, "usage: make_sound RECIPE OUT [DEPFILE]\n");
        return 2;
    }
    try {
        std::filesystem::path out = arguments[2];
        if (out.has_parent_path())
            std::filesystem::create_directories(out.parent_path());
        Recipe recipe = readRecipe(arguments[1]);
        // Has to follow readRecipe(), which by then has listed the included files too.
        if (count > 3) {
            std::ofstream depfile(arguments[3]);
            depfile << escaped(out.string()) << ":";
            for (const auto& file : recipe.files)
                depfile << " " << escaped(file);
            depfile << "\n";
        }
        if (write(synthesise(recipe), out))
            return 0;
        std::fprintf(stderr, "%s: can't be written\n", arguments[2]);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s: %s\n", arguments[1], error.what());
    }
    return 1;
}
