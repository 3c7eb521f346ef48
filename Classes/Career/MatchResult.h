#pragma once

#include "Classes/Core/GameMode.h"
#include "Classes/Match/Simulation/PlayerControl.h"

// How a match went, as plain values: all that its end needs to know of it.
struct MatchResult {
    GameMode mode = GameMode::offline;
    // A promotion match of a ranked player
    bool isPlayOff = false;
    // The server's key for the stroke that he learned in it: such a match counts for nothing else.
    const char* taught = nullptr;
    // Of the guided first matches 1 or 2, or 0
    int guidedStep = 0;

    int leftSets = 0, rightSets = 0;
    bool quit = false;
    // Coins that each player put in, and whether their phones lost each other, which costs nobody
    // any.
    int stake = 0;
    bool aborted = false;
    // He won every set 5:0.
    bool allFiveNil = false;
    // The tip about his skill was shown in it.
    bool skillTipShown = false;
    PlayerControl::Statistics player;

    bool isWon() const { return leftSets > rightSets && !quit; }
};
