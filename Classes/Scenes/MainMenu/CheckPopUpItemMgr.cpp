#include "Classes/Scenes/MainMenu/CheckPopUpItemMgr.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/Notices.h"
#include "Classes/Core/SystemOpenConditionMgr.h"
#include "Classes/Economy/LevelChest.h"
#include "Classes/Economy/OpenChestAwardDistributeManager.h"
#include "Classes/Economy/UnseenPrize.h"
#include "Classes/Events/Lottery.h"
#include "Classes/Match/GameModeAni.h"
#include "Classes/Match/MatchModes.h"
#include "Classes/Match/PlayOffLayer.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Scenes/Common/ModalLayer.h"
#include "Classes/Scenes/Events/DatedEvents.h"
#include "Classes/Scenes/MainMenu/PlayGroundNode.h"
#include "Classes/Scenes/MainMenu/UpgradeRewardsManager.h"
#include "Classes/Scenes/Shop/SellPopUpManager.h"
#include "Classes/Scenes/SignIn/SignIn5.h"
#include "Classes/Scenes/Tutorial/TutorialStepLayer.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Director.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr int spinnerTag = 576201, offerAbove = 220;
constexpr float secondsBeforeSignIn = 2;
constexpr int starterOffersBeforeTheLast = 6;

using Next = std::function<void()>;

// Of a level whose news the player has left the game over.
void checkLevelChest(PlayGroundNode&, const Next& next)
{
    if (const int chest = LevelChest::getNoted(); chest >= 0)
        LevelChest::open(chest, next, [next](bool success) {
            if (!success)
                next();
        });
    else
        next();
}

// He ended the game when it was paid, and hasn't seen it. Only the last chest's content is known,
// so no other may open before.
void checkUnseenPrize(PlayGroundNode&, const Next& next)
{
    const UnseenPrize::Prize prize = UnseenPrize::get();
    if (prize.kind == UnseenPrize::Prize::none) {
        next();
        return;
    }
    UnseenPrize::seen();
    if (prize.kind == UnseenPrize::Prize::wheel) {
        Lottery::disPlayReward({prize.number, prize.wasOwned, {}});
        next();
        return;
    }
    const auto content = OpenChestAwardDistributeManager::getLastChest();
    if (content.empty())
        next();
    else
        answer(notices.chestOpened, prize.number, content, next, false);
}

void checkUpgradeRewards(PlayGroundNode&, const Next& next)
{
    if (!UpgradeRewardsManager::judgeAndReceiveUpgradeRewards([next](int) { next(); }))
        next();
}

void checkPromotion(PlayGroundNode& ground, const Next& next)
{
    ground.checkAndPlayUpgradeRankLevelAnim([next](bool) { next(); });
}

void checkSignIn(PlayGroundNode& ground, const Next& next)
{
    if (UserDefaultNetDataCenter::getDataForKey("DailyGiftGetted").asBool() ||
        !SystemOpenConditionMgr::isOpened_SignInSystem()) {
        next();
        return;
    }
    Scene* scene = Director::get().getRunningScene();
    scene->addChild(Waiting::create(true), 0, spinnerTag);
    // The menu's own, so that no match is disturbed.
    ground.runAction(sequence({delay(secondsBeforeSignIn), call([next] {
                                   Scene* scene = Director::get().getRunningScene();
                                   if (Node* spinner = scene->getChildByTag(spinnerTag))
                                       spinner->removeFromParent();
                                   scene->addChild(SignIn5::create(next));
                               })}));
}

void checkStarterPack(PlayGroundNode&, const Next& next)
{
    Preferences& shown = preferences();
    const int times = shown.getInt("newStartPackageShowedTimes");
    // Who has just started the game came to play. The offer waits for his return from a match.
    const bool wanted =
        !getMatchMode().isPractice && SystemOpenConditionMgr::isOpened_StartPkgSystem() &&
        !shown.getBool("newStartPackageShowed") && times <= starterOffersBeforeTheLast &&
        !UserDefaultNetDataCenter::getDataForKey("hasBuyStartPackage").asBool();
    if (!wanted || !SellPopUpManager::createSellPopUpLimitAndAddToParentWithLocalZorder(
                       Director::get().getRunningScene(), offerAbove, [next](bool) { next(); })) {
        next();
        return;
    }
    shown.setInt("newStartPackageShowedTimes", times + 1);
    shown.setBool("newStartPackageShowed", true);
}

// Then the events of these days.
void (*const items[])(PlayGroundNode& ground,
                      const Next& next) = {checkUnseenPrize, checkLevelChest, checkUpgradeRewards,
                                           checkPromotion,   checkSignIn,     checkStarterPack};

// Who has pressed the match button wants to play.
bool startsMatch()
{
    return std::ranges::any_of(Director::get().getRunningScene()->getChildren(),
                               [](const Node* child) {
                                   return dynamic_cast<const PlayOffLayer*>(child) ||
                                          dynamic_cast<const GameModeAni*>(child) ||
                                          dynamic_cast<const TutorialStepLayer*>(child);
                               });
}

void checkFrom(std::size_t item, const Weak<PlayGroundNode>& menu)
{
    const Ptr<PlayGroundNode> ground = menu.get();
    if (!ground || !ground->isRunning() || startsMatch())
        return;
    if (item < std::size(items)) {
        items[item](*ground, [item, menu] { checkFrom(item + 1, menu); });
        return;
    }
    const auto events = getDatedEvents();
    for (std::size_t i = item - std::size(items); i < events.size(); ++i) {
        const std::size_t next = std::size(items) + i + 1;
        if (events[i].greet && events[i].isOn() && events[i].greet([next, menu](bool goesOn) {
                if (goesOn)
                    checkFrom(next, menu);
            }))
            return;
    }
}

} // namespace

bool CheckPopUpItemMgr::mayBegin()
{
    return !startsMatch() && !Director::get().getRunningScene()->getChildByTag(spinnerTag);
}

void CheckPopUpItemMgr::checkPopOrder(PlayGroundNode* ground)
{
    checkFrom(0, Weak<PlayGroundNode>(ground));
}
