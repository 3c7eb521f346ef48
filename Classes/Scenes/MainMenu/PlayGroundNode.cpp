#include "Classes/Scenes/MainMenu/PlayGroundNode.h"

#include "Classes/Core/Answer.h"
#include "Classes/Match/PlayOffWinLayer.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Events/ActivitiesManager.h"
#include "Classes/Scenes/PlayGroundMgr.h"
#include "Classes/Scenes/RunningSceneMgr.h"
#include "engine/scene/Actions.h"
#include "engine/scenefile/SceneFile.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {
// How high in a hall's file the players stand, and its picture's lower edge. Its place in the menu
// is where they do.
constexpr float playersLine = 303, lowerEdge = 120;
const char* const promotionKey = "UpgradeRankLvlAnim";
} // namespace

void PlayGroundNode::initAfterLoadFromCsb()
{
    nodeNamed<Button>(this, "Button")->addClickListener([this](Ref*) { clicked(); });
    // A promotion that waits to be shown brings the new arena itself.
    const bool waits = UserDefaultNetDataCenter::getDataForKey(promotionKey).asBool() &&
                       !PlayGroundMgr::isRankLevelLargerThanTotalCountOfPlayGround();
    show(waits ? PlayGroundMgr::getLastRankLevelPlayGroundIndex()
               : PlayGroundMgr::getPlayGroundIndex());
}

void PlayGroundNode::checkAndPlayUpgradeRankLevelAnim(const std::function<void(bool)>& done)
{
    if (!UserDefaultNetDataCenter::getDataForKey(promotionKey).asBool()) {
        answer(done, false);
        return;
    }
    UserDefaultNetDataCenter::setDataForKey(promotionKey, Value(false), {});
    auto* celebration = PlayOffWinLayer::create();
    RunningSceneMgr::addNodeToRunningScene(celebration, EN_LOCAL_ZORDER_RUNNING_SCENE::promotion);
    if (PlayGroundMgr::isRankLevelLargerThanTotalCountOfPlayGround()) {
        answer(done, false);
        return;
    }
    auto* picture = nodeNamed<Sprite>(this, "playGroundFrameSprite");
    celebration->setUpgradeAnimFinishedCallback(
        [picture = Ptr<Sprite>(picture)] { picture->runAction(fadeTo(0.2f, 0)); },
        whileAlive(this,
                   [done](PlayGroundNode& ground) {
                       nodeNamed(&ground, "playGroundFrameSprite")->setOpacity(255);
                       ground.show(PlayGroundMgr::getPlayGroundIndex());
                       answer(done, true);
                   }),
        picture);
}

void PlayGroundNode::show(int arena)
{
    nodeNamed<Sprite>(this, "playGroundFrameSprite")
        ->setPicture(PlayGroundMgr::getPlayGroundFrameNameByIndex(arena));
    Node* place = nodeNamed(this, "hall");
    place->removeAllChildren();
    // A festival has a hall of its own.
    if (ActivitiesManager::hasActivitesMainMenuBg()) {
        Sprite* festive = Sprite::create(ActivitiesManager::getCurrent().mainMenuBackground);
        festive->setAnchorPoint({0.5f, 0});
        festive->setPosition(0, lowerEdge - playersLine);
        place->addChild(festive);
        return;
    }
    Node* hall = loadScene(PlayGroundMgr::getPlayGroundCsbNameByIndex(arena));
    if (!hall)
        return;
    hall->setPosition(0, -playersLine);
    place->addChild(hall);
    if (LoadEffect* crowd = LoadEffect::createAnimate("BG_Crowds.csb")) {
        nodeNamed(hall, "crowd")->addChild(crowd);
        crowd->playLoop("Quiet_Loop");
    }
}
