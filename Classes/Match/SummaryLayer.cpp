#include "Classes/Match/SummaryLayer.h"

#include "Classes/Career/MatchRewards.h"
#include "Classes/Character/CharacterData.h"
#include "Classes/Core/GameUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/Settings.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/Match/LevelUpLayer.h"
#include "Classes/Match/MatchEnd.h"
#include "Classes/Match/MatchModes.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/Match/VersusScreen.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Actions.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

constexpr const char* sceneFile = "SummaryLayer.csb";
constexpr int popUpZ = 99, videoQuestion = 27, wonText = 99, lostText = 100;
constexpr int upgradeWaitsText = 3561, highestLevelText = 2400;

std::string withSign(int change)
{
    return (change >= 0 ? "+" : "") + std::to_string(change);
}

float percentOf(int part, int whole)
{
    return whole > 0 ? std::clamp(100.0f * float(part) / float(whole), 0.0f, 100.0f) : 100;
}

void setWords(Node* root, const char* name, const std::string& words)
{
    nodeNamed<Text>(root, name)->setString(words);
}

// Null when there is none to show.
LoadEffect* showChest(Node* place, int chest)
{
    LoadEffect* shown =
        chest < 0 ? nullptr : LoadEffect::create(OpenChestDataManager::getChestCsbFilePath(chest));
    if (!shown)
        return nullptr;
    place->addChild(shown);
    shown->play("Chest_Win");
    return shown;
}

void turnGray(Node* node)
{
    if (auto* sprite = dynamic_cast<Sprite*>(node))
        GameUtils::AddColorGray(sprite);
    for (Node* child : node->getChildren())
        turnGray(child);
}

void reportVideo(const char* what)
{
    constexpr int event = 7, kind = 8, place = 9, action = 10, day = 160;
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        event,
        aboutPlayer({{kind, "video"},
                     {place, "success"},
                     {action, what},
                     {day, std::to_string(Global::In().getDaysFromCreateAccount())}}),
        0);
}

} // namespace

bool SummaryLayer::init()
{
    if (!Layer::init())
        return false;
    initRootNode(sceneFile, true);
    playTimeline(m_rootNode, sceneFile, "play");
    constexpr float pause = 0.4f;
    const auto stamp = [this] { return call([this] { stampSound(); }); };
    runAction(sequence({stamp(), delay(pause), stamp(), delay(pause), stamp()}));
    levelBar = addBar("levelProgressBarNode", "Kit/Bar-L-Green.png");
    skillBar = addBar("skillProgressBarNode", "Kit/Bar-L-Violet.png");
    onTap("continueBtn", [this] { continueCallBack(goOn); });
    onTap("VideoBtn", [this] { continueCallBack(video); });
    for (const char* button : {"continueBtn", "VideoBtn"})
        nodeNamed(m_rootNode, button)->setScale(1, 0);
    if (LoadEffect* sign = LoadEffect::createAnimate("ANM_Icon_Video.csb")) {
        nodeNamed(m_rootNode, "VideoNode")->addChild(sign);
        sign->playLoop("Ready_Loop");
    }
    return true;
}

void SummaryLayer::stampSound()
{
    SoundControl::sharedCenter().myPlayEffect("stamp2");
}

ProgressTimer* SummaryLayer::addBar(const char* place, const char* picture)
{
    ProgressTimer* bar = ProgressTimer::create(Sprite::create(picture));
    bar->setKind(ProgressTimer::Kind::bar);
    bar->setMidpoint({0, 0});
    bar->setBarChangeRate({1, 0});
    nodeNamed(m_rootNode, place)->addChild(bar);
    return bar;
}

void SummaryLayer::showPlayer()
{
    setTextWithLanguage(nodeNamed<Text>(m_rootNode, "resultText"), won ? wonText : lostText);
    nodeNamed(m_rootNode, "shine")->setVisible(won);
    if (!won)
        nodeNamed<ImageView>(m_rootNode, "resultRibbon")->loadTexture("GameUI/Ribbon-Night.png");
    if (const auto& player = Global::In().m_player)
        addFigure(nodeNamed(m_rootNode, "player"), *player, false)
            .figure->displayAnimation(
                won ? GameAnimationType::matchWon : GameAnimationType::matchLost, true);
}

