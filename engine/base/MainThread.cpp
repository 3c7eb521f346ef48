#include "engine/base/MainThread.h"

#include <atomic>
#include <thread>

namespace engine {

namespace {
std::atomic<std::thread::id> mainThreadId{std::this_thread::get_id()};
} // namespace

void MainThreadQueue::post(std::function<void()> work)
{
    std::lock_guard lock(mutex);
    waiting.push_back(std::move(work));
}

void MainThreadQueue::runWaiting()
{
    mainThreadId = std::this_thread::get_id();
    std::vector<std::function<void()>> now;
    {
        std::lock_guard lock(mutex);
        now.swap(waiting);
    }
    // The lock is free again: work may post more work.
    for (auto& work : now)
        work();
}

void MainThreadQueue::discardWaiting()
{
    // Destroyed after the lock is free again, as what they hold may post.
    std::vector<std::function<void()>> dropped;
    std::lock_guard lock(mutex);
    dropped.swap(waiting);
}

MainThreadQueue& mainThread()
{
    // Never destroyed: detached threads post until the process is gone.
    static auto* queue = new MainThreadQueue();
    return *queue;
}

bool isMainThread()
{
    return std::this_thread::get_id() == mainThreadId;
}

} // namespace engine
