#pragma once

#include "tools/sounds/Synthesiser.h"

// What happens to a sound once all its layers are summed.

// Adds the echo of a hall to `dry`, fed by `wet`. In a loop the end rings on into the start.
void addRoom(Stereo& dry, const Stereo& wet, const Recipe& recipe);

// Cuts the silent tail, brings the loudest moment to the wanted loudness and keeps peaks in range.
void finish(Stereo& sound, const Recipe& recipe);

// Loudness as an ear weighs it, in dB: of the whole when it loops, else of its loudest moment.
float loudness(const Stereo& sound, bool whole);
