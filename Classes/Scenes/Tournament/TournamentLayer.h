#pragma once

#include "Classes/Core/BaseLayer.h"

// The running tournament: the groups, the knock-out and the way to the next match. Whoever has paid
// for a new one gets its draw here, when none runs (Global::m_tournamentRound is -1).
class TournamentLayer : public BaseLayer {
public:
    // `gaveUp` ends the tournament at once.
    static TournamentLayer* create(bool gaveUp) { return engine::make<TournamentLayer>(gaveUp); }
    // NOT_BUILT_YET: all that it shows.
    bool init(bool) { return Layer::init(); }

private:
    using Layer::init;
};
