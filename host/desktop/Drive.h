#pragma once

#include <atomic>
#include <string>

namespace engine {
class Application;
}

// From now on Ctrl-C and the system's request to end let the script fail at its next frame, so that
// the game ends in order; asked twice, the program ends at once.
void endDriveOnSignals();

// Plays the game by a script, one step a line, in frames of 1/60 s as fast as the machine allows.
// CONTRIBUTING.md has the steps. False, with a line that says where and why, when a step fails.
// `closed` is set when the game closes itself; `seed` gives the random player its luck. With a
// server in this program, a frame waits for the answers that are due.
bool drive(engine::Application& game, const std::string& script, std::atomic<bool>& closed,
           unsigned seed, bool hasServer);
