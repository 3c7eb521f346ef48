// How the match of each mode ends: the result, and where it leads.

#include "Classes/Match/GameUI.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/LoadEffect.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/Screen.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Match/GameLayer.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/Match/VersusScreen.h"
#include "Classes/Scenes/Loading.h"
#include "Classes/Scenes/PlayGroundMgr.h"
#include "engine/scene/Actions.h"

using namespace engine;

namespace {

constexpr float resultSeconds = 2.5f;
// Over everything that the match showed
constexpr int summaryZ = 60;

} // namespace

void GameUI::gameOver(int leftSets, int rightSets, bool quit)
{
    switch (Global::In().m_gameMode) {
    case GameMode::offline:
        gameOverOffLineMatch(leftSets, rightSets, quit);
        break;
    default:
        // NOT_BUILT_YET: the ends of the modes that the server knows; the main menu follows.
        Loading::fadeTo(Layers::mainMenu);
    }
}

void GameUI::initGameOverUI(int leftSets, int rightSets)
{
    SoundControl::sharedCenter().myStopBackMusic();
    // The result takes the whole screen; nothing of the match may be touched below it.
    m_rootNode->setVisible(false);
    stopAllActions();
    summary = LoadEffect::create("Versus.csb");
    if (!summary)
        return;
    summary->setPosition(m_screenSize.width / 2, m_screenSize.height / 2);
    addChild(summary, summaryZ);
    summary->playThenLoop("SummaryScreenStart", "SummaryScreenLoop");
    nodeNamed<Sprite>(summary, "backgroundSp")
        ->setPicture(PlayGroundMgr::getPrepareAndSummaryPlayGroundFileName());
    nodeNamed<Text>(summary, "ScoreTxt")
        ->setString(std::to_string(leftSets) + ":" + std::to_string(rightSets));

    const Global& global = Global::In();
    const std::shared_ptr<CharacterData> players[] = {global.m_player, global.m_opponent};
    for (int i = 0; i < 2; ++i) {
        const std::string number = std::to_string(i + 1);
        Node* panel = nodeNamed(summary, "CharacterPanel_" + number);
        if (!players[i]) {
            panel->setVisible(false);
            continue;
        }
        showName(panel, i == 0 ? getShownPlayerName() : players[i]->name);
        showRankPoints(panel, players[i]->rankPoints);
        showSkill(panel, players[i].get());
        finalists[i] =
            addFigure(nodeNamed(summary, "player_" + number), *players[i], i == 1).figure;
    }
}

void GameUI::showResult(bool won)
{
    SoundControl::sharedCenter().myPlayEffect(won ? "victoryver5" : "losemix");
    if (summary) {
        setTextWithLanguage(nodeNamed<Text>(summary, "resultText"), won ? 99 : 100);
        // Light and gold are the winner's.
        nodeNamed(summary, "shine")->setVisible(won);
        if (!won)
            nodeNamed<ImageView>(summary, "resultRibbon")->loadTexture("GameUI/Ribbon-Night.png");
    }
    for (int i = 0; i < 2; ++i)
        if (finalists[i])
            finalists[i]->displayAnimation(
                won == (i == 0) ? GameAnimationType::matchWon : GameAnimationType::matchLost, true);
}

void GameUI::gameOverOffLineMatch(int leftSets, int rightSets, bool quit)
{
    initGameOverUI(leftSets, rightSets);
    showResult(leftSets > rightSets && !quit);
    runAction(sequence({delay(resultSeconds), call([] { Loading::fadeTo(Layers::offlineMenu); })}));
}

// NOT_BUILT_YET: the guided matches' end; the main menu follows.
void GameUI::trainOver()
{
    Loading::fadeTo(Layers::mainMenu);
}

// NOT_BUILT_YET: the offer to go on with a lost set; the match stays lost.
void GameUI::addTryAgainLayer(int)
{
    game->delayShowGameOver(false, false);
}
