/*
 * Counts down waiting callbacks, one step per run(), and calls those that are due. Changes made by
 * callbacks during a run are held back until the list is no longer walked, except for clear(),
 * which ends the run.
 */
#include "Classes/Match/Simulation/FrameActCenter.h"

#include <algorithm>
#include <utility>

void FrameActCenter::pushFrameAct(const void* owner, int frames, std::function<void()> callback,
                                  std::string name)
{
    FrameAct act{owner, frames, 0, std::move(name), std::move(callback)};
    if (running)
        late.push_back(std::move(act));
    else
        acts.push_back(std::move(act));
}

void FrameActCenter::run()
{
    running = true;
    cleared = false;
    for (auto act = acts.begin(); act != acts.end();) {
        // With frames = 2, two runs only count and the third one calls; with 0 the next run calls.
        if (act->waited != act->frames) {
            ++act->waited;
            ++act;
            continue;
        }
        // Taken out of the list before the call, so that a callback that calls clear() doesn't
        // destroy itself.
        const auto callback = std::move(act->callback);
        act = acts.erase(act);
        callback();
        // The list was emptied, so the iterator is no longer valid.
        if (cleared)
            break;
    }
    running = false;

    // An act that has run meanwhile isn't found, and its removal lapses.
    for (const auto& [owner, name] : std::exchange(removals, {})) {
        const auto found = std::ranges::find_if(
            acts, [&](const FrameAct& act) { return act.owner == owner && act.name == name; });
        if (found != acts.end())
            acts.erase(found);
    }
    std::ranges::move(std::exchange(late, {}), std::back_inserter(acts));
}

void FrameActCenter::removeActFrom(const void* owner)
{
    for (const FrameAct& act : acts)
        if (act.owner == owner)
            removals.emplace_back(owner, act.name);
}

void FrameActCenter::removeActFrom(const void* owner, const std::string& name)
{
    for (const FrameAct& act : acts)
        if (act.owner == owner && act.name == name)
            removals.emplace_back(owner, name);
}

void FrameActCenter::clear()
{
    acts.clear();
    late.clear();
    removals.clear();
    cleared = true;
}
