// careers tournaments|worldcups COUNT [FIRST]: plays so many on a bad line, with a game that dies
// now and then, a hundred for each seed from FIRST on, and tells of those that went wrong.

#include "tools/career/Runs.h"
#include "tools/sessions/Seeds.h"

#include <cstdio>
#include <cstdlib>
#include <map>

int main(int count, char** words)
{
    constexpr int together = 100;
    const std::map<std::string, std::string (*)(unsigned seed, int count)> careers = {
        {"tournaments", playTournaments},
        {"worldcups", playWorldCups},
    };
    const auto career = careers.find(count > 1 ? words[1] : "");
    if (career == careers.end()) {
        std::puts("careers tournaments|worldcups COUNT [FIRST]");
        return 2;
    }
    const unsigned seeds = unsigned(count > 2 ? std::atoi(words[2]) : together) / together;
    const unsigned first = unsigned(count > 3 ? std::atoi(words[3]) : 1);
    const unsigned wrong =
        playSeeds(first, seeds, [&](unsigned seed) { return career->second(seed, together); });
    std::printf("%u of %u hundreds went wrong\n", wrong, seeds);
    return wrong ? 1 : 0;
}
