#include "Classes/Scenes/MainMenu/MenuGameMode5.h"

#include "Classes/Career/CaculateTools.h"
#include "Classes/Character/CharacterData.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Core/SystemOpenConditionMgr.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Events/LevelActivityDataManager.h"
#include "Classes/Match/MatchModes.h"
#include "Classes/Match/PlayOffLayer.h"
#include "Classes/Match/PreLoadAIWithPhysicalEnergy.h"
#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/Common/ModalLayer.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "Classes/Scenes/Common/Tips.h"
#include "Classes/Scenes/Loading.h"
#include "Classes/Scenes/MainMenu/MainLayer5.h"
#include "Classes/Scenes/NewDay.h"
#include "Classes/Scenes/Season/LevelActivityUtils.h"
#include "Classes/Scenes/Tournament/TournamentDifficutyLayer.h"
#include "Classes/Scenes/Tournament/TournamentLayer.h"
#include "Classes/Scenes/Tutorial/TutorialStepLayer.h"
#include "Classes/Scenes/WorldCup/WorldCupLayer.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/ui/Scrolling.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr int pageZ = 99, tipZ = 99, unlockZ = 1000;
constexpr int unlockPopUp = 29;
constexpr int unlockText = 424, levelUpText = 3154, groupsText = 118, knockOutText = 117;
constexpr int activityText = 631, activityInfoText = 633, soonText = 832, endsText = 834;
constexpr const char* guideShown = "SF2020_mode_guide_showed";
constexpr Color lockedCard = {150, 150, 185}, runningStrip = {255, 227, 180};
constexpr int daysAhead = 3, secondsADay = 86400;

// Takes the touches until whoever waits has come.
ModalLayer* coverScreen()
{
    ModalLayer* cover = ModalLayer::create({0, 0, 0, 0});
    if (Scene* scene = Director::get().getRunningScene())
        scene->addChild(cover, pageZ);
    return cover;
}

} // namespace

const MenuGameMode5::LockedCard MenuGameMode5::lockedCards[] = {
    {localNetwork, "LocalPanel", "LocalBtn", "LUnlockText"},
    {tournament, "TournamentPanel", "TournamentBtn", "TUnlockText"},
    {worldCup, "superLeague", "superLeagueBtn", "SUnlockText"}};

bool MenuGameMode5::init(const char* file)
{
    if (!Layer::init())
        return false;
    initRootNode(file, true);
    bindUI();
    checkPopUp();
    return true;
}

bool MenuGameMode5::init()
{
    if (!init("MenuGameMode5.csb"))
        return false;
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParamWithUmeng(137, {{159, "1"}}, 0);
    return true;
}

void MenuGameMode5::bindUI()
{
    list = nodeNamed<ListView>(getRootNode(), "ListView");
    list->setScrollBar(false);
    bindCard("TrainingBtn", training);
    bindCard("TournamentBtn", tournament);
    bindCard("superLeagueBtn", worldCup);
    for (const LockedCard& card : lockedCards)
        if (findByName(getRootNode(), card.button))
            showLock(card);
    if (Global::In().m_tournamentRound >= 0)
        showRunningTournament();
    auto* cups = nodeNamed<Text>(getRootNode(), "numTxt");
    const auto showEntries = [cups, words = cups->getString()] {
        cups->setString(
            words + " " +
            std::to_string(
                UserDefaultNetDataCenter::getDataForKey("curWorldCupChallengenum").asInt()));
    };
    showEntries();
    NewDay::whenBegun(this, showEntries);
    cups->setVisible(!getLock(worldCup));
    bindActivity();
}

void MenuGameMode5::bindCard(const char* name, Mode mode)
{
    auto* button = nodeNamed<Button>(getRootNode(), name);
    enableButtonScaleAct(button, 0.01f);
    button->addClickListener([this, mode](Ref*) {
        const Ptr<MenuGameMode5> alive(this);
        SoundUtils::playSfx_commonButtonClicked();
        tapped(mode);
    });
}

std::optional<MenuGameMode5::Lock> MenuGameMode5::getLock(Mode mode) const
{
    using Open = SystemOpenConditionMgr;
    const int level = mode == tournament ? Open::getOpenUserLevel_TournamentSystem()
                      : mode == worldCup ? Open::getOpenUserLevel_WorldCupSystem()
                                         : 0;
    if (GameDataBaseManager::getInstance().getUserLevel() >= level)
        return std::nullopt;
    return Lock{"LV" + std::to_string(level) + " " + getStringWithId(unlockText),
                getStringWithId(levelUpText)};
}

void MenuGameMode5::showLock(const LockedCard& card)
{
    auto* button = nodeNamed<Button>(getRootNode(), card.button);
    const std::optional<Lock> lock = getLock(card.mode);
    nodeNamed(button, "bgBlack")->setVisible(lock.has_value());
    if (!lock)
        return;
    button->setColor(lockedCard);
    localizeText(nodeNamed<Text>(button, card.text), lock->words);
}