void SummaryLayer::countUp(const char* name, int change, float after)
{
    setWords(m_rootNode, name, withSign(0));
    constexpr float seconds = 0.7f;
    runAction(sequence({delay(after), tween(seconds, 0, float(change), [this, name](float now) {
                            setWords(m_rootNode, name, withSign(int(std::lround(now))));
                        })}));
}

void SummaryLayer::initBaseData(int rankChange, int coins, bool isWon)
{
    won = isWon;
    showPlayer();
    countUp("coinNum", coins, 0.4f);
    // Such a match pays elsewhere.
    if (getMatchMode().coinFactor() == 0)
        nodeNamed(m_rootNode, "coinPanel")->setVisible(false);
    if (rankChange != MatchRewards::noRank) {
        countUp("rankNum", rankChange, 0.2f);
        return;
    }
    nodeNamed(m_rootNode, "rankPanel")->setVisible(false);
    nodeNamed(m_rootNode, "coinPanel")->setPositionX(577);
}

void SummaryLayer::resetLvlText(int experience, int asked, int level)
{
    setWords(m_rootNode, "levelProgressText",
             std::to_string(experience) + "/" + std::to_string(asked));
    setWords(m_rootNode, "levelNumText", std::to_string(level));
    levelBar->setPercentage(0);
}

void SummaryLayer::initLevelData(int level, int experience, std::vector<int> asked, int gained)
{
    levelledUp = asked.size() > 1;
    if (asked.empty())
        asked.push_back(0);
    resetLvlText(experience, asked.front(), level);
    countUp("levelExpNumText", gained, 0.6f);
    const float start = percentOf(experience - gained, asked.front());
    levelBar->setPercentage(start);

    const auto fill = [this](float seconds, float from, float to) {
        return tween(seconds, from, to,
                     [this](float percent) { levelBar->setPercentage(percent); });
    };
    std::vector<ActionPtr> steps = {delay(1.5f)};
    float from = start;
    for (std::size_t i = 0; i < asked.size(); ++i) {
        const bool isLast = i + 1 == asked.size();
        if (isLast) {
            const float to = percentOf(experience, asked[i]);
            steps.push_back(fill(std::max(to / 100, 0.1f), from, to));
            break;
        }
        steps.push_back(fill(1, from, 100));
        experience -= asked[i];
        from = 0;
        steps.push_back(call([this, experience, next = asked[i + 1], now = level + int(i) + 1] {
            resetLvlText(experience, next, now);
        }));
    }
    steps.push_back(call([this] { startSkillProgress(); }));
    runAction(sequence(std::move(steps)));
}

void SummaryLayer::initChestData(int won, bool fits)
{
    chest = won;
    chestFits = fits;
}

void SummaryLayer::initVideoChestData(int offer, bool offered)
{
    videoChest = offer;
    videoOffered = offered;
}

void SummaryLayer::initSkillData(int points, int pointsOfNext, int gained,
                                 const std::string& picture)
{
    countUp("skillExpNumText", gained, 0.9f);
    auto* progress = nodeNamed<Text>(m_rootNode, "SkillProgressText");
    if (points < pointsOfNext)
        progress->setString(std::to_string(points) + "/" + std::to_string(pointsOfNext));
    else
        setTextWithLanguage(progress, pointsOfNext > 0 ? upgradeWaitsText : highestLevelText);
    nodeNamed<Sprite>(m_rootNode, "skillIconSprite")->setPicture(picture);
    skillBar->setPercentage(percentOf(points - gained, pointsOfNext));
    skillEnd = percentOf(points, pointsOfNext);
    skillSeconds = std::min(percentOf(gained, pointsOfNext) / 100, 1.0f);
}

