#pragma once

#include <string>

// What a region's cups cost, and what its first places pay.
struct WorldCupData {
    int ID = 0, CoinNeed = 0, GemNeed = 0;
    int CoinTop1 = 0, CoinTop2 = 0, CoinTop3 = 0, CoinTop4 = 0;
    int MedalTop1 = 0, MedalTop2 = 0, MedalTop3 = 0;
};

// A cup: its host, the points for reaching each round, and its prizes.
struct WorldCupCountryData {
    int CountryID = 0, Num = 0, Top8 = 0, Top4 = 0, Top3 = 0, Top2 = 0, Top1 = 0;
    int ChestID = 0, CoinTop2_3 = 0, CoinTop4_16 = 0;
    std::string CountryName;
};

// A country's team in the running world cup.
struct WorldCupCountryTeam {
    int ID = 0, ranking = 0, integral = 0; // integral: points
    int AiID = 0;                          // who plays for it
    int Pos = 0;                           // in the schedule

    bool operator==(const WorldCupCountryTeam&) const = default;
};

// A team that the player can play for, and the regions that he has opened with it.
struct WorldCupTeamUnlock {
    int ID = 0;
    std::string TeamName;
    bool isUnlock = false, WEST = false, SEA = false, EAST = false, WORLD = false;
};
