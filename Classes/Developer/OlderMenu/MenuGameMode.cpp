#include "Classes/Developer/OlderMenu/MenuGameMode.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Developer/OlderMenu/OlderWorldCup.h"
#include "Classes/Goals/TutorialTools.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Scenes/Common/Tips.h"
#include "Classes/Scenes/Login/PrivacyCheckLayer.h"
#include "Classes/Scenes/Tutorial/TutorialStepLayer.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Director.h"
#include "engine/ui/Scrolling.h"

using namespace engine;

namespace {
constexpr int afterText = 85, winsText = 79, moreWinsText = 570, nearbyText = 194;
constexpr int nextRankText = 715, itsNameText = 716;
constexpr int nearbyTipLevel = 9;
constexpr int tipZ = 99, roomsAbove = 90;
constexpr Color white{255, 255, 255}, green{191, 231, 41};
const char* const nearbyTipShown = "localModeTipsShowed";

// As high as a line.
Node* createPointsSign()
{
    constexpr float side = 30;
    Node* place = Node::create();
    place->setContentSize({side, side});
    Sprite* sign = Sprite::create("Icon-Ranking-small.png");
    sign->setPosition(side / 2, side / 2);
    sign->setScale(side / sign->getContentSize().height);
    place->addChild(sign);
    return place;
}

} // namespace

bool MenuGameMode::init()
{
    if (!MenuGameMode5::init("MenuGameMode.csb"))
        return false;
    bindCard("MatchBtn", match);
    bindCard("LocalBtn", localNetwork);
    showRank();
    return true;
}

// Where the player stands, what a win brings, and how far it is to the next rank.
void MenuGameMode::showRank()
{
    const auto& player = Global::In().m_player;
    const auto& ranks = JsonConfig::rankDatas;
    if (!player || ranks.empty())
        return;
    const auto show = [this](const char* name, const std::string& words) {
        nodeNamed<Text>(getRootNode(), name)->setString(words);
    };
    const int level = player->getRankLvl();
    setTextWithLanguage(nodeNamed<Text>(getRootNode(), "leagueTitle"),
                        ranks[std::size_t(level - 1)].name);
    show("matchRankNumTxt", getNumString(getLvlRank(level)) + "+");
    show("matchGetRankNumTxt", "+" + getNumString(getNewRank()));
    show("energyCostText", "-1");
    if (level >= int(ranks.size()))
        return;
    RichText* next = RichText::create();
    const float size = float(getFontSize(23));
    const auto say = [&](Color color, const std::string& words) {
        next->pushText(color, 255, words, getFont(), size, true);
    };
    say(white, getStringWithId(nextRankText));
    say(green, getNumString(getLvlRank(level + 1)) + " ");
    next->pushNode(createPointsSign());
    say(white, " " + getStringWithId(itsNameText));
    say(green, getStringWithId(ranks[std::size_t(level)].name));
    next->setAnchorPoint({0, 0.5f});
    Node* place = nodeNamed(getRootNode(), "infoTxt1");
    next->setPosition(place->getPosition());
    place->getParent()->addChild(next);
    next->formatText();
}

std::optional<MenuGameMode5::Lock> MenuGameMode::getLock(Mode mode) const
{
    const int needed = mode == localNetwork ? 1 : mode == tournament ? 3 : mode == worldCup ? 8 : 0;
    const int wins = UserDefaultNetDataCenter::getDataForKey("winMatchV3X").asInt();
    if (wins >= needed)
        return std::nullopt;
    return Lock{getStringWithId(afterText) + " " + getStringWithId(winsText) + " " +
                    getNumString(wins) + "/" + getNumString(needed),
                mode == worldCup ? getStringWithId(moreWinsText) : ""};
}

void MenuGameMode::checkPopUp()
{
    if (preferences().getBool(nearbyTipShown) ||
        GameDataBaseManager::getInstance().getUserLevel() < nearbyTipLevel) {
        MenuGameMode5::checkPopUp();
        return;
    }
    preferences().setBool(nearbyTipShown, true);
    Tips* tip = Tips::create();
    tip->setTipsWithAutoClose(0, nearbyText, 3, false);
    tip->setPosition(200, 62);
    nodeNamed(getRootNode(), "LocalPanel")->addChild(tip, tipZ);
    getList()->scrollToPercent({0, 100}, 0.3f);
}

void MenuGameMode::btnCallBack(Mode mode)
{
    if (mode == match)
        PrivacyCheckLayer::withConsent([] {
            if (m_tutorialStep == TutorialStepLayer::skill)
                startLesson(TutorialStepLayer::skill);
            else
                startMatch();
        });
    else if (mode == localNetwork)
        PrivacyCheckLayer::withConsent(
            whileAlive(this, [](auto& menu) { menu.searchPlayersLayerNew(roomsAbove); }));
    else
        MenuGameMode5::btnCallBack(mode);
}

void MenuGameMode::showWorldCup()
{
    Director::get().replaceScene(createScene(OlderWorldCup::create()));
}
