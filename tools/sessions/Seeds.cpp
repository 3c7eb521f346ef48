#include "tools/sessions/Seeds.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace {

constexpr unsigned longest = 300; // seconds

[[noreturn]] void playOne(unsigned seed, const std::function<std::string(unsigned)>& play)
{
    alarm(longest);
    const std::string problem = play(seed);
    if (!problem.empty())
        std::printf("seed %u: %s\n", seed, problem.c_str());
    std::fflush(stdout);
    std::_Exit(problem.empty() ? 0 : 1);
}

} // namespace

unsigned playSeeds(unsigned first, unsigned count, const std::function<std::string(unsigned)>& play)
{
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    const unsigned sideBySide = std::max(1u, std::thread::hardware_concurrency() / 2);
    unsigned begun = 0, running = 0, wrong = 0;
    while (begun < count || running > 0) {
        if (begun < count && running < sideBySide) {
            if (fork() == 0)
                playOne(first + begun, play);
            ++begun;
            ++running;
            continue;
        }
        int status = 0;
        wait(&status);
        --running;
        wrong += status != 0;
        if (WIFSIGNALED(status))
            std::printf("one ended by signal %d\n", WTERMSIG(status));
    }
    return wrong;
}
