#pragma once

#include <cstddef>
#include <functional>
#include <mutex>
#include <vector>

namespace engine {

// Hands work from any thread to the main thread. Pieces of work run in the order in which they were
// posted, during the next frame; one posted by another waits for the frame after. While the frame
// loop is stopped they wait.
class MainThreadQueue {
public:
    void post(std::function<void()> work);

    // Called by the frame loop, once a frame. Its caller is the main thread from then on.
    void runWaiting();

    // For a shutdown: what waits never runs.
    void discardWaiting();

private:
    mutable std::mutex mutex;
    std::vector<std::function<void()>> waiting;
};

MainThreadQueue& mainThread();
inline void runOnMainThread(std::function<void()> work)
{
    mainThread().post(std::move(work));
}
bool isMainThread();

} // namespace engine
