#include "Classes/Match/LevelUpLayer.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/LoadEffect.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {
constexpr const char *sceneFile = "LevelUpLayer.csb", *chestKey = "LevelChest";
}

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
    for (const char* share : {"shareBtn_1", "shareBtn_2"})
        nodeNamed(m_rootNode, share)->setVisible(false);
    onTap("continueBtn", [this] { continueCallBack(); });
    Node* button = nodeNamed(m_rootNode, "continueBtn");
    button->setScale(1, 0);
    button->runAction(
        sequence({delay(0.2f), scaleTo(0.25f, 1.2f), call([this] { showContinue(); })}));
    return true;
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
