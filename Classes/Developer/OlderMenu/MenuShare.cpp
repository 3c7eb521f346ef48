#include "Classes/Developer/OlderMenu/MenuShare.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/Settings.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Common/PopUpConfirmLayer.h"
#include "Classes/Scenes/Common/RewardedVideo.h"
#include "Classes/Scenes/Goals/OstrelTaskUtils.h"
#include "Classes/Scenes/Shop/SellPopUpManager.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

using namespace engine;
using Keys = UserDefaultNetDataCenter;

namespace {

constexpr const char *sharedKey = "fbShareReward",
                     *videosKey = "UserDefault_countOfWatchedVideoInMainLayer";
constexpr int coinsForSharing = 500, coinsForAVideo = 300;
constexpr int yesText = 305, partnersText = 348, onceTask = 0, shareKind = 7;
constexpr int popUpAbove = 999, offerAbove = 99;
constexpr int offerSeconds = 86400;
constexpr float buttonScale = 0.7f;

const RewardedVideo video = {"signin_reward", "main", "mainVideoToken"};

struct Question {
    int text, title;
};
constexpr Question shareQuestion = {352, 351}, followQuestion = {349, 344};

// Coming back from the page counts again each time, but it pays once.
void rewardSharing(const std::function<void()>& rewarded)
{
    if (Keys::getDataForKey(sharedKey).asBool())
        return;
    WWebSocketUtils::sendTogether(
        "sharePopUp",
        [] {
            TaskCommonUtils::updateNormalDailyTaskProgress_shareCompleted();
            GameDataBaseManager::getInstance().addCoin_network(coinsForSharing, "share", {});
            Keys::setDataForKey(sharedKey, Value(true), {});
        },
        [rewarded](bool success) {
            if (!success)
                return;
            Global::In().sendBothEvent("mainShare1_3");
            SoundControl::sharedCenter().myPlayEffect("coin");
            CommonUtils::notifyMenuLayerChangedCoreData();
            CommonUtils::playGetGoldCoinsAnim(coinsForSharing, {});
            rewarded();
        });
}

void sendToken()
{
    ADSdk::getInstance().sendAdjustEvent(getSetting("mainShareToken"));
}

void share(const std::function<void()>& rewarded)
{
    sendToken();
    ADSdk::getInstance().shareWithCallBack(shareKind, 0, [rewarded](bool shared) {
        if (shared)
            rewardSharing(rewarded);
    });
}

void follow(const std::function<void()>& rewarded)
{
    sendToken();
    ADSdk::getInstance().followWithCallBack(getSetting("facebookPage"), [rewarded](bool followed) {
        if (!followed)
            return;
        rewardSharing(rewarded);
        TaskCommonUtils::completeOnceDailyTask(onceTask);
    });
}

bool hasWatchedToday()
{
    return preferences().getInt(videosKey) > 0;
}

void rewardVideo(const std::function<void()>& rewarded)
{
    if (hasWatchedToday())
        return;
    GameDataBaseManager::getInstance().addCoin_network(
        coinsForAVideo, "main_video", [rewarded](bool success, bool) {
            if (!success)
                return;
            preferences().setInt(videosKey, preferences().getInt(videosKey) + 1);
            preferences().flush();
            CommonUtils::notifyMenuLayerChangedCoreData();
            CommonUtils::playGetGoldCoinsAnim(coinsForAVideo, rewarded);
        });
}

bool isStarterPackBought()
{
    return Keys::getDataForKey("hasBuyStartPackage").asBool();
}

bool starterOfferRuns()
{
    const std::int64_t start = stringToLL(Keys::getDataForKey("newStartPackageTime").asString());
    return start == 0 || start + offerSeconds > Global::getTimeNowSecondsSince1970_COMMON();
}

} // namespace

bool MenuShare::init(Node* menu)
{
    if (!Layer::init())
        return false;
    this->menu = menu;
    if (!isStarterPackBought())
        showStarterPack();
    return true;
}

LoadEffect* MenuShare::addButton(const char* file, Vec2 place, const char* button,
                                 void (MenuShare::*tapped)())
{
    LoadEffect* effect = LoadEffect::createAnimate(file);
    if (!effect)
        return nullptr;
    effect->setPosition(place);
    effect->setScale(buttonScale);
    nodeNamed(menu, "packageNode")->addChild(effect);
    nodeNamed<Button>(effect, button)->addClickListener([this, tapped](Ref*) {
        const Ptr<MenuShare> alive(this);
        (this->*tapped)();
    });
    return effect;
}

