#pragma once

#include "Classes/Versus/Rules/NetVersusSimulation.h"

#include <optional>
#include <random>

// Plays like somebody who knows the game and errs: runs to where the shuttle comes down, a little
// late and not quite to the spot, and strikes when it is there.
class AveragePlayer {
public:
    // The delay is that from a press to the frame in which it counts.
    AveragePlayer(Side side, unsigned seed, int delay = 0) : side(side), random(seed), delay(delay)
    {
    }
    // The keys after this frame; none when nothing changes.
    std::optional<InputCmd_Raw> act(const NetVersusSimulation& match);

private:
    InputCmd_Raw decide(const NetVersusSimulation& match);
    void serve(InputCmd_Raw& keys);
    void strike(const NetVersusSimulation& match, InputCmd_Raw& keys);
    void runTo(std::int64_t place, std::int64_t from, InputCmd_Raw& keys) const;
    std::optional<std::int64_t> findPlace(const NetVersusSimulation& match) const;
    int draw(int least, int most);

    Side side;
    std::mt19937 random;
    int delay;
    InputCmd_Raw held;
    bool isComing = false; // the shuttle, to him
    int wait = 0;          // frames before he does what he has seen
    std::int64_t error = 0;
};
