#pragma once

#include <ctime>

// The festivals' days by the phone's calendar, from the design tables.

// Numbered as in the table.
enum class Festival { nationalDay, anniversary, christmas, moonFestival, halloween };

struct EventDays {
    int year = 0, month = 0, first = 0, last = 0; // both included; nothing is in year 0

    bool include(const std::tm& day) const
    {
        return day.tm_year + 1900 == year && day.tm_mon + 1 == month && day.tm_mday >= first &&
               day.tm_mday <= last;
    }
};

EventDays getDays(Festival festival);
// By the server's clock.
std::tm getToday();
bool isToday(Festival festival);