void SummaryLayer::startSkillProgress()
{
    runAction(sequence({tween(skillSeconds, skillBar->getPercentage(), skillEnd,
                              [this](float percent) { skillBar->setPercentage(percent); }),
                        call([this] { showContinue(); })}));
}

// Going on

void SummaryLayer::listenToBackKey()
{
    answered = false;
    backKey.push(Global::In().m_keyBackControl.get(), "SummaryLayer",
                 [this] { continueCallBack(goOn); });
}

void SummaryLayer::showContinue()
{
    nodeNamed(m_rootNode, "continueBtn")->runAction(scaleTo(0.25f, 1.2f));
    listenToBackKey();
    LoadEffect* shown = showChest(nodeNamed(m_rootNode, "chestNode"), chest);
    const bool isLost = shown && !chestFits;
    if (isLost)
        turnGray(shown);
    nodeNamed(m_rootNode, "chestSlotFullNode")->setVisible(isLost);
    if (videoOffered)
        offerVideo();
}

// The video's chest beside the one that was won
void SummaryLayer::offerVideo()
{
    ADSdk::getInstance().sendAdjustEvent(getSetting("adjustSummaryVideoShown"));
    reportVideo("exposure");
    nodeNamed(m_rootNode, "Or")->setVisible(true);
    playTimeline(m_rootNode, sceneFile, "offer");
    for (const char* button : {"continueBtn", "VideoBtn"}) {
        nodeNamed(m_rootNode, button)->stopAllActions();
        nodeNamed(m_rootNode, button)->runAction(scaleTo(0.25f, 0.8f));
    }
    showChest(nodeNamed(m_rootNode, "chestNode_1"), videoChest);
}

void SummaryLayer::continueCallBack(Choice choice)
{
    if (answered)
        return;
    if (choice == video) {
        if (!ADSdk::getInstance().getAdType()) {
            ADSdk::getInstance().sendAdjustEvent(getSetting("adjustSummaryVideoChosen"));
            reportVideo("click");
            watchVideo();
            return;
        }
        PopUpLayer* question = PopUpLayer::create(videoQuestion);
        question->buttonCallBack = whileAlive(this, [](SummaryLayer& summary, PopUpLayer::Tag tag) {
            if (tag == PopUpLayer::yes)
                summary.watchVideo();
        });
        addChild(question, popUpZ);
        return;
    }
    answered = true;
    backKey.remove();
    if (chest >= 0 && chestFits) {
        insertChest(chest, true);
        return;
    }
    MatchEnd::showInterstitial(won);
    continueNetworkFinished();
}

void SummaryLayer::insertChest(int which, bool showsAdvertisement)
{
    OpenChestDataManager::getInstance().putWonChestAway(
        which, whileAlive(this, [showsAdvertisement](SummaryLayer& summary, bool success) {
            if (success)
                summary.continueNetworkFinished();
            else
                summary.listenToBackKey();
            if (showsAdvertisement)
                MatchEnd::showInterstitial(summary.won);
        }));
}

// Whoever breaks it off can still go on without.
void SummaryLayer::watchVideo()
{
    ADSdk::getInstance().sendAdjustEvent(getSetting("adjustSummaryVideoStarted"));
    ADSdk::getInstance().playVideoWithCallBack(
        whileAlive(this, [](SummaryLayer& summary) { summary.watchVideoFinishedCallback(); }),
        "success_reward");
}

void SummaryLayer::watchVideoFinishedCallback()
{
    if (answered)
        return;
    answered = true;
    backKey.remove();
    insertChest(videoChest, false);
}

void SummaryLayer::continueNetworkFinished()
{
    showUpgrade(getMatchMode().goBack);
}

void SummaryLayer::showUpgrade(std::function<void()> next)
{
    if (!levelledUp) {
        next();
        return;
    }
    LevelUpLayer* news = LevelUpLayer::create();
    news->setCloseCallBack(std::move(next));
    getParent()->addChild(news, getLocalZOrder());
    setVisible(false);
}
