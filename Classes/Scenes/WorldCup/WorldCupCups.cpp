// The screens of a region's cups: the map with the ranking, the next match, and what a cup and a
// region end with.

#include "Classes/Career/WorldCupCareer.h"
#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/Settings.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/Economy/UnseenPrize.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/Match/PreLoadAIWithPhysicalEnergy.h"
#include "Classes/Match/VersusScreen.h"
#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Chests/LayerChestOpening.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Confetti.h"
#include "Classes/Scenes/WorldCup/WorldCupLayer.h"
#include "engine/base/TextPattern.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

#include <algorithm>
#include <iterator>

using namespace engine;
using Career = WorldCupCareer;
using Rules = WorldCupRules;

namespace {

constexpr int cupText = 511, notOpenText = 510, regionText = 497, shareKind = 5;
constexpr int finishText = 527, pointsText = 528, praiseText = 532, rewardText = 88;
constexpr int rewardTag = 1;
constexpr int confettiZ = 5, chestZ = 20;
constexpr const char *trophies = "WorldCup/schedule/cup_",
                     *noTrophy = "WorldCup/schedule/cup_0.png";
constexpr int placeText = 3022, completedText = 556, nextTimeText = 3427, gaveUpText = 3428,
              continueText = 116, collectText = 104;

// A round's trophy, and its name.
const struct {
    int trophy, text;
    const char* before;
} rounds[] = {{1, 555, "1/8 "}, {2, 555, "1/4 "}, {4, 531, ""}, {3, 530, ""}, {5, 555, ""}};
// How a cup ended.
const struct {
    int text;
    const char* before;
} finishes[] = {{555, "1/8 "}, {555, "1/4 "}, {531, ""}, {530, ""}, {555, ""}, {279, ""}};

Text* textNamed(Node* root, const char* name)
{
    return nodeNamed<Text>(root, name);
}

std::string getPlayerName()
{
    return GameDataBaseManager::getInstance().getUserInfo().Name;
}

std::string getComputerName(int ID)
{
    return GameDataBaseManager::getInstance()
        .getQuery("select nickNameCn from AIDress where ID = " + std::to_string(ID))
        .getStringField("nickNameCn");
}

// A cup of the last region is held where an earlier one was.
int hostOf(int level)
{
    constexpr int last = Rules::regionCount - 1;
    return level < Rules::getFirstLevel(last) ? level : level - Rules::getFirstLevel(last);
}

} // namespace

// The map

void WorldCupLayer::initLevelLayer()
{
    const WorldCupProgress progress = Career::getProgress();
    const int cup = progress.level - Rules::getFirstLevel(progress.region);
    const int cups = Rules::getCupCount(progress.region);
    map->show(progress.region, cup, travels);
    travels = false;
    count(getStringWithId(cupText) + " " + std::to_string(std::min(cup + 1, cups)) + "/" +
          std::to_string(cups));
    setRanking();
}

void WorldCupLayer::setRanking()
{
    const Rules::Teams table = Career::getTable();
    Node* panel = nodeNamed(getRootNode(), "Rank_Panel");
    const auto show = [&](int row, const std::string& name, const std::string& points) {
        Node* line = nodeNamed(panel, "Rank_" + std::to_string(row));
        localizeText(textNamed(line, "RankName"), name);
        textNamed(line, "RankNum")->setString(points);
    };
    const auto own = std::ranges::find(table, Rules::player, &WorldCupCountryTeam::Pos);
    const bool hasBegun = !table.empty() && table.front().integral > 0;
    textNamed(panel, "RankPlace")
        ->setString(hasBegun ? std::to_string(own - table.begin() + 1) : "-");
    show(0, getPlayerName(), std::to_string(Career::getPoints()));
    for (int place = 1; place <= 3; ++place) {
        if (!hasBegun) {
            show(place, "", "");
            continue;
        }
        const WorldCupCountryTeam& team = table[std::size_t(place - 1)];
        show(place, team.Pos == Rules::player ? getPlayerName() : getComputerName(team.AiID),
             std::to_string(team.integral));
    }
}

void WorldCupLayer::selectLevelBtnClicked(int cup)
{
    const int level = Rules::getFirstLevel(Career::getProgress().region) + cup;
    switch (Career::getLevelState(level)) {
    case Career::Level::current:
        showLayer(round);
        break;
    case Career::Level::locked:
        explain(getStringWithId(notOpenText));
        break;
    default:
        break;
    }
}

// The next match