void MenuGameMode5::showRunningTournament()
{
    // The rounds of the knock-out by how many are left in them
    constexpr const char* marks[] = {" 16+", " 8+", " 4+", " 2+", "2+"};
    constexpr int groupRounds = 3;
    const int round = Global::In().m_tournamentRound;
    Node* card = nodeNamed(getRootNode(), "TournamentBtn");
    Node* strip = nodeNamed(card, "bgBlack");
    strip->setVisible(true);
    strip->setColor(runningStrip);
    nodeNamed(card, "lock")->setVisible(false);
    auto* text = nodeNamed<Text>(card, "TUnlockText");
    text->setTextColor({0, 0, 0});
    text->setPositionX(strip->getContentSize().width / 2);
    setTextWithLanguage(text, round < groupRounds ? groupsText : knockOutText);
    if (round < groupRounds)
        return;
    text->setPositionX(text->getPosition().x - 15);
    auto* mark = nodeNamed<Text>(card, "stageNumText");
    localizeText(mark, marks[std::min(round - groupRounds, 4)]);
    mark->setPositionX(text->getPosition().x + text->getContentSize().width / 2);
}

// The season's card is there from three days before it can be played until its end.
void MenuGameMode5::bindActivity()
{
    const LevelActivityDataManager& season = LevelActivityDataManager::getInstance();
    activityShown = LevelActivityDataManager::isReachedUserLevel() &&
                    season.getLeftedSeconds_PlayableBegin() < daysAhead * secondsADay &&
                    season.getLeftedSeconds_PlayableOver() >= 1;
    if (!activityShown) {
        list->removeItem(0);
        return;
    }
    bindCard("ActivityBtn", levelActivity);
    Node* card = nodeNamed(getRootNode(), "ActivityBtn");
    playTimeline(nodeNamed(card, "timerAni"), "ANIMATIONS/ANIMATION/ANM_Icon_Timer.csb",
                 "Ready_Loop", true);
    setTextWithLanguage(nodeNamed<Text>(card, "activityTitle"), activityText);
    setTextWithLanguage(nodeNamed<Text>(card, "infoTxt"), activityInfoText);
    updateTimer();
    schedule("activity", 1, [this](float) { updateTimer(); });
}

void MenuGameMode5::updateTimer()
{
    const LevelActivityDataManager& season = LevelActivityDataManager::getInstance();
    const std::int64_t left = season.getLeftedSeconds_PlayableOver();
    if (left < 0) {
        unschedule("activity");
        activityShown = false;
        list->removeItem(0);
        return;
    }
    // While the end is far, nothing is said of it.
    const bool isSoon = season.getLeftedSeconds_PlayableBegin() >= 1;
    const std::string time = LevelActivityUtils::getTimeLeft();
    for (const char* name : {"activityStrip", "timerAni", "timeAniText"})
        nodeNamed(getRootNode(), name)->setVisible(isSoon || !time.empty());
    localizeText(nodeNamed<Text>(getRootNode(), "timeAniText"),
                 isSoon ? getStringWithId(soonText) : getStringWithId(endsText) + time);
}

void MenuGameMode5::checkPopUp()
{
    if (UnloceGuide())
        return;
    if (activityShown && !preferences().getBool(guideShown)) {
        showActivityCard();
        return;
    }
    list->jumpToItem(2, {0.5f, 0.5f}, {0.5f, 0.5f});
    list->scrollToPercent({0, 0}, 0.4f, false);
}

// After the third and the eighth ranked win
bool MenuGameMode5::UnloceGuide()
{
    const int stage = UserDefaultNetDataCenter::getDataForKey("unlock_stage").asInt();
    const int wins = UserDefaultNetDataCenter::getDataForKey("winMatchV3X").asInt();
    if (stage != wins || (stage != 3 && stage != 8))
        return false;
    // The player's level may still keep it shut.
    if (getLock(stage == 3 ? tournament : worldCup))
        return false;
    auto* news = PopUpLayer::create(unlockPopUp);
    news->buttonCallBack = [this, stage](PopUpButtonTags::Tag) {
        const int next = stage == 3 ? 8 : 100;
        const char* opened = stage == 3 ? "TournamentPanel" : "superLeague";
        list->jumpToItem(list->getIndex(nodeNamed<Widget>(getRootNode(), opened)), {0.5f, 0.5f},
                         {0.5f, 0.5f});
        preferences().setInt("unlock_stage", next);
        UserDefaultNetDataCenter::setDataForKey("unlock_stage", Value(next), {});
    };
    addChild(news, unlockZ);
    return true;
}

// Lets the player see the others pass before the list comes to rest on the new one.
void MenuGameMode5::showActivityCard()
{
    preferences().setBool(guideShown, true);
    // It goes by itself: the back key may close the lobby before.
    coverScreen()->runAction(sequence({delay(1.1f), removeSelf()}));
    Node* card = nodeNamed(getRootNode(), "ActivityBtn");
    card->setScale(0.5f, 0.6f);
    list->jumpToItem(3, {0.5f, 0.5f}, {0.5f, 0.5f});
    list->scrollToPercent({0, 50}, 1);
    runAction(sequence({delay(1.1f), call([this, card] {
                            list->scrollToPercent({0, 0}, 0.15f, false);
                            if (activityShown) // or else it is gone
                                card->runAction(
                                    sequence({delay(0.18f), scaleTo(0.13f, 1, 0.6f),
                                              scaleTo(0.2f, 1, 1.1f), scaleTo(0.17f, 1, 1)}));
                        })}));
}

