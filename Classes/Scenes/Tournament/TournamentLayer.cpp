#include "Classes/Scenes/Tournament/TournamentLayer.h"

#include "Classes/Career/TournamentRules.h"
#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/Economy/UnseenPrize.h"
#include "Classes/Match/PreLoadAIWithPhysicalEnergy.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Scenes/Chests/LayerChestOpening.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "Classes/Scenes/Common/Screen.h"
#include "Classes/Scenes/Common/Tips.h"
#include "Classes/Scenes/MainMenu/MainLayer5.h"
#include "Classes/Scenes/PlayGroundMgr.h"
#include "Classes/Scenes/SharePopUp.h"
#include "Classes/Scenes/Tournament/TournamentChampion.h"
#include "engine/base/TextPattern.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/ui/Scrolling.h"

using namespace engine;
using Bracket = TournamentBracket;

namespace {

constexpr const char* sceneFile = "TournamentLayer.csb";
constexpr float fade = 0.5f;
constexpr int firstCupText = 537;
constexpr int popUpZ = 99;
constexpr int qualifiedNotice = 6, outInGroupNotice = 7, outNotice = 9, rulesNotice = 13;
constexpr int tipText = 121, tipKind = 5;
constexpr int knockoutText = 3000, prizeText = 3001, groupsText = 3006, firstRoundText = 3010,
              championText = 3020, firstOfText = 3026, secondOfText = 3027, leaveText = 115;
constexpr int giveUpText = 3420, giveUpWithPrizeText = 3421, titleText = 87, yesText = 3004,
              playOnText = 3422;
constexpr int finalistText = 3024, cameSecondText = 3423;
constexpr float noticeSeconds = 3;
const char* const resultsKey = "results";
constexpr float resultEvery = 0.28f;

// Each cup has its colour.
constexpr Color cupColors[] = {{150, 72, 24, 255}, {70, 92, 124, 255}, {18, 112, 52, 255},
                               {14, 84, 170, 255}, {88, 40, 160, 255}, {168, 104, 10, 255}};

int getDifficulty()
{
    return std::clamp(UserDefaultNetDataCenter::getDataForKey("currentDifficulty").asInt(), 0, 5);
}

// "First of A", before the groups are played
std::string whoComes(int slot)
{
    if (slot >= Bracket::last8)
        return "";
    const Seed seed = getSeed(slot);
    return fillText(getStringWithId(seed.place == 0 ? firstOfText : secondOfText),
                    std::string(1, char('A' + seed.group)));
}

void playSound(const char* name)
{
    SoundControl::sharedCenter().myPlayEffect(name);
}

void pop(Node* node)
{
    node->runAction(sequence({scaleTo(0.06f, 1.08f), scaleTo(0.12f, 1)}));
}

} // namespace

void TournamentLayer::fadeTo()
{
    Director::get().replaceScene(createScene(create(false)), fade);
}

// Nothing of the menu that it lies on can be seen.
void TournamentLayer::onEnter()
{
    BaseLayer::onEnter();
    addKeyboardEventListener();
    if (Node* menu = getParent()->getChildByTag(MainLayer5::tag))
        menu->setVisible(false);
}

void TournamentLayer::keyBackCallBack()
{
    backKeyPressed();
}

bool TournamentLayer::init(bool endsAtOnce)
{
    if (!Layer::init())
        return false;
    backKey.push(Global::In().m_keyBackControl.get(), "closeLocal",
                 [this] { btnCallBack(quitMenu); });
    Global::In().m_gameMode = GameMode::tournament;
    SoundControl::sharedCenter().myPlayBackgroundMusic(musicTrack, true);
    standing = TournamentCareer::getStanding();
    bindUI();
    showBefore();
    if (endsAtOnce || standing.isOver())
        gameOverShowReward();
    else
        TournamentCareer::save(standing);
    showResults();
    return true;
}

