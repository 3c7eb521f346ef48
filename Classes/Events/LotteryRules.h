#pragma once

#include "Classes/DataStore/ItemTables.h"

#include <algorithm>
#include <array>
#include <string>
#include <vector>

// What the wheel of Christmas holds, and what a spin may win. The server keeps how often the player
// has spun, and which of the prizes that can be won once he has.
struct LotterySlot {
    enum Type { equip, coins, tickets, chest };
    Type type;
    int value;                        // the amount, or the ID
    EquipType kind = EquipType::none; // of an item
    int once = -1;                    // its place among the prizes that can be won once
};

struct LotteryRules {
    static constexpr int price = 50, blocksForOwned = 10;
    // In the order of the wheel
    static constexpr std::array<LotterySlot, 10> slots = {{
        {LotterySlot::equip, 2, EquipType::Skin, 0},
        {LotterySlot::tickets, 20, EquipType::none, 1},
        {LotterySlot::chest, 4},
        {LotterySlot::coins, 5000},
        {LotterySlot::tickets, 5},
        {LotterySlot::coins, 2500},
        {LotterySlot::chest, 3},
        {LotterySlot::tickets, 10},
        {LotterySlot::coins, 10000, EquipType::none, 2},
        {LotterySlot::equip, 10, EquipType::Racket, 3},
    }};

    struct Spin {
        int before = 0; // spins so far
        bool isFree = false;
        bool isFirstPaid = false;
        std::string won = "0000"; // one character a prize that can be won once
    };

    static bool isWon(const std::string& won, const LotterySlot& slot)
    {
        return slot.once >= 0 && slot.once < int(won.size()) && won[std::size_t(slot.once)] != '0';
    }
    // The same with one more.
    static std::string add(std::string won, const LotterySlot& slot)
    {
        won.resize(std::max<std::size_t>(won.size(), 4), '0');
        if (slot.once >= 0)
            won[std::size_t(slot.once)] = '1';
        return won;
    }

    // The places that may win. Some spins are sure to bring a prize that can be won once, as long
    // as there is one; the first paid one brings money.
    static std::vector<int> getCandidates(const Spin& spin)
    {
        const auto pick = [&](auto wanted) {
            std::vector<int> found;
            for (int i = 0; i < int(slots.size()); ++i)
                if (!isWon(spin.won, slots[std::size_t(i)]) && wanted(slots[std::size_t(i)]))
                    found.push_back(i);
            return found;
        };
        const auto isCommon = [](const LotterySlot& slot) { return slot.once < 0; };
        const auto isRare = [](const LotterySlot& slot) { return slot.once >= 0; };
        std::vector<int> found;
        if (isGenerous(spin.before))
            found = pick(isRare);
        else if (!spin.isFree && spin.isFirstPaid)
            found = pick([](const LotterySlot& slot) {
                return slot.once >= 0 && slot.type != LotterySlot::equip;
            });
        else if (!spin.isFree)
            found = pick([](const LotterySlot&) { return true; });
        return found.empty() ? pick(isCommon) : found;
    }
    static bool isGenerous(int before) { return before == 4 || before == 9 || before == 19; }
};
