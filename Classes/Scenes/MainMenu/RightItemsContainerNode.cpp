#include "Classes/Scenes/MainMenu/RightItemsContainerNode.h"

#include "Classes/Core/SoundUtils.h"
#include "Classes/Core/SystemOpenConditionMgr.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Events/DatedEvents.h"
#include "Classes/Scenes/Events/SpecialActivityCommonUtils.h"
#include "Classes/Scenes/Shop/SellPopUpManager.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

#include <algorithm>
#include <set>
#include <string>
#include <vector>

using namespace engine;

namespace {

constexpr float itemSize = 76, gap = 10;
constexpr int room = 3;
constexpr int offerAbove = 220;
constexpr int eventsRestingFrame = 30; // before it their icons grow from nothing

constexpr RightItem::Kind offers[] = {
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

// All that may stand in the column, the most important first.
const std::vector<RightItem::Kind>& getKinds()
{
    static const std::vector<RightItem::Kind> kinds = [] {
        std::vector<RightItem::Kind> all(std::begin(offers), std::end(offers));
        for (const DatedEvent& event : getDatedEvents())
            if (event.icon)
                all.push_back({event.name, event.icon, event.button, event.isOn, event.open, 0,
                               "StartAnim", "Ready_Loop", eventsRestingFrame, event.countReady});
        return all;
    }();
    return kinds;
}

// What the player has looked at, until the game ends.
std::set<std::string> lookedAt;

} // namespace

RightItem* RightItem::create(const std::string& name)
{
    const auto kind = std::ranges::find(getKinds(), name, &Kind::name);
    return kind == getKinds().end() || !kind->isOffered() ? nullptr : create(*kind);
}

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

void RightItem::initAfterLoadFromCsb()
{
    onTap(kind->button, 0.05f, [this] {
        lookedAt.insert(kind->name);
        effect->stopAt(kind->stillFrame);
        kind->offer();
    });
    showWhatIsReady();
    setVisible(false);
    runAction(sequence({delay(kind->arrivesAfter), call([this] { arrive(); })}));
}

void RightItem::arrive()
{
    setVisible(true);
    if (lookedAt.contains(kind->name))
        effect->stopAt(kind->stillFrame);
    else if (kind->arrives)
        effect->playThenLoop(kind->arrives, kind->moves);
    else
        effect->playLoop(kind->moves);
}

void RightItem::showWhatIsReady()
{
    if (Node* dot = findByName(this, "RedDot"))
        dot->setVisible(kind->countReady && kind->countReady() > 0);
}

bool RightItemsContainerNode::init()
{
    DispatchMessageManager::registListenerForMessage_MainLayer(this, [this](int message) {
        if (message == DispatchMessageManager::refresh)
            refresh();
    });
    refresh();
    return true;
}

void RightItemsContainerNode::refresh()
{
    int shown = 0;
    for (const RightItem::Kind& kind : getKinds()) {
        auto* item = static_cast<RightItem*>(getChildByName(kind.name));
        if (shown == room || !kind.isOffered()) {
            if (item)
                item->removeFromParent();
            continue;
        }
        if (!item && !(item = RightItem::create(kind)))
            continue;
        if (!item->getParent())
            addChild(item);
        item->setPosition(0, -itemSize / 2 - float(shown++) * (itemSize + gap));
        item->showWhatIsReady();
    }
}
