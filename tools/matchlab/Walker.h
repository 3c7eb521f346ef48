#pragma once

#include "Classes/Match/MatchSimulation.h"

#include <algorithm>
#include <array>

// The plainest way to play: walk to where the shuttle comes down, and strike as soon as it is in
// reach. Never jumps, never places a stroke. Plays on the left.
class Walker {
public:
    // How long he looks before he sets off.
    Walker(MatchSimulation& match, int reactFrames)
        : match(match), me(*match.getControl(StandSide::left)), reactFrames(reactFrames)
    {
    }

    // Before each frame.
    void play()
    {
        if (match.getRallyState() == RallyState::waiting) {
            waited = match.getNextHitter() == &me ? waited + 1 : 0;
            go(0);
            if (waited == 60)
                me.pushNextAction(ActType::hitLong);
            return;
        }
        waited = 0;
        if (match.getRallyState() != RallyState::flying || match.getNextHitter() != &me) {
            go(wayTo(match.court.net() - 280));
            return;
        }
        if (match.getTraceIndex() < reactFrames)
            return;
        if (!me.isBusy() && isInReach())
            me.pushNextAction(ActType::hitLong);
        const Trace& flight = match.getTracePoint();
        const auto lands = std::ranges::find_if(flight, &TracePoint::landed);
        if (lands != flight.end())
            go(wayTo(lands->x - 70));
    }

private:
    int wayTo(float x) const
    {
        const float missing = x - me.getPosition().x;
        return missing > 12 ? 1 : missing < -12 ? -1 : 0;
    }

    void go(int direction)
    {
        if (direction == going)
            return;
        going = direction;
        me.pushNextAction(static_cast<ActType>(direction));
    }

    bool isInReach() const
    {
        const engine::Vec2 birdie = match.preGetBirdiePos(6);
        using enum HitAreaHeight;
        return birdie.x < match.court.net() &&
               std::ranges::any_of(std::array{low, middle, high}, [&](HitAreaHeight height) {
                   return me.getHitRect(height, HitQuality::good).contains(birdie);
               });
    }

    MatchSimulation& match;
    PlayerControl& me;
    const int reactFrames;
    int going = 0, waited = 0;
};