void MenuShare::addShareAndWatchVideoBtn()
{
    if (!Keys::getDataForKey(sharedKey).asBool()) {
        if (shareButton)
            shareButton->removeFromParent();
        shareButton = addButton("ANM_Button_Share.csb", {10, 35}, "ShareButton",
                                &MenuShare::askToShareOrFollow);
        if (shareButton)
            shareButton->setVisible(false);
        Global::In().sendBothEvent("mainShare1_1");
    }
    ADSdk& host = ADSdk::getInstance();
    if (host.hasVideo(video.placement) && host.getSwitchCn("incentive_ad") && !hasWatchedToday()) {
        videoButton = addButton("ANM_Button_Video_Gold.csb", {18, 35}, "WatchVideoButton",
                                &MenuShare::watchVideo);
        if (videoButton)
            videoButton->playThenLoop("Open", "Loop");
    } else {
        showShareButton();
    }
    refreshAnniversaryButton();
}

// Below the others, or in their place.
void MenuShare::refreshAnniversaryButton()
{
    constexpr Vec2 below{18, -55}, alone{18, 35};
    if (anniversaryButton)
        anniversaryButton->removeFromParent();
    anniversaryButton = RightItem::create("Anniversary2019");
    if (!anniversaryButton)
        return;
    anniversaryButton->setPosition(shareButton || videoButton ? below : alone);
    nodeNamed(menu, "packageNode")->addChild(anniversaryButton.get());
}

void MenuShare::showShareButton()
{
    if (!shareButton)
        return;
    shareButton->setVisible(true);
    shareButton->playThenLoop("Open", "Loop");
}

void MenuShare::askToShareOrFollow()
{
    const bool chinese = ADSdk::getInstance().getCountryCode() == "cn";
    const MyLanguageType language = MultiLanguageUtils::getCurrentLanguageType();
    if (chinese)
        MultiLanguageUtils::setCurrentLanguageType(MyLanguageType::cn);
    const auto rewarded = whileAlive(this, [](MenuShare& panel) {
        if (panel.shareButton)
            panel.shareButton->removeFromParent();
        panel.shareButton = nullptr;
    });
    PopUpConfirmInfo yes;
    yes.caption = getStringWithId(yesText);
    yes.action = [chinese, rewarded](Ref*) { chinese ? share(rewarded) : follow(rewarded); };
    std::vector<PopUpConfirmInfo> choices = {yes};
    if (OstrelTaskUtils::checkRestrictiveCondition_shouldShowEntryUI()) {
        PopUpConfirmInfo partners;
        partners.caption = getStringWithId(partnersText);
        partners.action = [](Ref*) {
            OstrelTaskUtils::showOstrelTaskSystem_showTaskList(
                EN_OSTREL_TASK_ENTRY_POINT::socialButton);
        };
        choices.push_back(partners);
    }
    const Question& question = chinese ? shareQuestion : followQuestion;
    PopUpConfirmLayer* popUp = PopUpConfirmLayer::create(question.text, question.title, choices);
    MultiLanguageUtils::setCurrentLanguageType(language);
    Director::get().getRunningScene()->addChild(popUp, popUpAbove);
    Global::In().sendBothEvent("mainShare1_2");
}

void MenuShare::watchVideo()
{
    // The button stays until its coins have flown.
    if (hasWatchedToday())
        return;
    const auto rewarded = whileAlive(this, [](MenuShare& panel) {
        if (panel.videoButton)
            panel.videoButton->setVisible(false);
        panel.showShareButton();
        OstrelTaskUtils::checkConditionAndPopOutTips(EN_OSTREL_TASK_ENTRY_POINT::videoButton);
    });
    video.play({}, [rewarded] { rewardVideo(rewarded); });
}

void MenuShare::showStarterPack()
{
    Node* frame = nodeNamed(menu, "starterPkgFrame");
    starterPack = LoadEffect::createAnimate("ANM_Button_Events.csb");
    if (!starterPack)
        return;
    starterPack->setPositionX(frame->getContentSize().width / 2);
    frame->addChild(starterPack.get());
    if (starterOfferRuns())
        starterPack->playLoop("Icons");
    nodeNamed<Button>(starterPack.get(), "limitPackageBtn")->addClickListener([this](Ref*) {
        SellPopUpManager::createSellPopUpLimitAndAddToParentWithLocalZorder(
            menu, offerAbove,
            whileAlive(this, [](MenuShare& panel, bool) { panel.checkLimitPack(); }));
    });
}

void MenuShare::checkLimitPack()
{
    constexpr float besideThePack = 200, inItsPlace = 80;
    const bool bought = isStarterPackBought();
    nodeNamed(menu, "starterPkgHolder")->setVisible(!bought);
    nodeNamed(menu, "feedBackNode")->setPositionX(bought ? inItsPlace : besideThePack);
    if (bought && starterPack) {
        starterPack->removeFromParent();
        starterPack = nullptr;
    }
}

Vec2 MenuShare::getLimitPackCenterWorldPos() const
{
    if (!starterPack)
        return {};
    Node* button = nodeNamed(starterPack.get(), "limitPackageBtn");
    const Size size = button->getContentSize();
    return button->convertToWorldSpace({size.width / 2, size.height / 2});
}
