#include "Classes/Scenes/MainMenu/UpgradeRewardsManager.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

#include <utility>

using namespace engine;

namespace {
// The phone knows that he waits for it, the account whether he has got it.
const char *const stateKey = "UpgradeRewardsState", *const takenKey = "UpgradeRewardsTaken";
const char* const sceneFile = "PopUpConfirm_upgradeRewards.csb";
constexpr int titleText = 486, collectText = 104;
constexpr int aboveAll = 999;
} // namespace

UpgradeRewardsManager::EN_UPGRADE_REWARDS_STATE UpgradeRewardsManager::getUpgradeRewardsState()
{
    return UserDefaultNetDataCenter::getDataForKey(takenKey).asBool()
               ? taken
               : EN_UPGRADE_REWARDS_STATE(preferences().getInt(stateKey));
}

void UpgradeRewardsManager::setUpgradeRewardsState(EN_UPGRADE_REWARDS_STATE state)
{
    preferences().setInt(stateKey, state);
}

bool UpgradeRewardsManager::judgeAndReceiveUpgradeRewards(const std::function<void(int)>& closed)
{
    static bool lookedAt = false;
    return !std::exchange(lookedAt, true) && getUpgradeRewardsState() == waiting &&
           PopUpConfirm_upgradeRewards::createAndAddToRunningScene(closed);
}

int UpgradeRewardsManager::getTickets(int level)
{
    return level <= 10 ? 20 : level <= 20 ? 55 : level <= 30 ? 100 : 0;
}

bool PopUpConfirm_upgradeRewards::createAndAddToRunningScene(const std::function<void(int)>& closed)
{
    Scene* scene = Director::get().getRunningScene();
    if (!scene)
        return false;
    PopUpConfirm_upgradeRewards* popUp = create();
    popUp->closed = closed;
    scene->addChild(popUp, aboveAll);
    return true;
}

bool PopUpConfirm_upgradeRewards::init()
{
    if (!Layer::init())
        return false;
    SoundControl::sharedCenter().myPlayEffect("popUp");
    backKey.push(Global::In().m_keyBackControl.get(), "closePopUp", [this] { btnCallBack(0); });
    initRootNode(sceneFile, true);
    playTimeline(getRootNode(), sceneFile, "ON");
    onTap("CloseBtn", [this] { btnCallBack(0); });
    onTap("YES", [this] { btnCallBack(1); });
    setTextWithLanguage(nodeNamed<Text>(getRootNode(), "Txt_Title"), titleText, 35);
    setTextWithLanguage(nodeNamed<Text>(nodeNamed(getRootNode(), "YES"), "Txt"), collectText, 30);
    tickets = UpgradeRewardsManager::getTickets(GameDataBaseManager::getInstance().getUserLevel());
    nodeNamed<Text>(getRootNode(), "CoinCountText")->setString(getNumString(coins));
    nodeNamed<Text>(getRootNode(), "TicketCountText")->setString(getNumString(tickets));
    return true;
}

void PopUpConfirm_upgradeRewards::btnCallBack(int button)
{
    if (std::exchange(collecting, true))
        return;
    WWebSocketUtils::sendTogether(
        "PopUpConfirm_upgradeRewards",
        [this] {
            GameDataBaseManager& data = GameDataBaseManager::getInstance();
            UserDefaultNetDataCenter::setDataForKey(takenKey, Value(true), {});
            data.addCoin_network(coins, "olduser", {});
            data.addTicket_network(tickets, "olduser", {});
        },
        keepThenShow(
            this,
            [](bool success) {
                if (!success)
                    return; // it waits for the next start
                UpgradeRewardsManager::setUpgradeRewardsState(UpgradeRewardsManager::taken);
                CommonUtils::playGetGoldCoinsAnim(coins, {});
                CommonUtils::notifyMenuLayerChangedCoreData();
            },
            [button](PopUpConfirm_upgradeRewards& popUp, bool) {
                if (const auto tell = popUp.closed)
                    tell(button);
                popUp.removeFromParent();
            }));
}
