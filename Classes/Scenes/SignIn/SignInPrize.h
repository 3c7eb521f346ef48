#pragma once

#include "Classes/DataStore/ItemTables.h"

#include <array>
#include <functional>
#include <string>

namespace engine {
class Node;
}

// What a player gets for coming back.
struct SignInPrize {
    enum Type { equipment, coins, tickets, chest, diamonds };
    Type prizeType;
    int amount; // or the chest's or the item's number
    EquipType equipType = EquipType::none;
    // One for a day also counts that day.
    bool isDaily = false;

    // Grants it and shows it. `done` hears whether the server took all that belongs to it.
    void getPrize(const std::function<void(bool success)>& done) const;

    // On a card with a "prize", as large as its "room", and an "amount".
    void showAt(engine::Node* card) const;
    std::string getPicture() const;
    // "" for a single thing.
    std::string getAmountText() const;
};

constexpr int signInDays = 7, signInMilestones = 6;
// For the days of a week, and for days in all.
extern const std::array<SignInPrize, signInDays> signInPrizes;
extern const std::array<SignInPrize, signInMilestones> signInMilestonePrizes;
constexpr std::array<int, signInMilestones> signedDaysTotalReward = {2, 5, 7, 10, 15, 30};

// How much of the bar below the milestones is full, from 0 to 1. Between two milestones it grows
// from behind the one to before the other.
float signInProgress(int days);

// How the player stands, as the server knows it.
struct SignInState {
    int week, total;
    bool doneToday;
    std::string taken; // a '1' for each milestone whose prize he has

    static SignInState read();
    bool reached(int milestone) const { return total >= signedDaysTotalReward[milestone]; }
    bool hasTaken(int milestone) const { return taken[milestone] == '1'; }
    bool mayCollectToday() const { return !doneToday && week >= 0 && week < signInDays; }
};