void TournamentLayer::bindUI()
{
    initRootNode(sceneFile, true);
    timeline = playTimeline(m_rootNode, sceneFile, "group", true);
    nodeNamed<Sprite>(m_rootNode, "backgroundSp")
        ->setPicture(PlayGroundMgr::getPrepareAndSummaryPlayGroundFileName());
    nodeNamed(m_rootNode, "tint")->setColor(cupColors[getDifficulty()]);
    nodeNamed<Sprite>(m_rootNode, "cup")
        ->setPicture("Tournament/Cup-" + std::to_string(getDifficulty()) + ".png");
    setTextWithLanguage(nodeNamed<Text>(m_rootNode, "cupName"), firstCupText + getDifficulty());
    onTap("SwitchBtn", [this] { btnCallBack(switchView); });
    onTap("playBtn", [this] { btnCallBack(play); });
    onTap("rewardBtn", [this] { openChest(); });
    nodeNamed<Widget>(m_rootNode, "skip")->addClickListener([this](Ref*) {
        const Ptr<TournamentLayer> alive(this);
        while (!results.empty())
            showNextResult();
    });

    quitChoices = LoadEffect::create("QuitBtn.csb");
    if (quitChoices) {
        nodeNamed(m_rootNode, "quiteNode")->addChild(quitChoices);
        quitChoices->stopAt(20);
    }
    onTap("BackBtn", [this] { btnCallBack(quitMenu); });
    onTap("QuitBtn", [this] { btnCallBack(quit); });
    onTap("SaveBtn", [this] { btnCallBack(saveAndLeave); });

    auto* tables = nodeNamed<ScrollView>(m_rootNode, "ScrollView");
    tables->setScrollBar(false);
    tables->setInnerContainerSize({1850, m_screenSize.height});
    for (int i = 0; i < int(groups.size()); ++i) {
        GroupNode* group = groups[std::size_t(i)] = GroupNode::create();
        group->setPosition(250 + 450 * float(i % 4), m_screenSize.height / 2 + (i < 4 ? 175 : -75));
        tables->addChild(group, 8 - i);
    }
    knockout = nodeNamed<ScrollView>(m_rootNode, "ScrollViewKnock");
    knockout->setScrollBar(false);
    constexpr std::pair<const char*, int> stages[] = {
        {"idname_", 16}, {"Quarteridname_", 8}, {"Semiidname_", 4}, {"Finalidname_", 2}};
    for (const auto& [name, count] : stages)
        for (int i = 1; i <= count; ++i)
            bars.emplace_back(nodeNamed<ImageView>(knockout, name + std::to_string(i)));
}

void TournamentLayer::btnCallBack(Tag tag)
{
    switch (tag) {
    case switchView:
        showView(!isGroupView);
        break;
    case quitMenu:
        toggleQuitMenu();
        break;
    case play:
        if (ending == Ending::done)
            backToMain();
        else if (ending == Ending::refused)
            gameOverShowReward();
        else if (ending == Ending::no)
            startMatch();
        break;
    case quit:
        toggleQuitMenu();
        askToGiveUp();
        break;
    case saveAndLeave:
        backToMain();
        break;
    }
}

void TournamentLayer::showView(bool isGroup)
{
    isGroupView = isGroup;
    timeline->play(isGroup ? "group" : "knockout", true);
    setTextWithLanguage(nodeNamed<Text>(m_rootNode, "switchText"),
                        isGroup ? knockoutText : groupsText);
}

void TournamentLayer::toggleQuitMenu()
{
    // Once the tournament is over there is only the way out, past the prize.
    if (ending == Ending::done && !isQuitMenuOpen) {
        if (areResultsShown && !nodeNamed(m_rootNode, "rewardBtn")->isVisible())
            backToMain();
        return;
    }
    if (!quitChoices || ending == Ending::asked)
        return;
    isQuitMenuOpen = !isQuitMenuOpen;
    quitChoices->play(isQuitMenuOpen ? "Select" : "Standby");
}

void TournamentLayer::askToGiveUp()
{
    const bool brings = getPrize(getPlacing(standing.played, standing.isIn)) > 0;
    PopUpLayer* question = PopUpLayer::create(brings ? giveUpWithPrizeText : giveUpText, titleText,
                                              yesText, playOnText);
    question->buttonCallBack = whileAlive(this, [](TournamentLayer& layer, PopUpLayer::Tag answer) {
        if (answer == PopUpLayer::yes && layer.ending == Ending::no)
            layer.gameOverShowReward();
    });
    addChild(question, popUpZ);
}

void TournamentLayer::startMatch()
{
    if (!TournamentCareer::getNextOpponent() || isStarting)
        return;
    isStarting = true;
    PreLoadAIWithPhysicalEnergy::preGetAIId();
    PreLoadAIWithPhysicalEnergy::preLoadOpponent(
        whileAlive(this, [](TournamentLayer& layer, bool started) { layer.isStarting = started; }));
}

void TournamentLayer::backToMain()
{
    if (std::exchange(isStarting, true))
        return;
    backKey.remove();
    MainLayer5::open(MainLayer5::gameLobby, fade);
}

// The standing

