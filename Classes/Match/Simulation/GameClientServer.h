#pragma once

#include <deque>

#include "Classes/Match/Simulation/MatchTypes.h"

// The match's command queue: what waits for each side. Buttons, skills and the computer opponent
// push; the match hands the commands over at the start of its next frame.
class GameClientServer {
public:
    // Dropped when the same command already waits at the end.
    void pushAct(ActType act, StandSide side);
    bool hasAct(StandSide side) const { return !queueOf(side).empty(); }
    // The oldest one.
    ActType takeAct(StandSide side);
    void clear(StandSide side) { queueOf(side).clear(); }
    void clear();

private:
    std::deque<ActType>& queueOf(StandSide side) { return side == StandSide::left ? left : right; }
    const std::deque<ActType>& queueOf(StandSide side) const
    {
        return side == StandSide::left ? left : right;
    }

    std::deque<ActType> left, right;
};
