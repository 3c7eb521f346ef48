#pragma once

#include <vector>

namespace engine {

// Takes the entries that meet the condition off a list of shared ones, and marks them as removed
// for whoever goes through a copy of the list. What their callables hold dies after the list is
// whole again: destructors may reach back here.
template <class Entry, class Condition>
void removeWhere(std::vector<Entry>& entries, Condition condition)
{
    std::vector<Entry> gone;
    std::erase_if(entries, [&](const Entry& entry) {
        if (!condition(*entry))
            return false;
        entry->removed = true;
        gone.push_back(entry);
        return true;
    });
}

} // namespace engine
