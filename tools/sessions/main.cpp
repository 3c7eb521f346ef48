// sessions FIRST COUNT [hostile]: plays a session for each of these seeds, and tells of those that
// went wrong.

#include "tools/sessions/Seeds.h"
#include "tools/sessions/Session.h"

#include <cstdio>
#include <cstdlib>

int main(int count, char** words)
{
    const unsigned first = count > 1 ? unsigned(std::atoi(words[1])) : 1;
    const unsigned seeds = count > 2 ? unsigned(std::atoi(words[2])) : 1;
    const unsigned wrong = playSeeds(first, seeds, count > 3 ? playHostileSession : playSession);
    std::printf("%u of %u sessions went wrong\n", wrong, seeds);
    return wrong ? 1 : 0;
}
