#include "Classes/Core/BackgroundWork.h"

#include "engine/base/MainThread.h"

#include <thread>

namespace {
// Joins at the end of the process, too.
std::jthread worker;
int generation = 0;
} // namespace

void BackgroundWork::run(std::function<void()> work, std::function<void()> completed)
{
    if (worker.joinable())
        worker.join();
    worker = std::jthread([work = std::move(work), completed = std::move(completed),
                           mine = generation] {
        work();
        engine::runOnMainThread([completed, mine] {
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
