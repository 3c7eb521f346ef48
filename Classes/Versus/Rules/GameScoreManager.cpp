/*
 * Decides what a landed shuttle means: whose point it is, whether that point ends the round or the
 * match, and whether the next one could. The functions keep no state and work only on their
 * arguments.
 */
#include "Classes/Versus/Rules/GameScoreManager.h"

#include "Classes/Versus/Rules/EasyEngine.h"

#include <algorithm>
#include <cstdlib>

Landing calculateWhoWinOneScore(std::int64_t x, Side flewTo)
{
    // Beyond the net, as the side that awaits it sees it
    const std::int64_t depth = flewTo == Side::left ? -x : x;
    // A depth of exactly 0 or exactly courtEnd still counts as in, so the point goes to the
    // hitter.
    if (depth < 0)
        return {flewTo, false};
    if (depth > courtEnd)
        return {flewTo, true};
    return {getOther(flewTo), false};
}

EN_COMPETITION_RESULT calculateCompetitionResult(const CompetitionFormat& format, Tally winner,
                                                 int otherScore)
{
    // With the default format 5:4 goes on, 6:4 wins by two and 9:8 wins by the cap.
    const bool won = winner.score >= format.pointCap ||
                     (winner.score >= format.points && winner.score >= otherScore + 2);
    if (!won)
        return EN_COMPETITION_RESULT::goesOn;
    return winner.rounds >= format.roundsToWin - 1 ? EN_COMPETITION_RESULT::matchWon
                                                   : EN_COMPETITION_RESULT::roundWon;
}

EN_COMPETITION_SPECIAL_POINT calculateCompetitionSpecialPoint(const CompetitionFormat& format,
                                                              Tally left, Tally right)
{
    using Point = EN_COMPETITION_SPECIAL_POINT;
    const int lead = std::abs(left.score - right.score);
    const int last = format.points - 1;
    const auto [less, more] = std::minmax({left.score, right.score});
    // By default 4:3 and 5:4 are special and 4:4 is not, while 8:8 is, because of the cap.
    const bool isSpecial = less == format.pointCap - 1 // whoever scores next has won
                           || (less >= last ? lead == 1 : more == last);
    if (!isSpecial)
        return Point::none;

    const bool leadsAll = (left.score >= right.score && left.rounds >= right.rounds) ||
                          (right.score >= left.score && right.rounds >= left.rounds);
    // With rounds at 1:0, a 4:2 lead is match point for the side that has the round and game point
    // for the other.
    const bool endsMatch = format.totalRounds == 1 || (left.rounds + right.rounds >= 1 && leadsAll);
    return endsMatch ? Point::matchPoint : Point::gamePoint;
}
