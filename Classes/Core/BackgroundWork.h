#pragma once

#include <functional>

// The start's long steps: reading the player's data and the sounds. Each runs on a thread beside
// the screen, one at a time, and its end comes back to the main thread. Whoever is about to take
// away what such a step uses calls finish() first. Main thread only.
class BackgroundWork {
public:
    static void run(std::function<void()> work, std::function<void()> completed);
    // Waits for what runs. Nothing that was started before completes any more.
    static void finish();
};
