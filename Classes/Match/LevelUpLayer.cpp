#include "Classes/Match/LevelUpLayer.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Answer.h"
#include "Classes/Core/GameUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Core/SystemOpenConditionMgr.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/LevelChest.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/Match/VersusScreen.h"
#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Confetti.h"
#include "engine/data/Json.h"
#include "engine/files/Files.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

#include <algorithm>
#include <iterator>

using namespace engine;

namespace {
constexpr const char* sceneFile = "LevelUpLayer.csb";
constexpr float confettiSeconds = 6;
constexpr int firstSharedLevel = 5;

// What a level opens, as the player is told.
struct Opening {
    int level, text;
    const char* picture;
};
using Open = SystemOpenConditionMgr;
const Opening openings[] = {
    {Open::getOpenUserLevel_EquipSystem(), 1623, "Kit/Sign-Racket.png"},
    {Open::getOpenUserLevel_ShopSystem(), 1624, "Kit/Sign-Shop.png"},
    {Open::getOpenUserLevel_TrophySystem(), 1625, "Kit/Sign-Medal.png"},
    {Open::getOpenUserLevel_TournamentSystem(), 1626, "Kit/Sign-Trophy.png"},
    {Open::getOpenUserLevel_TutorialMiddleHit(), 1627, "Kit/Sign-Racket.png"},
    {Open::getOpenUserLevel_WorldCupSystem(), 1628, "Kit/Sign-Trophy.png"},
    {Open::getOpenUserLevel_TutorialQualityHit(), 1629, "Kit/Sign-Racket.png"},
};
} // namespace

bool LevelUpLayer::init()
{
    if (!Layer::init())
        return false;
    SoundControl& sound = SoundControl::sharedCenter();
    sound.myPlayEffect("levelupver1");
    initRootNode(sceneFile, true);
    playTimeline(m_rootNode, sceneFile, "play");
    const auto stamp = [&sound] { return call([&sound] { sound.myPlayEffect("stamp2"); }); };
    runAction(sequence({delay(0.2f), stamp(), delay(0.4f), stamp()}));
    nodeNamed<Text>(m_rootNode, "levelNumText")
        ->setString(std::to_string(GameDataBaseManager::getInstance().getUserLevel()));
    if (const auto& player = Global::In().m_player)
        addFigure(nodeNamed(m_rootNode, "player"), *player, false)
            .figure->displayAnimation(GameAnimationType::matchWon, true);
    showOpening();
    addChild(Confetti::create(confettiSeconds));
    showShareButtons();
    onTap("continueBtn", [this] { continueCallBack(); });
    Node* button = nodeNamed(m_rootNode, "continueBtn");
    button->setScale(1, 0);
    button->runAction(
        sequence({delay(0.2f), scaleTo(0.25f, 1.2f), call([this] { showContinue(); })}));
    return true;
}

void LevelUpLayer::showShareButtons()
{
    const bool isPossible = GameDataBaseManager::getInstance().getUserLevel() >= firstSharedLevel &&
                            ADSdk::getInstance().getSwitchCn("share");
    nodeNamed(m_rootNode, "shareBtn_1")->setVisible(isPossible);
    // The second network is one of China's.
    nodeNamed(m_rootNode, "shareBtn_2")
        ->setVisible(isPossible && HttpDataManager::isCountryCodeChina());
    onTap("shareBtn_1", [this] { shareCallBack(1); });
    onTap("shareBtn_2", [this] { shareCallBack(2); });
}

void LevelUpLayer::shareCallBack(int button)
{
    constexpr int newLevel = 5, otherNetwork = 3;
    const bool inChina = HttpDataManager::isCountryCodeChina();
    std::string link;
    if (button == 1 && !inChina) {
        const auto links = getEventJson();
        const int place = GameDataBaseManager::getInstance().getUserLevel() - firstSharedLevel;
        if (place >= 0 && std::size_t(place) < links.size())
            link = links[std::size_t(place)].sharelink;
    }
    if (link.empty())
        link = getShareUrl(newLevel, 0);
    ADSdk::getInstance().shareToPlatform(
        button == 2 || inChina ? button : otherNetwork, link, [](bool shared) {
            if (shared)
                TaskCommonUtils::updateNormalDailyTaskProgress_shareCompleted();
        });
}

std::vector<ShareLinkData> LevelUpLayer::getEventJson()
{
    std::vector<ShareLinkData> links;
    const std::string file = "ResourcesV300/sharelinkJson.json";
    const auto json = Json::parse(files().exists(file) ? files().readText(file) : "");
    if (!json)
        return links;
    for (const Json& row : json->elements()) {
        ShareLinkData link{GameUtils::string2int(row["id"].asString()), row["sharelink"].asString(),
                           0};
        if (link.id != 0)
            link.level = link.id + firstSharedLevel - 1;
        links.push_back(link);
    }
    return links;
}

void LevelUpLayer::showOpening()
{
    const int level = GameDataBaseManager::getInstance().getUserLevel();
    const auto* found = std::ranges::find(openings, level, &Opening::level);
    if (found == std::end(openings))
        return;
    nodeNamed(m_rootNode, "opensPanel")->setVisible(true);
    nodeNamed<Sprite>(m_rootNode, "opensSign")->setPicture(found->picture);
    setTextWithLanguage(nodeNamed<Text>(m_rootNode, "opensText"), found->text);
}

void LevelUpLayer::showContinue()
{
    waits = true;
    backKey.push(Global::In().m_keyBackControl.get(), "LevelUpLayer",
                 [this] { continueCallBack(); });
    const GameDataBaseManager& data = GameDataBaseManager::getInstance();
    chest = data.getLevelBaseInfo(data.getUserLevel()).ChestId;
    if (chest < 0)
        return;
    if (LoadEffect* shown = LoadEffect::create(OpenChestDataManager::getChestCsbFilePath(chest))) {
        nodeNamed(m_rootNode, "chestNode")->addChild(shown);
        shown->play("Chest_Win");
    }
}

void LevelUpLayer::continueCallBack()
{
    if (!std::exchange(waits, false))
        return;
    if (chest < 0) {
        backKey.remove();
        closeLayer();
        return;
    }
    LevelChest::open(chest, whileAlive(this, [](LevelUpLayer& self) { self.closeLayer(); }),
                     whileAlive(this, [](LevelUpLayer& self, bool success) {
                         if (success)
                             self.backKey.remove();
                         else
                             self.waits = true; // and can be tried again
                     }));
}

void LevelUpLayer::closeLayer()
{
    answer(onClose);
}
