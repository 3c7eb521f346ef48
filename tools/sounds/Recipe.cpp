/*
 * Turns the text of a recipe into the instruments, notes and settings that are rendered later. One
 * Reader goes through the files line by line: layer lines go to the open instrument, track lines
 * to the open section, and the rest are statements that set a value, write notes or read another
 * file into the same state. Sections stay patterns until finish() knows the whole song, then
 * become notes laid end to end. Faulty words raise a std::logic_error deep down, which read()
 * turns into a RecipeError with file and line. Curve::at() gives a curve's value at a moment.
 */
#include "tools/sounds/Recipe.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <functional>
#include <sstream>

namespace {

const std::map<std::string, Wave> waves{{"sine", Wave::sine},     {"saw", Wave::saw},
                                        {"square", Wave::square}, {"triangle", Wave::triangle},
                                        {"noise", Wave::noise},   {"pluck", Wave::pluck},
                                        {"voice", Wave::voice}};

struct Track {
    std::string instrument;
    float step = 0.125f; // of a whole note
    float level = 1, pan = 0, wet = 1, swing = 0;
    int octave = 4;
    bool fold = false;
    float echoStep = 0, echoLevel = 0;
    std::vector<std::string> pattern;
};

struct Section {
    int bars = 1;
    std::vector<std::string> chords;
    std::vector<Track> tracks;
};

// Semitones count as in MIDI, where 69 is A4 at 440 Hz and 12 more double the frequency: 60 gives
// 261.6 Hz.
float frequency(float semitone)
{
    return 440 * std::pow(2.0f, (semitone - 69) / 12);
}

// Reads the letter and its sharp or flat from the front of the text.
int pitchClass(std::string& text)
{
    static const std::map<char, int> letters{{'C', 0}, {'D', 2}, {'E', 4}, {'F', 5},
                                             {'G', 7}, {'A', 9}, {'B', 11}};
    auto letter = letters.find(text.empty() ? ' ' : text[0]);
    if (letter == letters.end())
        throw std::invalid_argument("no note: " + text);
    int semitone = letter->second;
    text.erase(0, 1);
    if (!text.empty() && (text[0] == '#' || text[0] == 'b')) {
        // The result isn't wrapped: Cb gives -1 and B# gives 12, so that Cb4 still lands just
        // under C4 once the octave is added.
        semitone += text[0] == '#' ? 1 : -1;
        text.erase(0, 1);
    }
    return semitone;
}

// Works on a copy, since pitchClass() takes the root off the front and leaves the kind to look up:
// "Am7" has root 9 and kind "m7", which gives 9, 12, 16 and 19.
std::vector<int> chordTones(std::string name)
{
    static const std::map<std::string, std::vector<int>> kinds{
        {"", {0, 4, 7}},           {"m", {0, 3, 7}},        {"7", {0, 4, 7, 10}},
        {"m7", {0, 3, 7, 10}},     {"maj7", {0, 4, 7, 11}}, {"sus4", {0, 5, 7}},
        {"sus2", {0, 2, 7}},       {"dim", {0, 3, 6}},      {"add9", {0, 4, 7, 14}},
        {"m9", {0, 3, 7, 10, 14}}, {"6", {0, 4, 7, 9}},     {"5", {0, 7, 12}}};
    int root = pitchClass(name);
    auto kind = kinds.find(name);
    if (kind == kinds.end())
        throw std::invalid_argument("no chord: " + name);
    auto tones = kind->second;
    for (int& tone : tones)
        tone += root;
    return tones;
}

std::vector<std::string> words(const std::string& text)
{
    std::istringstream in(text);
    std::vector<std::string> all;
    for (std::string word; in >> word;)
        all.push_back(word);
    return all;
}

// Reads a plain number or a fraction, with all behind the slash read by the same rule: "1/8" is
// 0.125. Left-over letters are an error, and std::stof throws by itself when the text starts with
// no number.
float number(const std::string& text)
{
    size_t end = 0;
    float value = std::stof(text, &end);
    if (end < text.size() && text[end] == '/')
        return value / number(text.substr(end + 1));
    if (end != text.size())
        throw std::invalid_argument("no number: " + text);
    return value;
}

// "400>120/0.05", "x2" for twice the note, or a note such as "A4".
Curve curve(std::string text)
{
    Curve result;
    result.points.clear();
    if (text[0] == 'x') {
        result.relative = true;
        text.erase(0, 1);
    }
    // The first slash splits off the time, so a value can't be a fraction but the time can:
    // "400>120/1/20" takes 0.05 seconds.
    if (auto slash = text.find('/'); slash != std::string::npos) {
        result.seconds = number(text.substr(slash + 1));
        text.erase(slash);
    }
    std::istringstream in(text);
    for (std::string point; std::getline(in, point, '>');) {
        if (point[0] >= 'A' && point[0] <= 'G') {
            int semitone = pitchClass(point);
            result.points.push_back(frequency(float(semitone + 12 * (std::stoi(point) + 1))));
        } else {
            result.points.push_back(number(point));
        }
    }
    if (result.points.empty())
        throw std::invalid_argument("no value: " + text);
    return result;
}

// One reader serves one recipe with all it includes. read() may call itself through an include;
// finish() comes last and only once, as it moves the recipe out.
class Reader {
public:
    void read(const std::string& path)
    {
        std::ifstream in(path);
        if (!in)
            throw RecipeError(path + ": can't be read");
        recipe.files.push_back(path);
        std::string block; // the instrument or section that indented lines belong to
        bool inSection = false;
        int lineNumber = 0;
        for (std::string line; std::getline(in, line);) {
            ++lineNumber;
            // A sharp sign stands within a word, a comment's begins one.
            for (size_t i = 0; i < line.size(); ++i)
                if (line[i] == '#' && (i == 0 || line[i - 1] == ' '))
                    line.erase(i);
            auto all = words(line);
            // Blank and comment lines are skipped before the indentation is looked at, so they
            // don't close a block.
            if (all.empty())
                continue;
            try {
                bool indented = line[0] == ' ';
                if (!indented)
                    block.clear();
                if (!indented && (all[0] == "instrument" || all[0] == "section")) {
                    block = all.at(1);
                    inSection = all[0] == "section";
                    // Opening a section again replaces it, whereas a repeated instrument name adds
                    // layers to the earlier ones.
                    if (inSection)
                        sections[block] = {int(number(all.at(2))), {}, {}};
                } else if (indented && inSection && !block.empty()) {
                    readSectionLine(sections[block], all);
                } else if (waves.count(all[0])) {
                    // With no open block the name is empty, and the layer joins the nameless
                    // instrument that finish() plays by itself.
                    readLayer(recipe.instruments[block], all);
                } else {
                    readStatement(path, line, all);
                }
            } catch (const std::logic_error& error) {
                // std::logic_error also covers what at(), std::stof and std::stoi throw. A
                // RecipeError from an included file is a std::runtime_error, so it passes through
                // with its own file and line.
                throw RecipeError(path + ":" + std::to_string(lineNumber) + ": " + error.what());
            }
        }
    }