void WorldCupLayer::initReadyPanle()
{
    Global::In().m_gameMode = GameMode::worldCup;
    PreLoadAIWithPhysicalEnergy::preGetAIId();
    const WorldCupProgress progress = Career::getProgress();
    const auto cups = GameDataBaseManager::getInstance().getWorldCupCountryData();
    Node* panel = nodeNamed(getRootNode(), "battle_Panle");
    if (progress.level < int(cups.size()))
        nodeNamed<ImageView>(panel, "banner_im")
            ->loadTexture("WorldCup/banner/" + cups[std::size_t(progress.level)].CountryName +
                          ".png");
    localizeText(textNamed(panel, "Cname_Text"),
                 WorldCupMap::getCountryName(hostOf(progress.level)), 24);

    const auto& played = rounds[std::clamp(progress.round, 0, int(std::size(rounds)) - 1)];
    nodeNamed<ImageView>(panel, "MatchRank_im")
        ->loadTexture(trophies + std::to_string(played.trophy) + ".png");
    localizeText(textNamed(panel, "integral_label"), played.before + getStringWithId(played.text));
    showSteps(progress.round);

    localizeText(textNamed(panel, "Player_label"), getShownPlayerName());
    standAt("player_round");
    Node* place = nodeNamed(panel, "opponent_round");
    place->removeAllChildren();
    const auto& opponent = Global::In().m_opponent;
    localizeText(textNamed(panel, "Ai_label"), opponent ? opponent->name : "");
    if (opponent)
        addFigure(place, *opponent, true);
}

// The way to the cup: won, now, to come. Who lost the semi-final plays for the bronze medal.
void WorldCupLayer::showSteps(int round)
{
    constexpr int last = 3;
    const int now = std::min(round, last);
    for (int step = 0; step <= last; ++step)
        nodeNamed<ImageView>(getRootNode(), "step_" + std::to_string(step))
            ->loadTexture(step == now                                    ? "Kit/Card-Sun.png"
                          : step > now                                   ? "Kit/Card-Night.png"
                          : step == 2 && round == Rules::thirdPlaceMatch ? "Kit/Card-Red.png"
                                                                         : "Kit/Card-Green.png");
    nodeNamed<ImageView>(getRootNode(), "stepSign_3")
        ->loadTexture(trophies + std::string(round == Rules::thirdPlaceMatch ? "3" : "5") + ".png");
}

void WorldCupLayer::PlayBtnClicked()
{
    if (waiting)
        return;
    waiting = true;
    Career::play(PreLoadAIWithPhysicalEnergy::preLoadOpponent,
                 whileAlive(this, [](WorldCupLayer& layer, bool) { layer.waiting = false; }));
}

// A cup is over

void WorldCupLayer::initClearLayer()
{
    const WorldCupProgress progress = Career::getProgress();
    const int finish = std::clamp(progress.finish, 0, int(std::size(finishes)) - 1);
    const bool isChampion = finish == Rules::champion;
    Node* panel = nodeNamed(getRootNode(), "clear_Panle");
    nodeNamed<Sprite>(panel, "Cup_sp")->setPicture(trophies + std::to_string(finish) + ".png");
    localizeText(textNamed(panel, "Cup_text"), getPlayerName());
    const std::string name = finishes[finish].before + getStringWithId(finishes[finish].text);
    explain(fillText(getStringWithId(finishText) + " " + getStringWithId(pointsText), name,
                     Career::getPoints()));
    const bool isOnPodium = finish >= Rules::third;
    setTextWithLanguage(textNamed(panel, "Title_text"), isOnPodium ? praiseText : rewardText, 34);

    Node* place = nodeNamed(panel, "Reward_node");
    place->removeAllChildren();
    const Career::CupReward reward = Career::getCupReward();
    const bool isChest = reward.chest >= 0, isNothing = !isChest && reward.coins == 0;
    setTextWithLanguage(textNamed(panel, "Coolect_btn_text"),
                        isNothing ? continueText : collectText);
    LoadEffect* shown =
        isNothing ? nullptr
        : isChest ? LoadEffect::create(OpenChestDataManager::getChestCsbFilePath(reward.chest))
                  : LoadEffect::createAnimate("ANM_Gold.csb");
    if (shown) {
        place->addChild(shown, 0, rewardTag);
        shown->setScale(isChest ? 0.52f : 1);
        shown->playLoop(isChest ? "Ready_Loop" : "Reward");
    }
    if (isNothing) {
        Text* why = Text::create();
        setTextWithLanguage(why, gaveUpText, 26);
        place->addChild(why);
    } else if (!isChest) {
        Text* coins = Text::create(std::to_string(reward.coins), "font/BUILT TITLING SB.TTF", 34);
        coins->enableOutline({10, 26, 60}, 2);
        coins->setPosition(0, -32);
        if (shown)
            shown->setPositionY(18);
        place->addChild(coins);
    }

    nodeNamed(panel, "spots_1")->setVisible(isChampion);
    for (const char* name : {"rays", "shine"}) {
        Node* light = nodeNamed(panel, name);
        light->setVisible(isOnPodium);
        light->stopAllActions();
        light->runAction(repeatForever(rotateBy(24, 360)));
    }
    standAt("player_cup");
    SoundControl& sound = SoundControl::sharedCenter();
    if (!isChampion) {
        if (isOnPodium)
            sound.myPlayEffectOgg("win");
        else
            sound.myPlayEffect("losemix");
        return;
    }
    celebrate();
}

