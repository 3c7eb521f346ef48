#pragma once

#include <map>
#include <string>

// The player, as the main menu shows him.
struct UserInfo {
    int ID = 0;
    std::string Name, HairColor, BodyColor;
    int Sex = 0; // 1 male, 2 female
    int Level = 1, LevelExp = 0;
    int CoinsNum = 0, DiamondsNum = 0, BlocksNum = 0, TicketsNum = 0;
    int RanksNum = 0, MedalNum = 0;

    // Prices are in coins (0) or diamonds (1); nobody is turned away for another currency.
    bool canPay(int price, int currency) const
    {
        return currency == 0 ? CoinsNum >= price : currency != 1 || DiamondsNum >= price;
    }
};

// What a player level asks for and gives.
struct LevelBaseInfo {
    int ID = 0;
    float Factor = 0; // on the experience won
    int UpgradeExp = 0, UpgradeCurrency = 0, UpgradePrice = 0;
    int ChestId = -1; // -1: none
};

using LevelInfo = std::map<int, LevelBaseInfo>;
