#pragma once

#include <string>

// A country's team in the running world cup.
struct WorldCupCountryTeam {
    int ID = 0, ranking = 0, integral = 0; // integral: points
    int AiID = 0;                          // who plays for it
    int Pos = 0;                           // in the schedule
};

// A team that the player can play for, and the regions that he has opened with it.
struct WorldCupTeamUnlock {
    int ID = 0;
    std::string TeamName;
    bool isUnlock = false, WEST = false, SEA = false, EAST = false, WORLD = false;
};
