#include "Classes/Match/GameModeAni.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Character/DressUp.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/RandomCenter.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Events/LevelActivityConfigDataMgr.h"
#include "Classes/Events/LevelActivityDataManager.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/Goals/TutorialTools.h"
#include "Classes/Match/MatchModes.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/ModalLayer.h"
#include "Classes/Scenes/Loading.h"
#include "Classes/Scenes/PlayGroundMgr.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Actions.h"
#include "engine/scenefile/SceneFile.h"
#include "engine/ui/Scrolling.h"

using namespace engine;

namespace {

constexpr const char* sceneFile = "Versus.csb";
constexpr float outside = 300;
constexpr float runSpeed = 0.8f;
constexpr int guidedOpponents[] = {508, 509};
const char* const flickerKey = "flicker";

int playSound(const char* name, bool loop = false)
{
    return SoundControl::sharedCenter().myPlayEffect(name, loop);
}

} // namespace

bool GameModeAni::init()
{
    if (!Layer::init())
        return false;
    backKey.push(Global::In().m_keyBackControl.get(), "closeGameModeAni", [] {});
    addChild(ModalLayer::create({0, 0, 0, 255}));
    initRootNode(sceneFile, true);
    timeline = Timeline::create(sceneFile);
    m_rootNode->runAction(timeline);
    nodeNamed<Sprite>(m_rootNode, "backgroundSp")
        ->setPicture(PlayGroundMgr::getPrepareAndSummaryPlayGroundFileName());

    if (const auto& player = Global::In().m_player) {
        showName(panel(false), getShownPlayerName());
        showRankPoints(panel(false), player->rankPoints);
    }
    for (const bool side : {false, true})
        showSkill(panel(side), nullptr);
    startForMode();
    return true;
}

void GameModeAni::startForMode()
{
    Global& global = Global::In();
    if (m_tutorialStep == 1 || m_tutorialStep == 2) {
        global.m_opponent = std::make_shared<CharacterData>();
        global.m_opponent->initAIData(guidedOpponents[m_tutorialStep - 1], drawOpponentRank());
        initLocalNetGame();
        return;
    }
    (this->*getMatchMode().meet)();
}

void GameModeAni::meetRanked()
{
    preferences().setInt("DayMatchCnt", preferences().getInt("DayMatchCnt") + 1);
    if (Global::In().m_isPlayOff) {
        initLocalNetGame();
    } else {
        initMatch();
        initRankAni();
    }
    TaskCommonUtils::updateNormalDailyTaskProgress_attendGame_calledAfterConsumedCurrency(
        GameMode::ranked);
}

void GameModeAni::meetPhone()
{
    initLocalNetGame();
    TaskCommonUtils::updateNormalDailyTaskProgress_attendGame_calledAfterConsumedCurrency(
        GameMode::localNet);
}

void GameModeAni::meetInWorldCup()
{
    showWorldCupRound();
    initLocalNetGame();
}

void GameModeAni::meetInSeason()
{
    constexpr int startEvent = 57, activityParameter = 77, startedParameter = 78;
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        startEvent,
        {{activityParameter, LevelActivityConfigDataMgr::getLevelActivityName()},
         {startedParameter, "1"}},
        0);
    const int level = LevelActivityDataManager::getInstance().getCurrentLevelIndex();
    ADSdk::getInstance().sendEvent("Event_SpringFestival_level" + std::to_string(level));
    initLocalNetGame();
}

void GameModeAni::showWorldCupRound()
{
    const struct {
        const char* before;
        int text;
    } rounds[] = {{"1/8 ", 555}, {"1/4 ", 555}, {"", 531}, {"", 530}, {"", 555}, {"", 279}};
    const int round = UserDefaultNetDataCenter::getDataForKey("curWorldCupDan").asInt();
    if (round < 0 || round >= int(std::size(rounds)))
        return;
    const auto& shown = rounds[std::size_t(round)];
    auto* title = Text::create(shown.before + getStringWithId(shown.text), getFont(), 55);
    Node* background = nodeNamed(m_rootNode, "backgroundSp");
    const Size size = background->getContentSize();
    constexpr float aboveVersus = 185;
    title->setPosition(size.width / 2, size.height / 2 + aboveVersus);
    background->addChild(title, 10);
}

void GameModeAni::play(const char* animation, std::function<void()> ended, bool loop)
{
    timeline->setLastFrameCallback(std::move(ended));
    timeline->play(animation, loop);
}

void GameModeAni::after(float seconds, void (GameModeAni::*then)())
{
    runAction(sequence({delay(seconds), call([this, then] { (this->*then)(); })}));
}

Node* GameModeAni::panel(bool right)
{
    return nodeNamed(m_rootNode, right ? "CharacterPanel_2" : "CharacterPanel_1");
}

VersusFigure GameModeAni::enter(CharacterData& who, bool onRight, void (GameModeAni::*arrived)())
{
    playSound(onRight ? "Entrance-Right" : "Entrance-Left");
    const VersusFigure made =
        addFigure(nodeNamed(m_rootNode, onRight ? "player_2" : "player_1"), who, onRight);
    made.figure->displayAnimation(GameAnimationType::moveRight, true);
    made.figure->setAniSpeed(runSpeed);
    for (Node* moved : {static_cast<Node*>(made.figure), made.shadow}) {
        moved->setPosition(onRight ? outside : -outside, 0);
        moved->runAction(moveTo(1, {}));
    }
    if (arrived)
        after(1, arrived);
    return made;
}

