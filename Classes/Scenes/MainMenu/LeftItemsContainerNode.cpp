#include "Classes/Scenes/MainMenu/LeftItemsContainerNode.h"

#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SystemOpenConditionMgr.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/Goals/TaskNormalDataManager.h"
#include "Classes/Goals/TrophyDataManager.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "engine/base/Events.h"
#include "engine/files/Preferences.h"
#include "engine/scenefile/SceneFile.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace engine;

namespace {

using Menu = Protocol_LeftItemsContainer;
using Open = SystemOpenConditionMgr;

constexpr float itemSize = 76, gap = 10;
constexpr LeftItem::Kind kinds[] = {
    {"ShopNode", 16, Open::isOpened_ShopSystem,
     [](Menu& menu) { menu.ProtocolLeftItemsContainer_showShop(); },
     "EVENT_checkExclamtionOnShopButton", nullptr},
    {"TrophyNode", 17, Open::isOpened_TrophySystem,
     [](Menu& menu) { menu.ProtocolLeftItemsContainer_showTrophy(); },
     TrophyDataManager::collectableChanged,
     [] {
         return TrophyDataManager::getInstance()
             .getTotalCountOfPermittedYetNotCollectedRewardInAllGroup();
     }},
    {"TaskDailyIcon5", 574, Open::isOpened_DailyTaskSystem,
     [](Menu& menu) { menu.ProtocolLeftItemsContainer_showDailyTask(); }, "EVENT_mainLayer",
     TaskCommonUtils::getCountOfAllTypeOfTask_FullProgressYetNotGetRewards,
     [] {
         const TaskNormalDataManager* tasks = TaskNormalDataManager::getInstance();
         return tasks && !TaskCommonUtils::getHasEnteredDailyTaskSceneThisGame() &&
                tasks->hasAnyUncompletedNormalTask();
     }},
    {"DailySignInNode", 322, Open::isOpened_SignInSystem,
     [](Menu& menu) { menu.ProtocolLeftItemsContainer_showDailySignIn(); }, nullptr, nullptr},
};

} // namespace

LeftItem* LeftItem::create(const std::string& name)
{
    const auto* kind = std::ranges::find(kinds, name, &Kind::name);
    return kind == std::end(kinds) || !kind->isOpen() ? nullptr : create(*kind);
}

bool LeftItem::init(const Kind& shown)
{
    kind = &shown;
    setName(kind->name);
    setContentSize({itemSize, itemSize});
    setAnchorPoint({0.5f, 0.5f});
    Node* root = loadScene("ResourcesV300/Zuzezorad5Node/" + getName() + ".csb");
    if (!root)
        return false;
    addChild(root);
    localizeText(nodeNamed<Text>(this, "Text"), getStringWithId(kind->text));
    if (preferences().getBool(glowKey()))
        return true;
    glow = LoadEffect::createEffect("VFX_Light.csb");
    if (glow) {
        glow->setPosition(itemSize / 2, itemSize / 2);
        glow->setScale(0.28f);
        addChild(glow, -1);
        glow->playLoop("Loop");
    }
    return true;
}

void LeftItem::initAfterLoadFromCsb()
{
    onTap("BottomButton", 0.05f, [this] {
        if (glow) {
            glow->removeFromParent();
            glow = nullptr;
            preferences().setBool(glowKey(), true);
            preferences().flush();
        }
        clicked();
    });
    if (kind->newsEvent)
        CustomEvents::get().add(
            kind->newsEvent,
            [this](const CustomEvent& event) {
                showWaiting(!kind->countWaiting && event.data && *static_cast<bool*>(event.data));
            },
            this);
    showWaiting(false);
}

void LeftItem::showWaiting(bool any)
{
    const int count = kind->countWaiting ? kind->countWaiting() : 0;
    const bool news = any || (count == 0 && kind->hasNews && kind->hasNews());
    nodeNamed(this, "ANM_Dot_Info")->setVisible(news);
    nodeNamed(this, "red_dot_with_white_border")->setVisible(count > 0);
    nodeNamed<Text>(this, "redDotText")->setString(getNumString(count));
}

bool LeftItemsContainerNode::init()
{
    float y = -itemSize / 2;
    for (const LeftItem::Kind& kind : kinds) {
        LeftItem* item = kind.isOpen() ? LeftItem::create(kind) : nullptr;
        if (!item)
            continue;
        item->setPosition(0, y);
        y -= itemSize + gap;
        item->setClickedCallback([this, open = kind.open] {
            if (delegate)
                open(*delegate);
        });
        addChild(item);
    }
    return true;
}