    Recipe finish()
    {
        // Layers that belong to no instrument are the sound itself.
        if (recipe.instruments.count(""))
            recipe.notes.push_back({});
        // By now all lines are read, so tracks get the last tempo given, and a section may stand
        // below the song that names it.
        float start = 0;
        for (const auto& name : song) {
            auto section = sections.find(name);
            if (section == sections.end())
                throw RecipeError("no section " + name);
            for (const auto& track : section->second.tracks)
                writeNotes(section->second, track, start);
            start += float(section->second.bars) * bar();
        }
        // Unless a length is given, a song ends with its last section. What still rings then is
        // cut, or wraps round in a loop.
        if (!song.empty() && recipe.length == 0)
            recipe.length = start;
        for (const auto& note : recipe.notes)
            if (!recipe.instruments.count(note.instrument))
                throw RecipeError("no instrument " + note.instrument);
        return std::move(recipe);
    }

private:
    float bar() const { return 4 * 60 / tempo; }

    void readStatement(const std::string& path, const std::string& line,
                       const std::vector<std::string>& all)
    {
        const std::string& what = all[0];
        // The path is all that follows "include ", inner spaces too, and counts from the folder of
        // the file that holds the line.
        if (what == "include")
            read((std::filesystem::path(path).parent_path() / line.substr(8)).string());
        else if (what == "length")
            recipe.length = number(all.at(1));
        else if (what == "loudness")
            recipe.loudness = number(all.at(1));
        else if (what == "loops")
            recipe.loops = true;
        else if (what == "room") {
            recipe.roomAmount = number(all.at(1));
            recipe.roomSeconds = number(all.at(2));
        } else if (what == "tempo")
            tempo = number(all.at(1));
        else if (what == "song")
            song.assign(all.begin() + 1, all.end());
        else if (what == "play") {
            // The line is read as a section of its own without chords, so its notes must be named
            // or "x". The "end" behind the pattern stops it after one round, where a track would
            // repeat; 64 bars are the most it can last. It starts at 0 and uses the tempo known so
            // far.
            Section once{64, {}, {}};
            readSectionLine(once, {all.begin() + 1, all.end()});
            once.tracks[0].pattern.push_back("end");
            writeNotes(once, once.tracks[0], 0);
        } else
            throw std::invalid_argument("unknown word " + what);
    }

