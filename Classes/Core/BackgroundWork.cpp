#include "Classes/Core/BackgroundWork.h"

#include "engine/base/MainThread.h"

#include <cstdlib>
#include <thread>

namespace {
std::jthread worker;
int generation = 0;
} // namespace

void BackgroundWork::run(std::function<void()> work, std::function<void()> completed)
{
    if (worker.joinable())
        worker.join();
    // A process may end without anybody's goodbye. The newest handler runs first: before anything
    // goes that was made until now, and that the work may use.
    std::atexit(finish);
    worker = std::jthread(
        [work = std::move(work), completed = std::move(completed), mine = generation]() mutable {
            work();
            // Moved on, never copied: what it holds is counted by the main thread.
            engine::runOnMainThread([completed = std::move(completed), mine] {
                if (mine == generation)
                    completed();
            });
        });
}

void BackgroundWork::finish()
{
    ++generation;
    if (worker.joinable())
        worker.join();
}
