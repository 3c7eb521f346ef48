#pragma once

#include "Classes/SocketLib/Sockets.h"

#include <chrono>
#include <functional>

// Threads that belong together and end together: a match's, a room server's. They are never waited
// for; whatever they use, they own a share of. An end request reaches a thread wherever it waits:
// in sleepUntil, or for one of the group's sockets, which it shuts down. Any thread may call.
class BadmintonSubThreadMgr {
public:
    using Clock = std::chrono::steady_clock;

    BadmintonSubThreadMgr();
    ~BadmintonSubThreadMgr(); // asks them to end
    BadmintonSubThreadMgr(const BadmintonSubThreadMgr&) = delete;
    BadmintonSubThreadMgr& operator=(const BadmintonSubThreadMgr&) = delete;

    // The work is gone, with all it holds, before its return counts.
    void createSubThreadAndDetach(std::function<void()> work);
    void shutDownAtEnd(const std::shared_ptr<Socket>& socket);

    // For the threads: whether to leave
    bool shouldAllSubThreadBreakAndReturn() const;
    // False: leave
    bool sleepUntil(Clock::time_point time) const;

    int getCurrentRunningSubThreadCount() const;
    // `completed` runs when the last thread has returned, on that thread; at once if there is none.
    // Afterwards the group is like new.
    void markEndAndWaitAllSubThreadIsReturned(std::function<void()> completed);

    // For the program's end: asks every group, and waits a second at most.
    static void endAll();

private:
    struct State;
    std::shared_ptr<State> state;
};

// Turns at even distances. Those that came late are made up, unless the device has slept.
class SteadyTurns {
public:
    SteadyTurns(const BadmintonSubThreadMgr& group, std::chrono::milliseconds length)
        : group(group), length(length)
    {
    }
    // Waits for the next one. False: leave
    bool next();

private:
    const BadmintonSubThreadMgr& group;
    const std::chrono::milliseconds length;
    BadmintonSubThreadMgr::Clock::time_point time = BadmintonSubThreadMgr::Clock::now();
};