    void readSectionLine(Section& section, const std::vector<std::string>& all)
    {
        if (all[0] == "chords") {
            section.chords.assign(all.begin() + 1, all.end());
            // The tones are thrown away: this only makes a misspelt chord fail here, where the
            // line is known.
            for (const auto& chord : section.chords)
                chordTones(chord);
            return;
        }
        Track track;
        track.instrument = all[0];
        size_t i = 1;
        // Steps onto the word behind the key, so that i rests on the last word used and the loop
        // moves on to the next key.
        auto value = [&] { return number(all.at(++i)); };
        for (; i < all.size() && all[i] != ":"; ++i) {
            const std::string& key = all[i];
            if (key == "step")
                track.step = value();
            else if (key == "level")
                track.level = value();
            else if (key == "pan")
                track.pan = value();
            else if (key == "wet")
                track.wet = value();
            else if (key == "swing")
                track.swing = value();
            else if (key == "octave")
                track.octave = int(value());
            else if (key == "fold")
                track.fold = true;
            else if (key == "echo") {
                track.echoStep = value();
                track.echoLevel = value();
            } else
                throw std::invalid_argument("unknown word " + key);
        }
        for (++i; i < all.size(); ++i)
            if (all[i] != "|")
                track.pattern.push_back(all[i]);
        if (track.pattern.empty())
            throw std::invalid_argument("no notes");
        section.tracks.push_back(track);
    }

    // Walks through the section and repeats the pattern until it is full. With steps of 1/8 at a
    // tempo of 120, each step lasts 0.25 seconds and 4 bars have 32 of them.
    void writeNotes(const Section& section, const Track& track, float sectionStart)
    {
        float stepSeconds = track.step * bar();
        int steps = int(std::lround(float(section.bars) / track.step));
        const auto& pattern = track.pattern;
        auto token = [&](int step) { return pattern[size_t(step) % pattern.size()]; };
        for (int step = 0; step < steps; ++step) {
            std::string text = token(step);
            if (text == "end")
                return;
            if (text == "." || text == "-")
                continue;
            // A hold carries on across the end of the pattern into its next round, but not beyond
            // the section.
            int held = 1;
            while (step + held < steps && token(step + held) == "-")
                ++held;
            Note note;
            note.instrument = track.instrument;
            note.start = sectionStart + float(step) * stepSeconds;
            // Swing delays every second step by a part of a step: 0.2 of 0.25 seconds is 0.05. The
            // length stays as it is.
            if (step % 2)
                note.start += track.swing * stepSeconds;
            note.length = float(held) * stepSeconds;
            note.pan = track.pan;
            note.wet = track.wet;
            note.level = track.level;
            if (text.back() == '!') { // accent
                note.level *= 1.4f;
                text.pop_back();
            }
            std::istringstream parts(text);
            for (std::string part; std::getline(parts, part, '+');) {
                note.pitch =
                    frequency(float(semitone(section, track, part, float(step) * track.step)));
                add(note, track);
            }
        }
    }

    // Takes the note by value, so the changes made for its echoes don't reach the next note of a
    // chord.
    void add(Note note, const Track& track)
    {
        recipe.notes.push_back(note);
        // Each echo is later and weaker than the one before and on the other side: an echo level
        // of 0.5 leaves 0.5, 0.25, 0.125 and 0.0625. A pan beyond the edge is clamped when the
        // sound is rendered.
        for (int echo = 0; echo < 4 && track.echoStep > 0; ++echo) {
            note.start += track.echoStep * bar();
            note.level *= track.echoLevel;
            note.pan = echo % 2 ? track.pan - 0.5f : track.pan + 0.5f;
            recipe.notes.push_back(note);
        }
    }