// Both are known

void GameModeAni::initLocalNetGame()
{
    const Global& global = Global::In();
    play("VersusBegain");
    left = enter(*global.m_player, false, nullptr);
    const bool hasSkills = getMatchMode().hasSkills;
    if (hasSkills)
        showSkill(panel(false), global.m_player.get());
    if (!global.m_opponent)
        return;
    showName(panel(true), global.m_opponent->name);
    showRankPoints(panel(true), global.m_opponent->rankPoints);
    if (hasSkills)
        showSkill(panel(true), global.m_opponent.get());
    right = enter(*global.m_opponent, true, &GameModeAni::stopPlayerRunLocalNet);
}

void GameModeAni::stopPlayerRunLocalNet()
{
    for (const VersusFigure& who : {left, right}) {
        who.figure->setAniSpeed(1);
        who.figure->displayAnimation(GameAnimationType::idle, true);
    }
    after(0.3f, &GameModeAni::startProvocation);
    play("Versus");
    after(1.5f, &GameModeAni::startGame);
}

void GameModeAni::startProvocation()
{
    for (const VersusFigure& who : {left, right})
        if (who.figure)
            who.figure->displayAnimation(GameAnimationType::reward, false);
}

void GameModeAni::setVsGamePlayerRDress(const PlayerDressData& dress, int rankPoints,
                                        const std::string& name)
{
    if (right.figure)
        DressUp::setPlayerDress(right.figure->getSkeleton(), dress);
    showName(panel(true), name);
    showRankPoints(panel(true), rankPoints);
}

// One is found first

void GameModeAni::initMatch()
{
    left = enter(*Global::In().m_player, false, &GameModeAni::stopPlayer1Run);
}

void GameModeAni::stopPlayer1Run()
{
    left.figure->setAniSpeed(1);
    left.figure->displayAnimation(GameAnimationType::idle, true);
    showSkill(panel(false), Global::In().m_player.get());
    play("EntranceP1", [this] { startSearch(); });
}

void GameModeAni::startSearch()
{
    schedule(flickerKey, 0.1f, [this](float) { showOtherName(); });
    showOtherName();
    play("Searching", {}, true);
    scrollSound = playSound("Scroll", true);
    after(1.5f, &GameModeAni::matched);
}

void GameModeAni::showOtherName()
{
    const int drawn = RandomCenter::In().getRandOfEvent(0, true);
    showName(panel(true), getCharacterName(true, std::to_string(drawn)));
}

void GameModeAni::matched()
{
    const auto& opponent = Global::In().m_opponent;
    unschedule(flickerKey);
    SoundControl::sharedCenter().myStopEffect(scrollSound);
    play("Match");
    showName(panel(true), opponent->name);
    showRankPoints(panel(true), opponent->rankPoints);
    right = enter(*opponent, true, &GameModeAni::stopPlayer2Run);
    if (rankAnimation) {
        rankAnimation->setEndCallBack(
            [this] { nodeNamed(m_rootNode, "ListView")->setVisible(false); });
        rankAnimation->play("Plus");
    }
}

void GameModeAni::stopPlayer2Run()
{
    right.figure->setAniSpeed(1);
    right.figure->displayAnimation(GameAnimationType::idle, true);
    showSkill(panel(true), Global::In().m_opponent.get());
    play("EntranceP2", [this] { countDown(); });
    after(0.3f, &GameModeAni::startProvocation);
}

void GameModeAni::countDown()
{
    play("ready", [this] { startGame(); });
    runAction(repeat(sequence({call([] { playSound("count"); }), delay(1)}), 3));
}

void GameModeAni::initRankAni()
{
    const auto& ranks = JsonConfig::rankDatas;
    const auto count = int(ranks.size());
    if (count == 0)
        return;
    const int level = std::clamp(Global::In().m_player->getRankLvl(), 1, count);
    const RankAIRange& rank = ranks[std::size_t(level - 1)];
    const std::string end =
        level == count ? "+" : "-" + std::to_string(ranks[std::size_t(level)].cupNum);

    Node* league = loadScene("LeagueNode.csb");
    if (!league)
        return;
    Widget* item = Widget::create();
    item->setContentSize({330, 260});
    league->setAnchorPoint({0.5f, 0.5f});
    league->setPosition(165, 130);
    item->addChild(league);
    setTextWithLanguage(nodeNamed<Text>(league, "titleTxt"), rank.name);
    nodeNamed<Text>(league, "rankTxt")->setString(std::to_string(rank.cupNum) + end);
    nodeNamed<ImageView>(league, "title")
        ->loadTexture("ResourcesV300/Menu/Panels/League-Flag-OFF.png");
    Node* icon = nodeNamed(league, "icon");
    icon->setVisible(false);
    rankAnimation = LoadEffect::createAnimate("ANM_Ranking.csb");
    if (rankAnimation) {
        rankAnimation->setPosition(icon->getPosition());
        nodeNamed(league, "leaguePanel")->addChild(rankAnimation);
    }
    auto* list = nodeNamed<ListView>(m_rootNode, "ListView");
    list->setScrollBar(false);
    list->pushBackCustomItem(item);
}

void GameModeAni::startGame()
{
    backKey.remove();
    timeline->setLastFrameCallback(nullptr);
    Loading::fadeTo(getMatchMode().scene);
}
