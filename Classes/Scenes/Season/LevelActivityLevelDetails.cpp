#include "Classes/Scenes/Season/LevelActivityLevelDetails.h"

#include "Classes/Core/GlobalTools.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/Events/LevelActivityConfigDataMgr.h"
#include "Classes/Events/LevelActivityReward.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr const char *boss = "level_activity_circle_4.png", *gift = "level_activity_circle_2.png",
                     *ahead = "level_activity_circle_3.png";
constexpr const char *lock = "level_activity_lock.png", *tick = "level_activity_OK.png";
constexpr int openedFrame = 152;
constexpr const char* stranger = "headIconMale.png";

const char* ringOf(const SeasonLevel& level)
{
    if (level.LevelType == SeasonLevel::boss)
        return boss;
    if (level.LevelType == SeasonLevel::gift)
        return gift;
    return level.FinishState == SeasonLevel::open
               ? ahead
               : LevelActivityConfigDataMgr::getLevelActiviyModel()
                     .levelActiviyUI.levelBgSprite.c_str();
}

void fit(Sprite* picture, Size room)
{
    const Size size = picture->getContentSize();
    if (size.width > 0 && size.height > 0)
        picture->setScale(std::min(room.width / size.width, room.height / size.height));
}

} // namespace

void LevelActivityLevelDetails::initAfterLoadFromCsb(const std::function<void()>& tapped)
{
    auto* button = nodeNamed<Button>(this, "MainButton");
    button->addClickListener([this, tapped](Ref*) {
        const Ptr<LevelActivityLevelDetails> alive(this);
        tapped();
    });
}

void LevelActivityLevelDetails::refreshUI(const SeasonLevel& level, bool isCurrent)
{
    const bool isOpen = level.FinishState == SeasonLevel::open;
    const bool isGift = level.LevelType == SeasonLevel::gift;
    const bool isWaiting = level.isPrizeReady() || (isGift && isOpen && isCurrent);
    nodeNamed<Text>(this, "LevelIndexText")->setString(getNumString(level.Level));
    nodeNamed<Sprite>(this, "level_activity_circle")->setPicture(ringOf(level));
    nodeNamed(this, "level_activity_circle_white")->setVisible(isCurrent && isOpen);
    nodeNamed(this, "grayCircle")->setVisible(isOpen && !isCurrent);
    showArrow(isCurrent && isOpen);
    setLocalZOrder(isCurrent ? 1 : 0); // the next level would cover its price

    nodeNamed(this, "VFX_LightNode")->setVisible(isWaiting);
    auto* sign = nodeNamed<Sprite>(this, "TipsSpriteNew");
    sign->setVisible(!isWaiting && !(isOpen && isCurrent));
    sign->setPicture(isOpen ? lock : tick);
    nodeNamed(this, "TipsPanel")->setVisible(isOpen && isCurrent && level.APCost > 0);
    nodeNamed<Text>(this, "price")->setString(getNumString(level.APCost));

    if (openedChest)
        openedChest->removeFromParent();
    openedChest = nullptr;
    const bool showsReward = (isGift || !isOpen) && level.RewardType != SeasonLevel::nothing;
    auto* head = nodeNamed<Sprite>(this, "HeadSprite");
    head->setVisible(!showsReward);
    for (const char* name : {"ChestSprite", "DirectRewardSprite"})
        nodeNamed(this, name)->setVisible(showsReward);
    if (showsReward)
        showReward(level);
    else if (!head->setPicture(level.head))
        head->setPicture(stranger);
}

void LevelActivityLevelDetails::showReward(const SeasonLevel& level)
{
    auto* picture = nodeNamed<Sprite>(this, "ChestSprite");
    if (level.RewardType == SeasonLevel::chest && level.FinishState == SeasonLevel::collected) {
        picture->setVisible(false);
        openedChest =
            LoadEffect::create(OpenChestDataManager::getChestCsbFilePath(level.RewardValue));
        if (!openedChest)
            return;
        nodeNamed(this, "ChestNodePos")->addChild(openedChest);
        nodeNamed(openedChest, "Shadow")->setVisible(false);
        openedChest->stopAt(openedFrame);
        return;
    }
    picture->setPicture(LevelActivityReward::getPicture(level));
    fit(picture, nodeNamed(this, "room")->getContentSize());
    picture->setOpacity(level.FinishState == SeasonLevel::collected ? 150 : 255);
}

void LevelActivityLevelDetails::showArrow(bool shown)
{
    if (shown == (arrow != nullptr))
        return;
    if (!shown) {
        arrow->removeFromParent();
        arrow = nullptr;
        return;
    }
    arrow = LoadEffect::create("ANIMATIONS/T/LevelSelectArrow.csb");
    if (!arrow)
        return;
    nodeNamed(this, "arrowPlace")->addChild(arrow);
    arrow->playThenLoop("AppearAnim", "LoopAnim");
}

void LevelActivityLevelDetails::playChangeStateAnim()
{
    constexpr float step = 0.125f;
    std::vector<ActionPtr> steps;
    for (const float size : {0.8f, 1.15f, 0.9f, 1.05f, 0.95f, 1.02f, 0.98f, 1.0f})
        steps.push_back(scaleTo(step, size));
    Node* panel = nodeNamed(this, "ContainerPanel");
    panel->stopAllActions();
    panel->runAction(sequence(std::move(steps)));
}

void LevelActivityLevelDetails::playPaid()
{
    constexpr float seconds = 0.55f, way = 50;
    nodeNamed(this, "TipsPanel")
        ->runAction(together({moveBy(seconds, {0, way}), fadeTo(seconds, 0)}));
}