void TournamentLayer::showBefore()
{
    const int before = std::max(standing.played - 1, 0);
    showGroups(standing.before, before);
    showBars(standing.before);
    showView(standing.played <= Bracket::groupRounds);
    scrollToPlayer();
    for (const char* name : {"playBtn", "next"})
        nodeNamed(m_rootNode, name)->setVisible(false);
}

void TournamentLayer::showGroups(const Bracket& bracket, int played)
{
    for (int i = 0; i < int(groups.size()); ++i)
        groups[std::size_t(i)]->initWithData(bracket, i, played);
}

KnockoutNode& TournamentLayer::barAt(int slot)
{
    return bars[std::size_t(slot - Bracket::last16)];
}

void TournamentLayer::showBar(const Bracket& bracket, int slot)
{
    // The two of a pair stand side by side.
    barAt(slot).initWithData(bracket, bracket.slots[std::size_t(slot)],
                             bracket.slots[std::size_t(slot ^ 1)], getRoundOfSlot(slot),
                             whoComes(slot));
}

void TournamentLayer::showBars(const Bracket& bracket)
{
    for (int slot = Bracket::last16; slot < Bracket::slotCount; ++slot)
        showBar(bracket, slot);
}

void TournamentLayer::showResults()
{
    const int round = standing.played - 1;
    const auto hasResults = [round](const Bracket& bracket) {
        std::vector<int> results;
        for (const PlayerInfo& entrant : bracket.entrants)
            results.push_back(entrant.results[std::size_t(round)]);
        return results;
    };
    // He was here before.
    if (round < 0 || hasResults(standing.before) == hasResults(standing.bracket)) {
        showStanding();
        return;
    }
    if (round < Bracket::groupRounds)
        for (int i = 0; i < int(groups.size()); ++i)
            results.push_back([this, i] {
                groups[std::size_t(i)]->initWithData(standing.bracket, i, standing.played);
                pop(groups[std::size_t(i)]);
            });
    else
        for (int slot = getFirstSlot(round); slot < getFirstSlot(round + 1); slot += 2)
            results.push_back([this, slot, next = getNextSlot(slot)] {
                for (const int shown : {slot, slot + 1, next}) {
                    if (shown >= Bracket::slotCount)
                        continue;
                    showBar(standing.bracket, shown);
                    pop(barAt(shown).getBar());
                }
            });
    schedule(resultsKey, resultEvery, [this](float) { showNextResult(); });
}

void TournamentLayer::showNextResult()
{
    const auto show = std::move(results.front());
    results.pop_front();
    show();
    playSound("buttonNormal");
    if (results.empty()) {
        unschedule(resultsKey);
        scheduleOnce(resultsKey, 0.5f, [this](float) { showStanding(); });
    }
}

void TournamentLayer::showStanding()
{
    nodeNamed(m_rootNode, "skip")->setVisible(false);
    showGroups(standing.bracket, standing.played);
    showBars(standing.bracket);
    const bool isThrough = standing.played == Bracket::groupRounds && standing.isIn;
    showView(standing.played < Bracket::groupRounds || (!isThrough && standing.played == 3));
    scrollToPlayer();
    areResultsShown = true;
    if (ending != Ending::no) {
        showEnd();
        return;
    }
    showNextMatch();
    if (isThrough)
        addChild(SmallPopUp::create(qualifiedNotice), popUpZ);
    if (standing.isNew)
        greet();
}

void TournamentLayer::showNextMatch()
{
    const PlayerInfo* opponent = TournamentCareer::getNextOpponent();
    if (!opponent)
        return;
    for (const char* name : {"playBtn", "next"})
        nodeNamed(m_rootNode, name)->setVisible(true);
    setTextWithLanguage(nodeNamed<Text>(m_rootNode, "roundText"), firstRoundText + standing.played);
    nodeNamed<Text>(m_rootNode, "opponentText")->setString(opponent->name);
    nodeNamed<Text>(m_rootNode, "opponentRank")->setString(std::to_string(opponent->rankPoints));
}

// To where he stands in the tree
void TournamentLayer::scrollToPlayer()
{
    int last = Bracket::last16;
    for (int slot = Bracket::last16; slot < Bracket::slotCount; ++slot)
        if (standing.bracket.slots[std::size_t(slot)] == Bracket::player)
            last = slot;
    const float x = barAt(last).getBar()->getPositionX();
    knockout->setInnerContainerPosition(
        {std::clamp(knockout->getContentSize().width / 2 - x,
                    knockout->getContentSize().width - knockout->getInnerContainerSize().width,
                    0.0f),
         knockout->getInnerContainerPosition().y});
}

