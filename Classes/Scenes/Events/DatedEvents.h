#pragma once

#include <functional>
#include <span>

// What comes and goes with the calendar in the main menu: one row an event. The right column shows
// the icons of those that are on, as far as there is room, and the others greet who comes in.
struct DatedEvent {
    const char* name; // of its icon's node
    // Its scene file below ANIMATIONS/ANIMATION, and the button in it; null where it has none. The
    // file plays "StartAnim", then "Ready_Loop" until the player has looked at it, and then stands
    // at frame 30; a node "RedDot" shows while something is ready.
    const char *icon, *button;
    bool (*isOn)();
    void (*open)();
    // Opens by itself, at most as often as the event wants; false when it has nothing to say. Asked
    // only while the event is on; may be null. `closed` says whether the next ones may greet, too.
    bool (*greet)(const std::function<void(bool goesOn)>& closed);
    int (*countReady)(); // for the red dot; may be null
};

// In the order in which they greet.
std::span<const DatedEvent> getDatedEvents();
