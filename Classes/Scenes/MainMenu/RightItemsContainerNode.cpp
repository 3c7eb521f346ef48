#include "Classes/Scenes/MainMenu/RightItemsContainerNode.h"

#include "Classes/Core/LoadEffect.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Events/SpecialActivityCommonUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Scenes/Shop/SellPopUpManager.h"
#include "Classes/Scenes/SystemOpenConditionMgr.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

#include <iterator>
#include <vector>

using namespace engine;

namespace {

constexpr float itemSize = 76, gap = 10;
constexpr int offerAbove = 220;

constexpr RightItem::Kind kinds[] = {
    {"StartPkgNode", "ANM_Button_Events.csb", "limitPackageBtn",
     [] {
         return SystemOpenConditionMgr::isOpened_StartPkgSystem() &&
                !UserDefaultNetDataCenter::getDataForKey("hasBuyStartPackage").asBool();
     },
     [] {
         SellPopUpManager::createSellPopUpLimitAndAddToParentWithLocalZorder(
             Director::get().getRunningScene(), offerAbove, {});
     },
     0, nullptr, "Icons", 0},
    {"ChampPkgNode", "ANM_Chest_ChampionPackage.csb", "BottomButton",
     [] {
         return SystemOpenConditionMgr::isOpened_ChampPkgSystem() &&
                SpecialActivityCommonUtils::getCurrentlyShouldShowSpecialActivityType() ==
                    SpecialActivityCommonUtils::champion;
     },
     [] {
         SoundUtils::playSfx_talentCellSelected();
         SpecialActivityCommonUtils::showSpeicalActiviy({});
     },
     1.5f, "Chest_Win", "Ready_Loop", 25},
};

} // namespace

bool RightItem::init(const Kind& shown)
{
    kind = &shown;
    setName(kind->name);
    setContentSize({itemSize, itemSize});
    setAnchorPoint({0.5f, 0.5f});
    effect = LoadEffect::createAnimate(kind->sceneFile);
    if (!effect)
        return false;
    effect->setPosition(itemSize / 2, itemSize / 2);
    addChild(effect);
    return true;
}

// Until the game ends.
bool& RightItem::wasLookedAt() const
{
    static bool lookedAt[std::size(kinds)];
    return lookedAt[kind - kinds];
}

void RightItem::initAfterLoadFromCsb()
{
    onTap(kind->button, 0.05f, [this] {
        wasLookedAt() = true;
        effect->stopAt(kind->stillFrame);
        kind->offer();
    });
    setVisible(false);
    runAction(sequence({delay(kind->arrivesAfter), call([this] { arrive(); })}));
}

void RightItem::arrive()
{
    setVisible(true);
    if (wasLookedAt())
        effect->stopAt(kind->stillFrame);
    else if (kind->arrives)
        effect->playThenLoop(kind->arrives, kind->moves);
    else
        effect->playLoop(kind->moves);
}

bool RightItemsContainerNode::init()
{
    for (const RightItem::Kind& kind : kinds)
        if (RightItem* item = kind.isOffered() ? RightItem::create(kind) : nullptr)
            addChild(item);
    DispatchMessageManager::registListenerForMessage_MainLayer(this, [this](int message) {
        if (message == DispatchMessageManager::refresh)
            refresh();
    });
    refresh();
    return true;
}

void RightItemsContainerNode::refresh()
{
    float y = -itemSize / 2;
    for (Node* child : std::vector(getChildren())) {
        if (!static_cast<RightItem*>(child)->isOffered()) {
            child->removeFromParent();
            continue;
        }
        child->setPosition(0, y);
        y -= itemSize + gap;
    }
}
