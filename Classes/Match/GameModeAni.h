#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Match/VersusScreen.h"
#include "Classes/Scenes/Common/BaseLayer.h"

class LoadEffect;
struct PlayerDressData;

// What comes before a match: both players walk in, or an opponent is looked for first; then the
// match loads. Nothing can be pressed meanwhile.
class GameModeAni : public BaseLayer {
public:
    static GameModeAni* create() { return engine::make<GameModeAni>(); }
    bool init() override;

    // How the players meet. Both are known:
    void initLocalNetGame();
    void meetPhone();
    void meetInWorldCup();
    void meetInSeason();
    // One is found first:
    void initMatch();
    void meetRanked();

    // The other person of a match between two devices
    void setVsGamePlayerRDress(const PlayerDressData& dress, int rankPoints,
                               const std::string& name);
    void startGame();

private:
    void startForMode();
    void showWorldCupRound();
    void play(const char* animation, std::function<void()> ended = {}, bool loop = false);
    void after(float seconds, void (GameModeAni::*then)());
    engine::Node* panel(bool right);
    // Runs in from the side; `arrived` follows.
    VersusFigure enter(CharacterData& who, bool right, void (GameModeAni::*arrived)());

    // Both are known.
    void stopPlayerRunLocalNet();

    // One is found first.
    void stopPlayer1Run();
    void startSearch();
    void showOtherName();
    void matched();
    void stopPlayer2Run();
    void countDown();
    void initRankAni();

    void startProvocation();

    engine::Ptr<engine::Timeline> timeline;
    VersusFigure left, right;
    LoadEffect* rankAnimation = nullptr;
    int scrollSound = -1;
    BackKeyEntry backKey;
};
