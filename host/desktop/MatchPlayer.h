#pragma once

#include "host/desktop/Hands.h"

// Plays a match as somebody does who sees the screen: he runs to where the shuttle comes down, and
// strikes when it is in reach, away from the opponent.
class MatchPlayer {
public:
    explicit MatchPlayer(Hands& hands) : hands(hands) {}
    ~MatchPlayer() { run(nullptr); }
    MatchPlayer(const MatchPlayer&) = delete;

    // Once a frame.
    void play();

private:
    void run(const char* pad);

    Hands& hands;
    const char* pressed = nullptr;
    engine::Vec2 last;
    int stillFrames = 0, pause = 0;
};
