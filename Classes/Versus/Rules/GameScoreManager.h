#pragma once

#include "Classes/Versus/Rules/VersusRules.h"

// Two sets of three, five points each with a lead of two, nine at the most.
struct CompetitionFormat {
    int totalRounds = 3, roundsToWin = 2, points = 5, pointCap = 9;
};

// The numbers are those of the court's events.
enum class EN_COMPETITION_RESULT : int { goesOn, roundWon, matchWon };
enum class EN_COMPETITION_SPECIAL_POINT : int { none, gamePoint, matchPoint };

struct Landing {
    Side winner{};
    bool isOut = false;
};
// Whose point it is when the shuttle lands there. It flies to the side whose turn it is.
Landing calculateWhoWinOneScore(std::int64_t x, Side flewTo);

// Points and rounds of one side
struct Tally {
    int score = 0, rounds = 0;
};
// After the winner's last point; his rounds are those before this one.
EN_COMPETITION_RESULT calculateCompetitionResult(const CompetitionFormat& format, Tally winner,
                                                 int otherScore);
// What the next point may decide.
EN_COMPETITION_SPECIAL_POINT calculateCompetitionSpecialPoint(const CompetitionFormat& format,
                                                              Tally left, Tally right);
