#pragma once

#include "Classes/Core/BaseLayer.h"
#include "Classes/Core/KeyBackControl.h"
#include "Classes/Versus/Link/NetVersusMatch.h"

class CourtView;
class GameButtonControllerLayer;
class NetVersusGameUI;

// The scene of a match between two phones. It asks the match what happened, once a drawn frame, and
// passes on what the player presses. However it is left, the match ends with it.
class GameLayerNetVersus : public BaseLayer {
public:
    static GameLayerNetVersus* create() { return engine::make<GameLayerNetVersus>(); }
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void onExit() override;
    void update(float seconds) override;
    void keyBackCallBack() override;

private:
    void askWhenLost(int lost);
    void showEnding();
    void wholeGameOver(const NetVersusMatch::News& news);

    Side mine = Side::left;
    std::shared_ptr<NetVersusMatch> match;
    CourtView* view = nullptr; // children
    NetVersusGameUI* ui = nullptr;
    GameButtonControllerLayer* buttons = nullptr;
    engine::Node* spinner = nullptr;
    engine::Weak<engine::Node> lostQuestion;
    int lastLost = 0;
    BackKeyEntry backKey;
};
