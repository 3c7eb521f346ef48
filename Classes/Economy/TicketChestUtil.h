#pragma once

#include <functional>
#include <utility>

// Sells the chest with tickets: for coins, after the day's first five for diamonds.
class TicketChestUtil {
public:
    static constexpr int chestId = 7, coins = 2700;

    struct Price {
        bool inDiamonds;
        int amount;
    };
    static Price getPrice();
    // The least and the most.
    static std::pair<int, int> ticketsCountCanGetWithChestId(int chestId);
    // One of the callbacks runs; they may be empty. `done` comes with the server's answer, and the
    // opening screen shows by itself.
    static void buyTicketChest(const std::function<void()>& notEnoughCoins,
                               const std::function<void()>& notEnoughDiamonds,
                               const std::function<void(bool success)>& done);
};
