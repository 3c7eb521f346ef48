#include "Classes/Match/TryAgainLayer.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/RewardedVideo.h"
#include "Classes/Scenes/Shop/IapNewSystemUtil.h"
#include "engine/base/Events.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace engine;

namespace {

const RewardedVideo retryVideo = {"failed", "restart", "retryVideoToken", "retryVideoOfferToken"};
constexpr int retriesWithBooster = 2, diamondsAStep = 5;
constexpr int recoveryText = 358, energyText = 362;

} // namespace

RetryPrice getRetryPrice(int retries, bool hasVideo, bool offline)
{
    const bool hasBooster = retries >= retriesWithBooster;
    if (offline || (hasVideo && retries <= retriesWithBooster))
        return {true, hasBooster, 0};
    return {false, hasBooster, diamondsAStep * (hasVideo ? retries - retriesWithBooster : retries)};
}

bool TryAgainLayer::init(int times)
{
    if (!Layer::init())
        return false;
    ADSdk& host = ADSdk::getInstance();
    retries = times;
    price = getRetryPrice(retries, host.getSwitchCn("incentive_ad") && host.hasVideo("failed"),
                          Global::In().isOffLineMode());
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        130, {{148, std::to_string(retries)}}, 0);
    hasDrink = price.isVideo ? price.hasBooster : price.diamonds > 0;
    const char* const sceneFile = hasDrink ? "TryAgainDiamondPopUp.csb" : "TryAgainVideoPopUp.csb";
    initRootNode(sceneFile, true);
    playTimeline(m_rootNode, sceneFile, "ON");
    bindUI();
    return true;
}

TryAgainLayer::~TryAgainLayer()
{
    NotificationCentre::get().removeObserver(this);
}

void TryAgainLayer::bindUI()
{
    onTap("CloseBtn", [this] { decline(); });
    backKey.push(Global::In().m_keyBackControl.get(), "declineRetry", [this] {
        if (count <= 0)
            decline();
    });
    Node* yes = nodeNamed(m_rootNode, "yesBtn");
    if (price.isVideo) {
        retryVideo.offer();
        onTap("yesBtn", [this] { watchVideoCallBack(); });
        if (LoadEffect* sign = LoadEffect::createAnimate("ANM_Icon_Video.csb")) {
            sign->setPosition(yes->getContentSize().width / 2, yes->getContentSize().height / 2);
            sign->playLoop("Ready_Loop");
            yes->addChild(sign);
        }
        // The video's end without a reward leaves only the way out.
        NotificationCentre::get().addObserver(
            this, "AdClosed", [this](Ref*) { nodeNamed(m_rootNode, "timeTxt")->resumeActions(); });
    } else {
        onTap("yesBtn", [this] { diamaondRetryCallBack(); });
    }
    if (hasDrink)
        showBooster();
    else
        nodeNamed(m_rootNode, "freeText")->setVisible(!price.isVideo);

    auto* time = nodeNamed<Text>(m_rootNode, "timeTxt");
    time->setString(std::to_string(count));
    time->runAction(sequence(
        {delay(0.2f), repeat(sequence({delay(1), call([this] { countDown(); })}), count)}));
}

void TryAgainLayer::showBooster()
{
    auto* diamonds = nodeNamed<Text>(m_rootNode, "diamondNumText");
    diamonds->setString("x" + std::to_string(price.diamonds));
    diamonds->setVisible(!price.isVideo);
    nodeNamed(m_rootNode, "diamondIcon")->setVisible(!price.isVideo);
    if (LoadEffect* drink = LoadEffect::create("ANIMATIONS/T/ANM_medicine_2.csb")) {
        drink->playLoop("Reward");
        nodeNamed(m_rootNode, "boosterNode")->addChild(drink);
    }
    const std::string more = "+" + std::to_string(std::min(20 * retries, 100)) + "%";
    std::string recovery = getStringWithId(recoveryText);
    if (const std::size_t place = recovery.find("%s"); place != std::string::npos)
        recovery.replace(place, 2, more);
    localizeText(nodeNamed<Text>(m_rootNode, "propText1"), recovery);
    localizeText(nodeNamed<Text>(m_rootNode, "propText2"), getStringWithId(energyText) + more);
}

void TryAgainLayer::countDown()
{
    --count;
    auto* time = nodeNamed<Text>(m_rootNode, "timeTxt");
    time->setString(count > 0 ? std::to_string(count) : "");
    time->runAction(sequence({scaleTo(0.2f, 1.4f), scaleTo(0.2f, 1)}));
    if (count > 0)
        return;
    Node* decline = nodeNamed(m_rootNode, "CloseBtn");
    decline->setVisible(true);
    decline->setScale(0);
    decline->runAction(sequence({scaleTo(0.3f, 1.2f), scaleTo(0.2f, 1)}));
}

void TryAgainLayer::decline()
{
    if (isPaying) // nobody pays and goes without
        return;
    const auto declined = declineCallback;
    removeFromParent();
    answer(declined);
}

void TryAgainLayer::watchVideoCallBack()
{
    retryVideo.play(whileAlive(this,
                               [](TryAgainLayer& layer) {
                                   nodeNamed<Button>(layer.m_rootNode, "yesBtn")->setEnabled(false);
                                   Node* time = nodeNamed(layer.m_rootNode, "timeTxt");
                                   time->pauseActions();
                                   time->setScale(1);
                               }),
                    whileAlive(this, [](TryAgainLayer& layer) {
                        preferences().setInt("videoRetryTimes",
                                             preferences().getInt("videoRetryTimes") + 1);
                        layer.retry(layer.price.hasBooster);
                    }));
}

void TryAgainLayer::diamaondRetryCallBack()
{
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    if (data.getUserInfo().DiamondsNum < price.diamonds) {
        IapNewSystemUtil::popUpTipsWhenNotEnoughDiamonds_withCountOfDiamondsToConsume(
            price.diamonds, nullptr);
        return;
    }
    auto* yes = nodeNamed<Button>(m_rootNode, "yesBtn");
    yes->setEnabled(false); // one tap pays once
    isPaying = true;
    data.addDaimond_network(
        -price.diamonds, "game_restart",
        whileAlive(this, [yes](TryAgainLayer& layer, bool success, bool enough) {
            layer.isPaying = false;
            if (success && enough)
                layer.retry(true);
            else
                yes->setEnabled(true);
        }));
}

void TryAgainLayer::retry(bool withBooster)
{
    const auto again = retryCallback;
    removeFromParent();
    answer(again, withBooster);
}
