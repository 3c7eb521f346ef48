#include "engine/base/Scheduler.h"

#include "engine/base/Owner.h"
#include "engine/base/RemoveWhere.h"

#include <algorithm>
#include <cmath>

namespace engine {

struct Scheduler::Entry {
    Ref* target;
    Owner* owner; // the target, where it is one
    // Owners of other objects may forget to unschedule.
    Weak<Ref> life;
    Timer timer;
    std::function<void(float)> run;
    bool everyFrame;
    // Towards the next call, and since the last one: what a late frame has left over counts for the
    // next time.
    float elapsed = 0, since = 0;
    bool started = false, removed = false;
};

Scheduler& Scheduler::get()
{
    // Never destroyed: destructors of late objects still ask it.
    static auto* scheduler = new Scheduler();
    return *scheduler;
}

bool Scheduler::resting(const Entry& entry) const
{
    if (isPaused(entry.target))
        return true;
    return entry.owner && !entry.timer.notPaused && !entry.owner->isRunning();
}

void Scheduler::add(Ref* target, const Timer& timer, std::function<void(float)> run,
                    bool everyFrame)
{
    auto* owner = dynamic_cast<Owner*>(target);
    if (owner)
        owner->registered = true;
    entries.push_back(
        std::make_shared<Entry>(Entry{target, owner, target, timer, std::move(run), everyFrame}));
}

void Scheduler::schedule(Ref* target, const Timer& timer, std::function<void(float)> run)
{
    if (!isScheduled(target, timer.key))
        add(target, timer, std::move(run), false);
}

void Scheduler::scheduleUpdate(Ref* target, std::function<void(float)> update, bool notPaused)
{
    for (const auto& entry : entries)
        if (entry->everyFrame && entry->target == target && entry->life)
            return;
    add(target, {"", 0, forEver, 0, notPaused}, std::move(update), true);
}

void Scheduler::unschedule(Ref* target, const std::string& key)
{
    removeWhere(entries, [&](const Entry& entry) {
        return entry.target == target && !entry.everyFrame && entry.timer.key == key;
    });
}

void Scheduler::unscheduleUpdate(Ref* target)
{
    removeWhere(entries,
                [&](const Entry& entry) { return entry.target == target && entry.everyFrame; });
}

void Scheduler::unscheduleAll(Ref* target)
{
    removeWhere(entries, [&](const Entry& entry) { return entry.target == target; });
    resume(target);
}

bool Scheduler::isScheduled(Ref* target, const std::string& key) const
{
    return std::any_of(entries.begin(), entries.end(), [&](const auto& entry) {
        return entry->target == target && entry->life && !entry->everyFrame &&
               entry->timer.key == key;
    });
}

void Scheduler::pause(Ref* target)
{
    if (isPaused(target))
        return;
    if (auto* owner = dynamic_cast<Owner*>(target))
        owner->registered = true;
    paused.push_back(target);
}

void Scheduler::resume(Ref* target)
{
    // Those that are gone go with it: a new object may stand at an old one's address.
    std::erase_if(paused, [&](const auto& one) { return !one || one.get() == target; });
}

bool Scheduler::isPaused(Ref* target) const
{
    return std::any_of(paused.begin(), paused.end(),
                       [&](const auto& one) { return one.get() == target; });
}

void Scheduler::tick(float seconds)
{
    // Entries added by a callback wait for the next frame; removed ones are skipped.
    turn.assign(entries.begin(), entries.end());
    for (const auto& entry : turn) {
        if (entry->removed)
            continue;
        if (!entry->life) {
            removeWhere(entries, [&](const Entry& one) { return &one == entry.get(); });
            continue;
        }
        if (resting(*entry))
            continue;
        // The target may end inside its own callback.
        const Ptr<Ref> alive(entry->target);
        if (entry->everyFrame) {
            entry->run(seconds);
            continue;
        }
        entry->elapsed += seconds;
        entry->since += seconds;
        const float due = entry->timer.interval + (entry->started ? 0 : entry->timer.delay);
        // A hair of tolerance: sixty frames of 1/60 s make a second.
        if (entry->elapsed + 1e-4f < due)
            continue;
        const float since = std::exchange(entry->since, 0.0f);
        // An entry never runs to catch up.
        entry->elapsed = due > 0 ? std::min(entry->elapsed - due, due) : 0;
        entry->started = true;
        if (entry->timer.repeats != forEver && entry->timer.repeats-- <= 0)
            removeWhere(entries, [&](const Entry& one) { return &one == entry.get(); });
        entry->run(since);
    }
    turn.clear();
}

std::size_t Scheduler::count() const
{
    return entries.size();
}

} // namespace engine
