// balance MATCHES [DAYS [SEED]]: what a new player with so many matches a day earns, has and buys,
// day by day, as a table.

#include "tests/engine/TemporaryFolder.h"
#include "tools/economy/Month.h"

#include <cstdio>
#include <cstdlib>

int main(int count, char** words)
{
    const auto number = [&](int place, int otherwise) {
        return count > place ? std::atoi(words[place]) : otherwise;
    };
    const TemporaryFolder folder;
    Month month(folder.path, unsigned(number(3, 1)), number(1, 3));
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    std::puts(
        "| day | won | level | rank | coins earned | diamonds | could buy | upgrades | items | "
        "skills | talents | coins left | diamonds | pieces |\n"
        "|---|---|---|---|---|---|---|---|---|---|---|---|---|---|");
    const int days = number(2, 30);
    for (int day = 1; day <= days; ++day) {
        const DayReport r = month.playDay();
        std::printf("| %d | %d/%d | %d | %d | %d | %d | %d | %d | %d | %d | %d | %d | %d | %d |\n",
                    day, r.wins, r.matches, r.level, r.rank, r.coinsEarned, r.diamondsEarned,
                    r.affordable, r.upgrades, r.items, r.skills, r.talents, r.coins, r.diamonds,
                    r.pieces);
    }
}
