/*
 * Keeps a first-in, first-out queue of commands for each side.
 */
#include "Classes/Match/Simulation/GameClientServer.h"

void GameClientServer::pushAct(ActType act, StandSide side)
{
    auto& queue = queueOf(side);
    if (queue.empty() || queue.back() != act)
        queue.push_back(act);
}

ActType GameClientServer::takeAct(StandSide side)
{
    auto& queue = queueOf(side);
    // The queue must not be empty: ask hasAct() first.
    const ActType act = queue.front();
    queue.pop_front();
    return act;
}

void GameClientServer::clear()
{
    left.clear();
    right.clear();
}
