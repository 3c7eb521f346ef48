#pragma once

#include <functional>
#include <string>

namespace engine {
class Owner;
}

// Begins the next day while the game runs, whatever is open. The game's own clock only says when to
// ask, since the phone's may have moved it: a day begins by the time in the server's answer, and
// without an answer none does.
class NewDay {
public:
    // From the account's start to its end.
    static void watch();
    static void stop();

    // Midnight has passed by the game's clock, and the day has not begun yet.
    static bool isDue();
    // For a tap on what the day changes. True while a day is due: then the tap buys nothing, and
    // the player waits for the server instead.
    static bool comesFirst();

    // For a screen that shows something of the day; it ends with its listener.
    static void whenBegun(engine::Owner* listener, std::function<void()> begun);
    // Tells the account's present day from every other; empty before its first.
    static std::string getBegun();
};
