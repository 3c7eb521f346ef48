#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"
#include "Classes/Versus/Link/NetVersusMatch.h"

class CourtView;
class GameButtonControllerLayer;
class NetVersusGameUI;

// The scene of a match between two phones. It asks the match what happened, once a drawn frame, and
// passes on what the player presses. However it is left, the match ends with it.
class GameLayerNetVersus : public BaseLayer {
public:
    // Sees each drawn frame of every match; nobody does for players.
    static inline std::function<void(GameLayerNetVersus&, const NetVersusMatch::News&)> watcher;

    static GameLayerNetVersus* create() { return engine::make<GameLayerNetVersus>(); }
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void onExit() override;
    void update(float seconds) override;
    void keyBackCallBack() override;

    CourtView& getView() const { return *view; }
    const NetVersusMatch& getMatch() const { return *match; }

private:
    void askWhenAlone(const NetVersusMatch::News& news);
    void showEnding();
    void wholeGameOver(const NetVersusMatch::News& news);

    Side mine = Side::left;
    std::shared_ptr<const VersusRules> rules; // none: no match
    std::shared_ptr<NetVersusMatch> match;
    CourtView* view = nullptr; // children
    NetVersusGameUI* ui = nullptr;
    GameButtonControllerLayer* buttons = nullptr;
    engine::Node* spinner = nullptr;
    // Whether to go on waiting for the opponent: why he was last asked, and how often by then
    engine::Weak<engine::Node> question;
    int askedText = 0, askedTimes = 0;
    BackKeyEntry backKey;
};
