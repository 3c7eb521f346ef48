#pragma once

#include <map>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

// A sound recipe as text, read into layers that sound together. package/sounds/RECIPES.md tells
// how one is written.

// Values passed one after the other, evenly spread over `seconds` (0: as long as the layer lasts).
struct Curve {
    std::vector<float> points;
    float seconds = 0;
    bool relative = false; // to the note that is played

    Curve(float value = 0) : points{value} {}
    float at(float time, float whole, bool exponential) const;
    bool constant() const { return points.size() == 1; }
};

enum class Wave { sine, saw, square, triangle, noise, pluck, voice };

struct Layer {
    Wave wave = Wave::sine;
    Curve pitch{440};
    Curve level{1}, pan{0};
    float start = 0, attack = 0.001f, hold = 0, decay = 0.2f;
    bool holdsNote = false;
    Curve lowpass, highpass, band; // 0: none
    float sharpness = 0.7f;
    float drive = 0;
    int unison = 1;
    float detune = 0; // cents
    float vibratoRate = 0, vibratoDepth = 0, tremoloRate = 0, tremoloDepth = 0;
    float modulatorRatio = 0;
    Curve modulatorIndex;
    std::string vowels = "a";
    float brightness = 0.5f;
    int times = 1;
    float within = 0, vary = 0;
    float wet = 1;
};

// One sounding of an instrument, in seconds from the start.
struct Note {
    std::string instrument;
    float start = 0, length = 0.2f, pitch = 261.6f, level = 1, pan = 0, wet = 1;
};

struct Recipe {
    std::vector<std::string> files; // it and what it includes
    std::map<std::string, std::vector<Layer>> instruments;
    std::vector<Note> notes;
    float length = 0; // 0: until it is quiet
    bool loops = false;
    float loudness = -18;
    float roomAmount = 0, roomSeconds = 1;
};

// What is wrong in a recipe, with its file and line.
struct RecipeError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

Recipe readRecipe(const std::string& path);
