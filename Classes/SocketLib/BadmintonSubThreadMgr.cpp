#include "Classes/SocketLib/BadmintonSubThreadMgr.h"

#include "engine/net/OnTheWay.h"

#include <condition_variable>
#include <mutex>
#include <thread>

struct BadmintonSubThreadMgr::State {
    std::mutex mutex;
    std::condition_variable ended;
    int running = 0;
    bool ending = false;
    std::vector<std::weak_ptr<Socket>> sockets;
    std::vector<std::function<void()>> completed;

    void requestEnd()
    {
        ending = true;
        for (const auto& socket : sockets)
            if (const auto open = socket.lock())
                open->ShutDown();
        ended.notify_all();
    }
    void returned()
    {
        std::vector<std::function<void()>> calls;
        {
            const std::lock_guard lock(mutex);
            if (--running == 0 && ending) {
                ending = false;
                sockets.clear();
                calls.swap(completed);
            }
        }
        for (const auto& call : calls)
            call();
    }

    // Never destroyed: detached threads may outlive everything else.
    struct All {
        std::mutex mutex;
        std::vector<std::weak_ptr<State>> groups;
    };
    static All& all()
    {
        static auto* all = new All();
        return *all;
    }
};

BadmintonSubThreadMgr::BadmintonSubThreadMgr() : state(std::make_shared<State>())
{
    const std::lock_guard lock(State::all().mutex);
    auto& groups = State::all().groups;
    std::erase_if(groups, [](const auto& group) { return group.expired(); });
    groups.push_back(state);
}

BadmintonSubThreadMgr::~BadmintonSubThreadMgr()
{
    markEndAndWaitAllSubThreadIsReturned({});
}

void BadmintonSubThreadMgr::createSubThreadAndDetach(std::function<void()> work)
{
    const std::lock_guard lock(state->mutex);
    std::thread([state = state, work = std::move(work)]() mutable {
        work();
        work = nullptr;
        state->returned();
        --engine::threadsInRealTime;
    }).detach();
    ++state->running;
    ++engine::threadsInRealTime;
}

void BadmintonSubThreadMgr::shutDownAtEnd(const std::shared_ptr<Socket>& socket)
{
    const std::lock_guard lock(state->mutex);
    std::erase_if(state->sockets, [](const auto& known) { return known.expired(); });
    state->sockets.push_back(socket);
    if (state->ending)
        socket->ShutDown();
}

bool BadmintonSubThreadMgr::shouldAllSubThreadBreakAndReturn() const
{
    const std::lock_guard lock(state->mutex);
    return state->ending;
}

bool BadmintonSubThreadMgr::sleepUntil(Clock::time_point time) const
{
    std::unique_lock lock(state->mutex);
    return !state->ended.wait_until(lock, time, [this] { return state->ending; });
}

int BadmintonSubThreadMgr::getCurrentRunningSubThreadCount() const
{
    const std::lock_guard lock(state->mutex);
    return state->running;
}

void BadmintonSubThreadMgr::markEndAndWaitAllSubThreadIsReturned(std::function<void()> completed)
{
    {
        const std::lock_guard lock(state->mutex);
        if (state->running > 0) {
            if (completed)
                state->completed.push_back(std::move(completed));
            state->requestEnd();
            return;
        }
    }
    if (completed)
        completed();
}

void BadmintonSubThreadMgr::endAll()
{
    {
        const std::lock_guard lock(State::all().mutex);
        for (const auto& group : State::all().groups)
            if (const auto state = group.lock()) {
                const std::lock_guard groupLock(state->mutex);
                if (state->running > 0)
                    state->requestEnd();
            }
    }
    const auto end = Clock::now() + std::chrono::seconds(1);
    while (engine::threadsInRealTime > 0 && Clock::now() < end)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

bool SteadyTurns::next()
{
    constexpr std::chrono::milliseconds slept(250);
    time += length;
    const auto now = BadmintonSubThreadMgr::Clock::now();
    if (now - time > slept)
        time = now;
    return group.sleepUntil(time);
}
