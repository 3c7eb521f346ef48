#pragma once

#include "server/Database.h"

#include <array>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <utility>

// Looks at every message that the server does, and finds those that are no fair trade: a good
// without its price, a price without its good, a prize that was given already. The prices are those
// of the design tables.
class Ledger {
public:
    // What has to be known in a later sitting lies in that file.
    Ledger(server::Database& database, std::string file);

    void watch(const std::string& text, const std::function<std::string()>& work);
    // The first unfair trade, "" for none.
    const std::string& getProblem() const { return problem; }
    // How often each kind of trade was seen in all sittings.
    const engine::Json& getTrades() const { return notes["trades"]; }

    // How often what was paid to the store for it has arrived.
    int countDeliveries(const std::string& product) const;
    // Of the anniversary
    int countDraws() const;

private:
    enum Money { coins, diamonds, tickets, pieces, kinds };
    using Sum = std::array<long, kinds>;
    struct Item {
        bool owned;
        int level, points;
    };
    struct Holdings {
        Sum money{};
        std::map<std::pair<int, int>, Item> items; // by kind and number
        std::set<int> talents, openSlots;
        std::map<int, int> tasks; // prizes taken of each
        std::map<std::string, engine::Json> values;
        std::map<int, std::pair<int, int>> season; // by level: its state, and its treasure's
    };
    struct Deal;

    Holdings look();
    void judge(const std::string& name, const engine::Json& requests, const engine::Json& replies,
               const Holdings& before, const Holdings& after);
    void takeChests(Deal& deal, const engine::Json& requests, const engine::Json& replies);
    void priceGoods(Deal& deal);
    std::string judgeRest(const Deal& deal);
    std::string judgeTaskReward(const Deal& deal);
    std::string judgePack(const Deal& deal);
    std::string judgeSeason(const Deal& deal);
    std::string judgeWheel(const Deal& deal);
    std::string judgeFestival(const Deal& deal);
    std::string judgeDraw(const Deal& deal);
    bool once(const std::string& what);
    // The chests with so many diamonds that were not doubled yet.
    int countDoublings(long held, int change);

    static std::string write(const Sum& sum);

    server::Database& database;
    const std::string file;
    engine::Json notes;
    std::string problem;
};
