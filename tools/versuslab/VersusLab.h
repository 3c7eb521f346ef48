#pragma once

#include "tools/versuslab/VirtualMatch.h"

#include "Classes/Versus/Rules/NetVersusSimulation.h"

#include <iosfwd>
#include <string>

// How matches between two average players go; adds up over many.
struct VersusTally {
    // Low, middle, high: long strokes that were met well, and those of them that fell on the
    // hitter's own side.
    struct LongStrokes {
        int all = 0, short_ = 0;
    };
    int matches = 0, leftWins = 0, points = 0, strokes = 0;
    long frames = 0;
    LongStrokes longStrokes[3];
};

// Plays a match on one device, as two players with this seed's luck do.
void playMatch(const VersusRules& rules, unsigned seed, VersusTally& tally);

// The same match on two devices over a line that loses and delays.
struct LineResult {
    bool isDecided = false;   // on both
    int firstDifference = -1; // frame; -1: none, as it must be
    bool isSameScore = false;
    double speed = 0;       // 1 is real time
    double longestStop = 0; // milliseconds
    double seconds = 0;
};
LineResult playOverLine(const VersusRules& rules, const LineQuality& line, unsigned seed);

// Plays a match log again. Says what is wrong with it, with the first frame that differs; "" when
// nothing is.
std::string replay(const VersusRules& rules, std::istream& log);