void TournamentLayer::greet()
{
    const bool knowsRules = preferences().getBool("tournamentTipsShowed");
    if (!knowsRules) {
        // Over the lower groups: the player looks for himself in the first one.
        SmallPopUp* rules = SmallPopUp::create(rulesNotice);
        rules->setPosition(0, -m_screenSize.height / 2 + 50);
        addChild(rules, popUpZ);
        preferences().setBool("tournamentTipsShowed", true);
    }
    Tips* tip = Tips::create();
    tip->setPosition(0, 10);
    groups[0]->addChild(tip);
    // The notice would lie over it.
    tip->setTips(tipKind, tipText, knowsRules ? 0.6f : 3.8f, knowsRules ? 5 : 8);
}

// The end

void TournamentLayer::gameOverShowReward()
{
    ending = Ending::asked;
    TournamentCareer::finish(standing, whileAlive(this, [](TournamentLayer& layer, bool success,
                                                           const TournamentCareer::End& end) {
                                 layer.end = end;
                                 layer.ending = success ? Ending::done : Ending::refused;
                                 if (layer.areResultsShown)
                                     layer.showEnd();
                             }));
}

void TournamentLayer::showEnd()
{
    if (ending == Ending::asked)
        return;
    if (ending == Ending::done && standing.played == 0) {
        backToMain();
        return;
    }
    const bool hasChest = ending == Ending::done && end.chest >= 0;
    Node* button = nodeNamed(m_rootNode, "playBtn");
    button->setVisible(!hasChest);
    for (const char* name : {"sp_currency_0_0", "energyCostNumText"})
        nodeNamed(button, name)->setVisible(false);
    auto* words = nodeNamed<Text>(button, "playtext");
    words->setPositionX(button->getContentSize().width / 2);
    // What the server refused can be asked for again.
    setTextWithLanguage(words, ending == Ending::done ? leaveText : prizeText);
    nodeNamed(m_rootNode, "next")->setVisible(false);
    if (ending == Ending::refused)
        return;

    // The others have played on meanwhile.
    standing.bracket = TournamentCareer::getLastRounds(standing);
    showGroups(standing.bracket, Bracket::groupRounds);
    showBars(standing.bracket);
    showView(end.placing == 32);
    if (end.placing == 1) {
        addChild(TournamentChampion::create(
                     getDifficulty(), whileAlive(this,
                                                 [](TournamentLayer& layer) {
                                                     layer.addChild(
                                                         SharePopUp::create(SharePopUp::tournament,
                                                                            getDifficulty() + 1),
                                                         popUpZ);
                                                 })),
                 popUpZ);
    } else {
        addChild(end.placing == 2
                     ? SmallPopUp::create(cameSecondText, finalistText, noticeSeconds)
                     : SmallPopUp::create(end.placing == 32 ? outInGroupNotice : outNotice),
                 popUpZ);
        showChampion();
    }
    if (hasChest)
        showChest();
}

void TournamentLayer::showChampion()
{
    const int champion = getChampion(standing.bracket);
    if (champion == Bracket::nobody)
        return;
    const PlayerInfo& best = standing.bracket.entrants[std::size_t(champion)];
    nodeNamed(m_rootNode, "next")->setVisible(true);
    nodeNamed(m_rootNode, "versusText")->setVisible(false);
    setTextWithLanguage(nodeNamed<Text>(m_rootNode, "roundText"), championText);
    nodeNamed<Text>(m_rootNode, "opponentText")->setString(best.name);
    nodeNamed<Text>(m_rootNode, "opponentRank")->setString(std::to_string(best.rankPoints));
}

void TournamentLayer::showChest()
{
    Node* place = nodeNamed(m_rootNode, "rewardsNode");
    if (LoadEffect* light = LoadEffect::createEffect("VFX_Light.csb")) {
        place->addChild(light);
        light->playLoop("Loop");
    }
    if (LoadEffect* chest =
            LoadEffect::create(OpenChestDataManager::getChestCsbFilePath(end.chest))) {
        place->addChild(chest);
        chest->playLoop("Ready_Loop");
    }
    nodeNamed(m_rootNode, "rewardBtn")->setVisible(true);
}

// What is in it is his already.
void TournamentLayer::openChest()
{
    nodeNamed(m_rootNode, "rewardBtn")->setVisible(false);
    UnseenPrize::seen();
    LayerChestOpening* opening = LayerChestOpening::create(
        end.rewards, OpenChestDataManager::getChestCsbFilePath(end.chest));
    opening->closeCallback = whileAlive(this, [](TournamentLayer& layer) { layer.backToMain(); });
    addChild(opening, popUpZ);
}