void MenuGameMode5::tapped(Mode mode)
{
    if (const std::optional<Lock> lock = getLock(mode))
        explainLock(mode, *lock);
    else
        btnCallBack(mode);
}

void MenuGameMode5::btnCallBack(Mode mode)
{
    switch (mode) {
    case training: {
        Global& global = Global::In();
        global.m_gameMode = GameMode::training;
        FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
            15, aboutPlayer({{24, "train"}}), 0);
        Loading::fadeTo(Layers::match);
        ADSdk::getInstance().startLevel(getModeString(global.m_gameMode));
        break;
    }
    case tournament:
        openTournament();
        break;
    case worldCup:
        openWorldCup();
        break;
    case levelActivity:
        openActivity();
        break;
    default:
        break; // no cards of this lobby
    }
}

void MenuGameMode5::openTournament()
{
    Scene* scene = Director::get().getRunningScene();
    if (Global::In().m_tournamentRound < 0) {
        scene->addChild(TournamentDifficutyLayer::create());
        return;
    }
    Global::In().m_gameMode = GameMode::tournament;
    scene->addChild(TournamentLayer::create(false));
}

void MenuGameMode5::openWorldCup()
{
    GameDataBaseManager::getInstance().initWorldCupTeamUnlock_network(
        whileAlive(this, [](MenuGameMode5& menu, bool success) {
            if (success)
                menu.showWorldCup();
        }));
}

void MenuGameMode5::showWorldCup()
{
    Director::get().replaceScene(createScene(WorldCupLayer::create()));
}

void MenuGameMode5::openActivity()
{
    if (LevelActivityDataManager::getInstance().getActiviyStage() !=
        LevelActivityDataManager::playable)
        return;
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParamWithUmeng(136, {{158, "1"}}, 0);
    coverScreen();
    LevelActivityUtils::replaceSceneToLevelActivityMain();
}

void MenuGameMode5::explainLock(Mode mode, const Lock& lock)
{
    Tips*& tip = tips[mode];
    if (tip) {
        tip->open();
        return;
    }
    tip = Tips::create();
    tip->setTipsWithAutoClose(0, lock.advice.empty() ? lock.words : lock.words + "\n" + lock.advice,
                              3, false);
    tip->setPosition(200, 62);
    const auto* card = std::ranges::find(lockedCards, mode, &LockedCard::mode);
    nodeNamed(getRootNode(), card->panel)->addChild(tip, tipZ);
}

void MenuGameMode5::startMatch()
{
    Global& global = Global::In();
    if (!global.m_player)
        return;
    const auto taught = [](const char* key) {
        return UserDefaultNetDataCenter::getDataForKey(key).asBool();
    };
    if (SystemOpenConditionMgr::isOpened_TutorialMiddleHit() && !taught("middleHitTeached")) {
        startLesson(TutorialStepLayer::middleHit);
        return;
    }
    if (SystemOpenConditionMgr::isOpened_TutorialQualityHit() && !taught("qualityHitTeached")) {
        startLesson(TutorialStepLayer::qualityHit);
        return;
    }
    setLoseRank();
    const int points = global.m_player->rankPoints;
    global.m_gameMode = GameMode::ranked;
    if (getRankLvl(points + getNewRank()) > getRankLvl(points)) {
        if (Scene* scene = Director::get().getRunningScene())
            scene->addChild(PlayOffLayer::create());
        return;
    }
    PreLoadAIWithPhysicalEnergy::preGetAIId();
    PreLoadAIWithPhysicalEnergy::preLoadOpponent({});
}

// Costs nothing, and there is nothing to lose.
void MenuGameMode5::startLesson(int page)
{
    Global::In().m_gameMode = GameMode::ranked;
    PreLoadAIWithPhysicalEnergy::preGetAIId();
    Global::In().m_opponent->getAIDataFromServer([page](bool success) {
        Scene* scene = Director::get().getRunningScene();
        if (success && scene && scene->getChildByTag(MainLayer5::tag))
            scene->addChild(TutorialStepLayer::create(page), pageZ);
    });
}

int MenuGameMode5::getNewRank()
{
    return CaculateTools::caculateRank(true, CaculateTools::getWinsInARowAfterNext(), false);
}

// Kept before anything is sent: whoever leaves the match loses it.
void MenuGameMode5::setLoseRank()
{
    preferences().setInt("loseRank", CaculateTools::caculateRank(false, 0, false));
    preferences().setInt("accountOfLoseRank", HttpDataManager::getUniqueUserId());
    preferences().setInt("matchesBeforeLoseRank",
                         UserDefaultNetDataCenter::getDataForKey("totalMatchV3X").asInt());
    preferences().flush();
}
