#include "Classes/Match/MatchEnd.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Match/MatchModes.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/Match/SummaryLayer.h"
#include "Classes/Match/VersusScreen.h"
#include "Classes/NetSystem/Connection/OnlineParamCenter.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "Classes/Scenes/Common/Screen.h"
#include "Classes/Scenes/Loading.h"
#include "Classes/Scenes/PlayGroundMgr.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

#include <algorithm>
#include <utility>

using namespace engine;

namespace {

constexpr float resultSeconds = 2.5f;
constexpr int summaryZ = 99;

} // namespace

bool MatchEnd::init(const MatchResult& ended)
{
    if (!Layer::init())
        return false;
    result = ended;
    initGameOverUI();
    gameOver();
    return true;
}

void MatchEnd::gameOver()
{
    if (result.taught && !result.quit) {
        UserDefaultNetDataCenter::setDataForKey(result.taught, Value(1), {});
        gameOverTutorialMatch();
        return;
    }
    if (result.guidedStep)
        result.isWon() ? trainOver() : gameOverTutorialMatch();
    else
        (this->*getMatchMode(result.mode).end)();
}

void MatchEnd::initGameOverUI()
{
    SoundControl::sharedCenter().myStopBackMusic();
    background = LoadEffect::create("Versus.csb");
    if (!background)
        return;
    background->setPosition(m_screenSize.width / 2, m_screenSize.height / 2);
    addChild(background);
    background->playThenLoop("SummaryScreenStart", "SummaryScreenLoop");
    nodeNamed<Sprite>(background, "backgroundSp")
        ->setPicture(PlayGroundMgr::getPrepareAndSummaryPlayGroundFileName());
    nodeNamed<Text>(background, "ScoreTxt")
        ->setString(std::to_string(result.leftSets) + ":" + std::to_string(result.rightSets));

    const Global& global = Global::In();
    const std::shared_ptr<CharacterData> players[] = {global.m_player, global.m_opponent};
    for (int i = 0; i < 2; ++i) {
        const std::string number = std::to_string(i + 1);
        Node* panel = nodeNamed(background, "CharacterPanel_" + number);
        if (!players[i]) {
            panel->setVisible(false);
            continue;
        }
        showName(panel, i == 0 ? getShownPlayerName() : players[i]->name);
        showRankPoints(panel, players[i]->rankPoints);
        showSkill(panel, getMatchMode(result.mode).hasSkills ? players[i].get() : nullptr);
        finalists[i] =
            addFigure(nodeNamed(background, "player_" + number), *players[i], i == 1).figure;
    }
}

void MatchEnd::showResult(bool won)
{
    SoundControl::sharedCenter().myPlayEffect(won ? "victoryver5" : "losemix");
    if (background) {
        setTextWithLanguage(nodeNamed<Text>(background, "resultText"), won ? 99 : 100);
        // Light and gold are the winner's.
        nodeNamed(background, "shine")->setVisible(won);
        if (!won)
            nodeNamed<ImageView>(background, "resultRibbon")
                ->loadTexture("GameUI/Ribbon-Night.png");
    }
    for (int i = 0; i < 2; ++i)
        if (finalists[i])
            finalists[i]->displayAnimation(
                won == (i == 0) ? GameAnimationType::matchWon : GameAnimationType::matchLost, true);
}

void MatchEnd::reckon(Reckoning reckoning, GameMode mode)
{
    const MatchMode& row = getMatchMode(mode);
    rewards = reckoning(result, {row.coinFactor(), row.experienceFactor},
                        whileAlive(this, [](MatchEnd& end, bool success) { end.finish(success); }));
}

// The handlers; those that do more have a file of their own.

void MatchEnd::gameOverTournament()
{
    showResult(result.isWon());
    reckon(MatchReckoning::tournament, result.mode);
}

void MatchEnd::gameOverWorldCup()
{
    showResult(result.isWon());
    reckon(MatchReckoning::worldCup, result.mode);
}

void MatchEnd::gameOverChristmas()
{
    showResult(result.isWon());
    reckon(MatchReckoning::season, result.mode);
}

void MatchEnd::trainOver()
{
    showResult(true);
    reckon(MatchReckoning::guided, GameMode::ranked);
}

void MatchEnd::gameOverOffLineMatch()
{
    showResult(result.isWon());
    MatchReckoning::offline(result);
    leave();
}

void MatchEnd::gameOverTutorialMatch()
{
    showResult(result.isWon());
    leave();
}

// The way out

void MatchEnd::leave()
{
    runAction(sequence({delay(resultSeconds), call([this] { leaveOnceAnswered(); })}));
}

// A notice of the server would go with the scene. Its answer may lead to the login, which comes a
// frame later: the way back waits that frame too, or it would take the login's place.
void MatchEnd::leaveOnceAnswered()
{
    schedule("leave", 0, [this, wasFree = false](float) mutable {
        const bool isFree =
            std::ranges::none_of(Director::get().getRunningScene()->getChildren(), [](Node* child) {
                return dynamic_cast<PopUpLayerNew*>(child) != nullptr;
            });
        if (!std::exchange(wasFree, isFree) || !isFree)
            return;
        getMatchMode(result.mode).goBack();
        unschedule("leave");
    });
}

void MatchEnd::finish(bool success)
{
    // What the server refused brought nothing; there is only the way back.
    if (!success) {
        leave();
        return;
    }
    runAction(sequence({delay(resultSeconds), call([this] { addSummaryLayer(); })}));
}

void MatchEnd::addSummaryLayer()
{
    // The player answers first, so that he sees his rewards come.
    if (const Ptr<Node> open = openQuestion.get(); open && open->getParent()) {
        constexpr float untilItCloses = 0.25f;
        runAction(sequence({delay(untilItCloses), call([this] { addSummaryLayer(); })}));
        return;
    }
    const Skill& skill = Global::In().m_player->skill;
    SummaryLayer* summary = SummaryLayer::create();
    summary->initBaseData(rewards.rank, rewards.coins, result.isWon());
    summary->initLevelData(rewards.level, rewards.experienceTotal, rewards.levels,
                           rewards.experience);
    summary->initChestData(rewards.chest, rewards.chestFits);
    summary->initVideoChestData(rewards.videoChest, rewards.videoOffered);
    summary->initSkillData(skill.getPointsNum(), skill.getUpgradePoint(), rewards.skillPoints,
                           skill.getPictureName());
    addChild(summary, summaryZ);
    if (background)
        for (const char* below : {"stage", "foot"})
            nodeNamed(background, below)->setVisible(false);
}

void MatchEnd::showInterstitial(bool won)
{
    const OnlineParam& param = OnlineParamCenter::getInstance().getOnlineParam();
    const char* counter = won ? "successInterstitial" : "failInterstitial";
    if (preferences().getInt(counter) >= (won ? param.success : param.fail))
        return;
    ADSdk::getInstance().showInterstitial(won ? "inter_success" : "inter_fail",
                                          won ? "success" : "fail", counter);
}
