#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"

// Which tournament to play. Whoever pays for one stands before its draw.
class TournamentDifficutyLayer : public BaseLayer {
public:
    static TournamentDifficutyLayer* create() { return engine::make<TournamentDifficutyLayer>(); }
    bool init() override;

private:
    void resetDifficulty();
    void showChest();
    void change(int by);
    void helpCallBack();
    void playCallBack();
    void startTournament();

    engine::Ptr<engine::Timeline> timeline;
    BackKeyEntry backKey;
    int difficulty = 0;
    bool helpShown = false;
};
