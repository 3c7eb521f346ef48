#pragma once

#include <vector>

// A notification that asks an absent player back.
struct PlayReminder {
    int ID;
    int seconds; // from now
    int text;    // its number
};

// Twice a day, at noon and in the evening, for a month.
std::vector<PlayReminder> playReminders(int now);
