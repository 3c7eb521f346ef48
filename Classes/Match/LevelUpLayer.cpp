#include "Classes/Match/LevelUpLayer.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Answer.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/LoadEffect.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/Match/VersusScreen.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Scenes/Confetti.h"
#include "Classes/Scenes/SystemOpenConditionMgr.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

#include <algorithm>
#include <iterator>

using namespace engine;

namespace {
constexpr const char *sceneFile = "LevelUpLayer.csb", *chestKey = "LevelChest";
constexpr float confettiSeconds = 6;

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
    for (const char* share : {"shareBtn_1", "shareBtn_2"})
        nodeNamed(m_rootNode, share)->setVisible(false);
    onTap("continueBtn", [this] { continueCallBack(); });
    Node* button = nodeNamed(m_rootNode, "continueBtn");
    button->setScale(1, 0);
    button->runAction(
        sequence({delay(0.2f), scaleTo(0.25f, 1.2f), call([this] { showContinue(); })}));
    return true;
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
    openChest(chest, whileAlive(this, [](LevelUpLayer& self) { self.closeLayer(); }),
              whileAlive(this, [](LevelUpLayer& self, bool success) {
                  if (success)
                      self.backKey.remove();
                  else
                      self.waits = true; // and can be tried again
              }));
}

void LevelUpLayer::noteChest(int level)
{
    const int chest = GameDataBaseManager::getInstance().getLevelBaseInfo(level).ChestId;
    if (chest >= 0)
        UserDefaultNetDataCenter::setDataForKey(chestKey, Value(chest), {});
}

int LevelUpLayer::getNotedChest()
{
    return UserDefaultNetDataCenter::getDataForKey(chestKey, Value(-1)).asInt();
}

void LevelUpLayer::openChest(int chest, const std::function<void()>& closed,
                             const std::function<void(bool success)>& done)
{
    WWebSocketUtils::sendTogether(
        "openLevelChest",
        [&] {
            CommonUtils::popUpLayerChestOpeningAndDistributeAwards_network(chest, closed, {},
                                                                           false);
            UserDefaultNetDataCenter::setDataForKey(chestKey, Value(-1), {});
        },
        done);
}

void LevelUpLayer::closeLayer()
{
    answer(onClose);
}
