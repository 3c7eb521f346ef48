#include "Classes/Scenes/MainMenu/PlayGroundNode.h"

#include "Classes/Core/LoadEffect.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Scenes/PlayGroundMgr.h"
#include "engine/scenefile/SceneFile.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {
// How high in a hall's file the players stand; its place in the menu is where they do.
constexpr float playersLine = 303;
} // namespace

void PlayGroundNode::initAfterLoadFromCsb()
{
    nodeNamed<Button>(this, "Button")->addClickListener([this](Ref*) { clicked(); });
    // A promotion that waits to be shown brings the new arena itself.
    const bool waits = UserDefaultNetDataCenter::getDataForKey("UpgradeRankLvlAnim").asBool() &&
                       !PlayGroundMgr::isRankLevelLargerThanTotalCountOfPlayGround();
    show(waits ? PlayGroundMgr::getLastRankLevelPlayGroundIndex()
               : PlayGroundMgr::getPlayGroundIndex());
}

void PlayGroundNode::show(int arena)
{
    nodeNamed<Sprite>(this, "playGroundFrameSprite")
        ->setPicture(PlayGroundMgr::getPlayGroundFrameNameByIndex(arena));
    Node* place = nodeNamed(this, "hall");
    place->removeAllChildren();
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
