#pragma once

#include "Classes/Career/MatchReckoning.h"
#include "Classes/Scenes/Common/BaseLayer.h"

class LoadEffect;
class PlayerAnimate;

// What follows a match: its result before the hall, what it brought, and the way back. Each mode
// has a handler, named in its row. What the match means for the account is MatchReckoning's; the
// summary shows it once the server has taken it. It stands in the match's scene.
class MatchEnd : public BaseLayer {
public:
    static MatchEnd* create(const MatchResult& result) { return engine::make<MatchEnd>(result); }
    bool init(const MatchResult& result);

    // The modes' handlers
    void gameOverMatch();
    void gameOverTournament();
    void gameOverWorldCup();
    void gameOverLocalNet();
    void gameOverChristmas();
    void gameOverOffLineMatch();
    void gameOverTutorialMatch();
    // Of the guided first steps, whatever the mode
    void trainOver();

    // An advertisement, now and then.
    static void showInterstitial(bool won);

private:
    using BaseLayer::init;
    void gameOver();

    // Parts of the handlers
    void initGameOverUI();
    void showResult(bool won);
    // Of such a match, with the factors of the mode's row.
    using Reckoning = decltype(&MatchReckoning::ranked);
    void reckon(Reckoning reckoning, GameMode mode);
    // Goes back to where the match was started, once the result was seen.
    void leave();
    void leaveOnceAnswered();
    // After the server has answered the handler's message.
    void finish(bool success);
    void addSummaryLayer();

    // Of a ranked match
    void celebrate(int matches, int wins);
    void ask(engine::Node* popUp);
    bool showRate(int wins);

    MatchResult result;
    MatchRewards rewards;
    LoadEffect* background = nullptr; // a child
    PlayerAnimate* finalists[2] = {};
    engine::Weak<engine::Node> openQuestion;
};