// Light, paper, applause, and his own figure in the middle of it.
void WorldCupLayer::celebrate()
{
    if (figure)
        figure->displayAnimation(GameAnimationType::matchWon, true);
    for (const char* lights : {"spots_1", "spots_2"}) {
        Node* spots = nodeNamed(getRootNode(), lights);
        spots->stopAllActions();
        playTimeline(spots, "WorldCup/Spotlights.csb", "sweep", true);
    }
    SoundControl& sound = SoundControl::sharedCenter();
    sound.myPlayEffect("Crowd-Cheering");
    celebrates = true;
    sound.myStopBackMusic();
    sound.myPlayBackgroundMusic("Champion");
    Confetti* paper = Confetti::create();
    getRootNode()->addChild(paper, confettiZ);
    confetti = engine::Weak<Node>(paper);
}

void WorldCupLayer::collectClicked()
{
    if (waiting)
        return;
    waiting = true;
    const int chest = Career::getCupReward().chest;
    Career::collectCup(whileAlive(
        this, [chest](WorldCupLayer& layer, bool success, const Career::Rewards& rewards) {
            if (!success) {
                layer.waiting = false;
                return;
            }
            layer.travels = true;
            const auto goOn = whileAlive(&layer, [](WorldCupLayer& layer) { layer.showStage(); });
            if (chest >= 0) {
                UnseenPrize::seen();
                LayerChestOpening* opening = LayerChestOpening::create(
                    rewards, OpenChestDataManager::getChestCsbFilePath(chest));
                opening->closeCallback = goOn;
                layer.addChild(opening, chestZ);
                return;
            }
            SoundUtils::playSfx_getRewardsButtonClicked();
            Node* place = nodeNamed(layer.getRootNode(), "Reward_node");
            if (auto* coins = dynamic_cast<LoadEffect*>(place->getChildByTag(rewardTag)))
                coins->play("Collect");
            layer.runAction(sequence({delay(0.7f), call(goOn)}));
        }));
}

// A region is complete

std::string WorldCupLayer::getTrophyOf(int place)
{
    return place == 1 ? "WorldCup/schedule/cup_5.png"
                      : "WorldCup/clear/cup_" + std::to_string(place) + ".png";
}

void WorldCupLayer::initCongratulate()
{
    Node* panel = nodeNamed(getRootNode(), "Congratulate_Panle");
    const bool inChina = HttpDataManager::isCountryCodeChina();
    nodeNamed(panel, "share_btn2")->setVisible(inChina);
    nodeNamed(panel, "S_Text")->setVisible(!inChina);

    for (const char* name : {"cup_Node", "hymn_node"})
        nodeNamed(panel, name)->removeAllChildren();
    LoadEffect* trophy = LoadEffect::createAnimate("ANM_Reward_Challenger.csb");
    LoadEffect* thumb = LoadEffect::createAnimate("ANM_Dot_Thumb.csb");
    if (!trophy || !thumb)
        return;
    nodeNamed(panel, "cup_Node")->addChild(trophy);
    nodeNamed(panel, "hymn_node")->addChild(thumb);
    localizeText(textNamed(trophy, "Text"),
                 getStringWithId(regionText + Career::getProgress().completed));
    const int place = Career::getPlace();
    const bool isGood = Rules::isGoodPlace(place);
    const bool couldOpenMore = !isGood && Career::getProgress().completed + 1 < Rules::regionCount;
    nodeNamed<Sprite>(trophy, "cup")->setPicture(isGood ? getTrophyOf(place) : noTrophy);
    nodeNamed(trophy, "shine")->setVisible(isGood);
    setTextWithLanguage(textNamed(panel, "gx_text"), isGood ? praiseText : completedText);
    localizeText(textNamed(panel, "describe_text"),
                 fillText(getStringWithId(placeText), place) +
                     (couldOpenMore ? getStringWithId(nextTimeText) : ""));
    trophy->setVisible(false);
    thumb->playLoop("Ready_Loop");
    thumb->setScale(0);

    constexpr float step = 0.5f, wide = 1.7f;
    Node* light = nodeNamed(panel, "light_im");
    Node* floor = nodeNamed(panel, "lightbottom_im");
    light->setVisible(isGood);
    light->stopAllActions();
    light->setScale(0.1f, 0);
    light->runAction(sequence({easeIn(scaleTo(step, 0.1f, wide), 2), scaleTo(step, wide),
                               call([trophy, thumb, isGood] {
                                   trophy->setVisible(true);
                                   trophy->playThenLoop("Reward_Win", "Reward_Loop");
                                   thumb->runAction(scaleTo(0.2f, isGood ? 1 : 0));
                               }),
                               repeatForever(rotateBy(20, 360))}));
    floor->setScale(0.1f, 0);
    floor->runAction(sequence({delay(step), easeIn(scaleTo(step, 1.2f), 2)}));
    standAt("player_region");
    if (isGood)
        celebrate();
    else
        SoundControl::sharedCenter().myPlayEffect("losemix");
}

void WorldCupLayer::ShareClicked(int place)
{
    const bool inChina = HttpDataManager::isCountryCodeChina();
    const int platform = place == 2 ? 2 : inChina ? 1 : 3;
    ADSdk::getInstance().shareToPlatform(
        platform, inChina ? getShareUrl(shareKind, 0) : getSetting("shareLink"), [](bool shared) {
            if (shared)
                TaskCommonUtils::updateNormalDailyTaskProgress_shareCompleted();
        });
}
