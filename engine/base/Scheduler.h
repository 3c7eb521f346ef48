#pragma once

#include "engine/base/Ref.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

constexpr int forEver = -1;

// Timers and frame updates, by target and key. A target is any counted object; a node's entries
// rest while it is outside the running scene, unless they are scheduled as "not paused".
class Scheduler {
public:
    static Scheduler& get();

    struct Timer {
        std::string key;
        float interval = 0;
        // How often it runs again after the first time; forEver never ends.
        int repeats = forEver;
        float delay = 0;
        // Runs even though its node never entered a scene.
        bool notPaused = false;
    };

    // The first call comes after the interval (and the delay), with the time since the last call.
    // While the same key is pending, scheduling it again changes nothing.
    void schedule(Ref* target, const Timer& timer, std::function<void(float)> run);
    void unschedule(Ref* target, const std::string& key);
    void unscheduleAll(Ref* target);
    bool isScheduled(Ref* target, const std::string& key) const;

    // The same without a target, for what outlives every screen.
    void schedule(const Timer& timer, std::function<void(float)> run)
    {
        schedule(&lasting, timer, std::move(run));
    }
    void unschedule(const std::string& key) { unschedule(&lasting, key); }
    void unscheduleAll() { unscheduleAll(&lasting); }
    bool isScheduled(const std::string& key) { return isScheduled(&lasting, key); }

    // Once a frame. For nodes, use Node::scheduleUpdate().
    void scheduleUpdate(Ref* target, std::function<void(float)> update, bool notPaused = false);
    void unscheduleUpdate(Ref* target);

    // Pausing keeps the elapsed part of an interval.
    void pause(Ref* target);
    void resume(Ref* target);
    bool isPaused(Ref* target) const;

    void tick(float seconds);
    std::size_t count() const;

private:
    struct Entry;
    struct Lasting : Ref {};
    Lasting lasting;
    std::vector<std::shared_ptr<Entry>> entries;
    // This frame's entries; kept, so that a frame allocates nothing.
    std::vector<std::shared_ptr<Entry>> turn;
    std::vector<Weak<Ref>> paused;
    bool resting(const Entry& entry) const;
    void add(Ref* target, const Timer& timer, std::function<void(float)> run, bool everyFrame);
};

} // namespace engine
