// sessions FIRST COUNT [hostile]: plays a session for each of these seeds, in a process of its own,
// and tells of those that went wrong.

#include "tools/sessions/Session.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace {

constexpr unsigned longest = 300; // seconds

[[noreturn]] void play(unsigned seed, bool hostile)
{
    alarm(longest);
    const std::string problem = hostile ? playHostileSession(seed) : playSession(seed);
    if (!problem.empty())
        std::printf("seed %u: %s\n", seed, problem.c_str());
    std::fflush(stdout);
    std::_Exit(problem.empty() ? 0 : 1);
}

} // namespace

int main(int count, char** words)
{
    const unsigned first = count > 1 ? unsigned(std::atoi(words[1])) : 1;
    const unsigned seeds = count > 2 ? unsigned(std::atoi(words[2])) : 1;
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    const unsigned sideBySide = std::max(1u, std::thread::hardware_concurrency() / 2);
    unsigned begun = 0, running = 0, wrong = 0;
    while (begun < seeds || running > 0) {
        if (begun < seeds && running < sideBySide) {
            if (fork() == 0)
                play(first + begun, count > 3);
            ++begun;
            ++running;
            continue;
        }
        int status = 0;
        wait(&status);
        --running;
        wrong += status != 0;
        if (WIFSIGNALED(status))
            std::printf("a session ended by signal %d\n", WTERMSIG(status));
    }
    std::printf("%u of %u sessions went wrong\n", wrong, seeds);
    return wrong ? 1 : 0;
}
