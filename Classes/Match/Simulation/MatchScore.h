#pragma once

#include "Classes/Match/Simulation/MatchTypes.h"

// How long a match is.
struct MatchFormat {
    int sets = 3, points = 11;
    bool operator==(const MatchFormat&) const = default;
};
// Difficulties 0 to 5; rounds 0 to 2 are those of the group.
MatchFormat tournamentFormat(int difficulty, int round);
MatchFormat worldCupFormat(int stage, int totalRounds);
MatchFormat levelActivityFormat(int levelIndex, int totalRounds);

// A set needs the points and a lead of two, but ends four points later at the latest.
bool isSetWon(int own, int other, int points);
bool isMatchDecided(int leftSets, int rightSets, int sets);

// What the next point may end.
enum class PointKind { common, gamePoint, matchPoint };

// Who has how many points and sets.
class MatchScore {
public:
    explicit MatchScore(MatchFormat format) : format(format) {}

    enum class Result { goesOn, setOver, matchOver };
    Result score(StandSide side);
    // A point that no set counts.
    void scoreFreely(StandSide side) { ++points(side); }

    void startSet(int leftPoints);
    // The last set, lost by the left, goes on where it ended, two points closer.
    void reopenLostSet();
    void resumeLostSet();

    int getPoints(StandSide side) const { return side == StandSide::left ? left : right; }
    int getSets(StandSide side) const { return side == StandSide::left ? leftSets : rightSets; }
    PointKind whatComes() const;
    const MatchFormat& getFormat() const { return format; }
    int getSetNumber() const { return setNumber; }
    // The left won every set so far 5:0.
    bool isAllFiveNil() const { return allFiveNil; }

private:
    int& points(StandSide side) { return side == StandSide::left ? left : right; }

    MatchFormat format;
    int left = 0, right = 0;
    int leftSets = 0, rightSets = 0;
    int setNumber = 1;
    bool allFiveNil = true;
};
