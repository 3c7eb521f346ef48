#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"

#include <functional>

// The champion's moment: he stands on the podium of his court, and the cup comes down to him.
class TournamentChampion : public BaseLayer {
public:
    // `closed` runs when the player has seen enough.
    static TournamentChampion* create(int difficulty, std::function<void()> closed)
    {
        return engine::make<TournamentChampion>(difficulty, std::move(closed));
    }
    bool init(int difficulty, std::function<void()> closed);

private:
    using Layer::init;
    void buildHall();
    void celebrate();
    void rainCoins(engine::Node* from);
    void close();

    std::function<void()> onClose;
    BackKeyEntry backKey;
};
