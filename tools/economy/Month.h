#pragma once

#include "Classes/Career/MatchResult.h"
#include "tools/sessions/Sitting.h"

#include <map>
#include <string>
#include <vector>

// How a day went for the player's purse.
struct DayReport {
    int matches = 0, wins = 0;
    int level = 0, rank = 0;
    // What he got that day, and what he has left in the evening.
    int coinsEarned = 0, diamondsEarned = 0, coins = 0, diamonds = 0, tickets = 0, pieces = 0;
    // What he could have bought as he came, and what he did buy.
    int affordable = 0, upgrades = 0, items = 0, skills = 0, talents = 0;

    int bought() const { return upgrades + items + skills + talents; }
};

// A new player's first weeks: ranked matches and tournaments against real opponents, and every
// prize, task and chest that comes of them. He watches no videos, pays no money, and buys what he
// can. All of it is the game's own doing, with a server.
class Month {
public:
    Month(const std::string& folder, unsigned seed, int matchesADay);
    DayReport playDay();

private:
    void reachMenu();
    void comeBack(double hours);
    void collect();
    void collectPrizes();
    void collectChests();
    void collectTasks();
    void collectTrophies();
    void closePopUps();
    // He plays tournaments, too, where he is in one or may enter one.
    void playMatch(bool mayBeTournament);
    bool startTournamentMatch();
    struct Played {
        MatchResult result;
        std::map<int, int> counted; // for the long-term tasks
    };
    const Played& getPlayed();
    int countAffordable();
    void shop(DayReport& day);
    bool buyOne(DayReport& day);
    // Runs what ends with an answer.
    bool ask(const std::function<void(const std::function<void(bool)>& done)>& act);

    Sitting game;
    const int matchesADay;
    int played = 0, day = 0;
    // Played once for each kind of opponent, and drawn from after that.
    std::map<std::string, std::vector<Played>> pool;
};
