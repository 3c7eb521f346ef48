// store FIRST COUNT: keeps the store's books for each of these seeds, and tells of those that don't
// agree.

#include "tools/economy/Customers.h"

#include <cstdio>
#include <cstdlib>

int main(int count, char** words)
{
    const unsigned first = count > 1 ? unsigned(std::atoi(words[1])) : 1;
    const unsigned seeds = count > 2 ? unsigned(std::atoi(words[2])) : 1;
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    StoreBooks all;
    int wrong = 0;
    for (unsigned seed = first; seed < first + seeds; ++seed) {
        const StoreBooks books = keepStoreBooks(seed);
        all.purchases += books.purchases;
        all.codes += books.codes;
        all.kills += books.kills;
        all.changes += books.changes;
        if (books.problem.empty())
            continue;
        std::printf("seed %u: %s\n", seed, books.problem.c_str());
        ++wrong;
    }
    std::printf(
        "%d purchases and %d codes, %d kills, %d changes of the player: %d of %u books don't "
        "agree\n",
        all.purchases, all.codes, all.kills, all.changes, wrong, seeds);
    return wrong ? 1 : 0;
}
