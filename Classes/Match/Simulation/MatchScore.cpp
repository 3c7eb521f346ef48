/*
 * Counts the points and sets of a match and tells how long each kind of match is. score() adds a
 * point and, with it, the set that it may win. The points then stand until startSet(), so a lost
 * set can be reopened and resumed with its old score.
 */
#include "Classes/Match/Simulation/MatchScore.h"

#include <algorithm>
#include <cstdlib>

MatchFormat tournamentFormat(int difficulty, int round)
{
    return {difficulty <= 0 ? 1 : 3, difficulty >= 4 && round > 2 ? 11 : 5};
}

MatchFormat worldCupFormat(int stage, int totalRounds)
{
    return stage == 0 ? MatchFormat{1, 5} : MatchFormat{3, totalRounds};
}

MatchFormat levelActivityFormat(int levelIndex, int totalRounds)
{
    return {levelIndex < 10 ? 1 : 3, totalRounds};
}

bool isSetWon(int own, int other, int points)
{
    // With 11 points, 11:9 wins and 11:10 goes on, while 15:14 ends the set without a lead of two.
    return own == points + 4 || (own >= points && own - other >= 2);
}

bool isMatchDecided(int leftSets, int rightSets, int sets)
{
    // Of three sets, 2:0 ends the match by the lead and 2:1 by the count.
    return leftSets + rightSets == sets || std::abs(leftSets - rightSets) >= 2;
}

MatchScore::Result MatchScore::score(StandSide side)
{
    const int own = ++points(side);
    if (!isSetWon(own, getPoints(otherSide(side)), format.points))
        return Result::goesOn;
    ++(side == StandSide::left ? leftSets : rightSets);
    ++setNumber;
    if (left != 5 || right != 0)
        allFiveNil = false;
    return isMatchDecided(leftSets, rightSets, format.sets) ? Result::matchOver : Result::setOver;
}

PointKind MatchScore::whatComes() const
{
    if (isSetWon(left, right, format.points) || isSetWon(right, left, format.points))
        return PointKind::common;
    const int nearly = format.points - 1;
    const bool bothNear = left >= nearly && right >= nearly;
    const bool last = left == format.points + 3 && right == left;
    // With 11 points, 10:9 and 11:10 may end the set, 10:10 can't, and at 14:14 the next point
    // does for either side.
    const bool endsSet =
        last || (bothNear ? std::abs(left - right) == 1 : (left == nearly) != (right == nearly));
    if (left + right < 1 || !endsSet)
        return PointKind::common;
    const bool leads =
        (left >= right && leftSets >= rightSets) || (left <= right && leftSets <= rightSets);
    return format.sets == 1 || (leftSets + rightSets > 0 && leads) ? PointKind::matchPoint
                                                                   : PointKind::gamePoint;
}

void MatchScore::startSet(int leftPoints)
{
    left = leftPoints;
    right = 0;
}

void MatchScore::reopenLostSet()
{
    --setNumber;
    --rightSets;
}

void MatchScore::resumeLostSet()
{
    right = std::max(right - 2, 0);
}
