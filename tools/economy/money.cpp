// money FIRST COUNT [trades]: plays a spree for each of these seeds, and tells of those that went
// wrong; with "trades" also what was traded.

#include "tools/economy/Spree.h"

#include <cstdio>
#include <cstdlib>
#include <sys/wait.h>
#include <unistd.h>

int main(int count, char** words)
{
    const unsigned first = count > 1 ? unsigned(std::atoi(words[1])) : 1;
    const unsigned seeds = count > 2 ? unsigned(std::atoi(words[2])) : 1;
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    int wrong = 0;
    for (unsigned seed = first; seed < first + seeds; ++seed) {
        const std::string problem = playSpree(seed, count > 3);
        if (problem.empty())
            continue;
        std::printf("seed %u: %s\n", seed, problem.c_str());
        ++wrong;
    }
    std::printf("%d of %u sprees went wrong\n", wrong, seeds);
    return wrong ? 1 : 0;
}