    // A note by name ("F#4"), a tone of the bar's chord by number, or "x" where pitch has no say.
    int semitone(const Section& section, const Track& track, std::string text, float bars) const
    {
        if (text == "x")
            return 60;
        if (text[0] >= 'A' && text[0] <= 'G') {
            int tone = pitchClass(text);
            return tone + 12 * (std::stoi(text) + 1);
        }
        int degree = std::stoi(text) - 1;
        if (section.chords.empty() || degree < 0)
            throw std::invalid_argument("no chord for " + text);
        // The small extra keeps a step that rounding leaves a hair below a bar line from taking
        // the chord before.
        auto tones = chordTones(section.chords[size_t(bars + 0.001f) % section.chords.size()]);
        int count = int(tones.size());
        // Numbers past the chord's size climb by octaves: 4 on a C major chord is its first tone
        // plus 12.
        int tone = tones[size_t(degree % count)] + 12 * (degree / count);
        // Folded, neighbouring chords keep to the same octave and move little.
        if (track.fold)
            tone = (tone % 12 + 12) % 12;
        // Octave 4 adds 60. The double remainder above keeps a folded tone within 0 to 11 even
        // when it was negative, as the root of Cb is.
        return tone + 12 * (track.octave + 1);
    }

    void readLayer(std::vector<Layer>& layers, const std::vector<std::string>& all)
    {
        Layer layer;
        layer.wave = waves.at(all[0]);
        size_t i = 1;
        if (layer.wave != Wave::noise)
            layer.pitch = curve(all.at(i++));
        auto text = [&]() -> const std::string& { return all.at(++i); };
        auto value = [&] { return number(text()); };
        // Built anew for each layer, because the handlers write to this very layer and move this
        // i.
        const std::map<std::string, std::function<void()>> keys{
            {"at", [&] { layer.start = value(); }},
            {"attack", [&] { layer.attack = value(); }},
            {"hold",
             [&] {
                 layer.holdsNote = text() == "note";
                 if (!layer.holdsNote)
                     layer.hold = number(all[i]);
             }},
            {"decay", [&] { layer.decay = value(); }},
            {"level", [&] { layer.level = curve(text()); }},
            {"pan", [&] { layer.pan = curve(text()); }},
            {"lowpass", [&] { layer.lowpass = curve(text()); }},
            {"highpass", [&] { layer.highpass = curve(text()); }},
            {"band", [&] { layer.band = curve(text()); }},
            {"sharp", [&] { layer.sharpness = value(); }},
            {"drive", [&] { layer.drive = value(); }},
            {"unison",
             [&] {
                 layer.unison = int(value());
                 layer.detune = value();
             }},
            {"vibrato",
             [&] {
                 layer.vibratoRate = value();
                 layer.vibratoDepth = value();
             }},
            {"tremolo",
             [&] {
                 layer.tremoloRate = value();
                 layer.tremoloDepth = value();
             }},
            {"fm",
             [&] {
                 layer.modulatorRatio = value();
                 layer.modulatorIndex = curve(text());
             }},
            {"vowel", [&] { layer.vowels = text(); }},
            {"bright", [&] { layer.brightness = value(); }},
            {"times", [&] { layer.times = int(value()); }},
            {"within", [&] { layer.within = value(); }},
            {"vary", [&] { layer.vary = value(); }},
            {"wet", [&] { layer.wet = value(); }},
        };
        for (; i < all.size(); ++i) {
            auto key = keys.find(all[i]);
            if (key == keys.end())
                throw std::invalid_argument("unknown word " + all[i]);
            key->second();
        }
        layers.push_back(layer);
    }

    Recipe recipe;
    float tempo = 120;
    std::map<std::string, Section> sections;
    std::vector<std::string> song;
};

} // namespace

float Curve::at(float time, float whole, bool exponential) const
{
    if (points.size() == 1)
        return points[0];
    float length = seconds > 0 ? seconds : whole;
    // Past the end the last value stays. For 400>200>100 over 1 second, a time of 0.75 gives place
    // 1.5, half way through the second piece.
    float place = std::clamp(time / length, 0.0f, 1.0f) * float(points.size() - 1);
    // At the very end place equals the last index; this keeps index + 1 within the points.
    size_t index = std::min(size_t(place), points.size() - 2);
    float between = place - float(index), from = points[index], to = points[index + 1];
    // Equal times give equal ratios, so a pitch glides evenly to the ear: half way from 200 to 100
    // is 141.4, not 150. A piece that touches 0 has no such ratio and runs in a straight line.
    if (exponential && from > 0 && to > 0)
        return from * std::pow(to / from, between);
    return from + (to - from) * between;
}

Recipe readRecipe(const std::string& path)
{
    Reader reader;
    reader.read(path);
    return reader.finish();
}
