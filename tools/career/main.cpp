// careers tournaments|worldcups COUNT [FIRST]: plays so many on a bad line, with a game that dies
// now and then, a hundred for each seed from FIRST on, and tells of those that went wrong.

#include "tools/career/Runs.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <string>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace {

constexpr int together = 100;

const std::map<std::string, std::string (*)(unsigned seed, int count)> careers = {
    {"tournaments", playTournaments},
    {"worldcups", playWorldCups},
};

[[noreturn]] void play(std::string (*career)(unsigned, int), unsigned seed)
{
    const std::string problem = career(seed, together);
    if (!problem.empty())
        std::printf("seed %u, %s\n", seed, problem.c_str());
    std::fflush(stdout);
    std::_Exit(problem.empty() ? 0 : 1);
}

} // namespace

int main(int count, char** words)
{
    const auto career = careers.find(count > 1 ? words[1] : "");
    if (career == careers.end()) {
        std::puts("careers tournaments|worldcups COUNT [FIRST]");
        return 2;
    }
    const unsigned seeds = unsigned(count > 2 ? std::atoi(words[2]) : together) / together;
    const unsigned first = unsigned(count > 3 ? std::atoi(words[3]) : 1);
    const unsigned sideBySide = std::max(1u, std::thread::hardware_concurrency() / 2);
    unsigned begun = 0, running = 0, wrong = 0;
    while (begun < seeds || running > 0) {
        if (begun < seeds && running < sideBySide) {
            if (fork() == 0)
                play(career->second, first + begun);
            ++begun;
            ++running;
            continue;
        }
        int status = 0;
        wait(&status);
        --running;
        wrong += status != 0;
        if (WIFSIGNALED(status))
            std::printf("a career ended by signal %d\n", WTERMSIG(status));
    }
    std::printf("%u of %u hundreds went wrong\n", wrong, seeds);
    return wrong ? 1 : 0;
}
