#include "Classes/Scenes/SignIn/SignIn.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/Settings.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/RewardedVideo.h"
#include "Classes/Scenes/SignIn/SignInPrize.h"
#include "engine/ui/Widgets.h"

#include <utility>

using namespace engine;

namespace {

constexpr int days = 7;
constexpr Color videoText = {46, 75, 9}, noVideoText = {191, 191, 191};
constexpr int signInEvent = 3;

const RewardedVideo video = {"gift", "signin", ""};

void reportCollected(int day, bool withVideo)
{
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        signInEvent, aboutPlayer({{3, "day" + std::to_string(day)}}), 0);
    ADSdk::getInstance().sendAdjustEvent(
        getSetting(withVideo ? "signInVideoToken" : "signInToken"));
}

} // namespace

SignIn::Gift SignIn::giftOf(int day, bool withVideo)
{
    constexpr Gift gifts[days] = {{50, false},  {100, false}, {5, true}, {150, false},
                                  {200, false}, {250, false}, {10, true}};
    if (day < 1 || day > days)
        return {0, false};
    const Gift gift = gifts[day - 1];
    return {withVideo ? 2 * gift.amount : gift.amount, gift.diamonds};
}

SignIn::~SignIn()
{
    if (closed)
        closed();
}

bool SignIn::init(bool viewOnly)
{
    if (!Layer::init())
        return false;
    initRootNode("DailySignIn.csb", true);
    day = UserDefaultNetDataCenter::getDataForKey("SignDay_5").asInt();
    showGifts(viewOnly);
    for (const char* name : {"getBtn", "videoBtn"})
        nodeNamed(getRootNode(), name)->setVisible(!viewOnly);
    for (const char* name : {"SetCloseBtn", "where"})
        nodeNamed(getRootNode(), name)->setVisible(viewOnly);
    const auto leave = [this, viewOnly] {
        if (viewOnly)
            removeFromParent();
        else
            collect(false);
    };
    backKey.push(Global::In().m_keyBackControl.get(), "SignIn", leave);
    onTap("SetCloseBtn", leave);
    if (!viewOnly) {
        onTap("getBtn", leave);
        offerVideo();
    }
    return true;
}

// Who only looks sees what the main menu gives him.
void SignIn::showGifts(bool viewOnly)
{
    const SignInState state = SignInState::read();
    for (int gift = 1; gift <= days; ++gift) {
        Node* card = nodeNamed(getRootNode(), "stuffBtn" + std::to_string(gift));
        const Gift own = giftOf(gift, false);
        const SignInPrize prize = {own.diamonds ? SignInPrize::diamonds : SignInPrize::coins,
                                   own.amount};
        (viewOnly ? signInPrizes[std::size_t(gift - 1)] : prize).showAt(card);
        for (const char* sign : {"dotSigned", "darkCover"})
            nodeNamed(card, sign)->setVisible(gift <= (viewOnly ? state.week : day - 1));
        nodeNamed(card, "today")
            ->setVisible(viewOnly ? state.mayCollectToday() && gift == state.week + 1
                                  : gift == day);
    }
}

void SignIn::collect(bool withVideo)
{
    if (std::exchange(collecting, true))
        return;
    grant(day, withVideo, whileAlive(this, [withVideo](SignIn& panel, bool success) {
              panel.collecting = false;
              if (!success)
                  return;
              const Gift gift = giftOf(panel.day, withVideo);
              const auto close =
                  whileAlive(&panel, [](SignIn& shown) { shown.removeFromParent(); });
              panel.backKey.remove();
              SoundControl::sharedCenter().myPlayEffect("coin");
              if (gift.diamonds)
                  CommonUtils::playGetDiamondsAnim(gift.amount, close);
              else
                  CommonUtils::playGetGoldCoinsAnim(gift.amount, close);
          }));
}

void SignIn::grant(int day, bool withVideo, const std::function<void(bool)>& done)
{
    const Gift gift = giftOf(day, withVideo);
    if (gift.amount == 0) {
        answer(done, false);
        return;
    }
    WWebSocketUtils::sendTogether(
        "SignIn::getRewardNetSystem",
        [&] {
            GameDataBaseManager& data = GameDataBaseManager::getInstance();
            if (gift.diamonds)
                data.addDaimond_network(gift.amount, "signin", {});
            else
                data.addCoin_network(gift.amount, "signin", {});
            UserDefaultNetDataCenter::setDataForKey("DailyGiftGetted", Value(true), {});
        },
        [day, withVideo, done](bool success) {
            if (success) {
                reportCollected(day, withVideo);
                CommonUtils::notifyMenuLayerChangedCoreData();
            }
            answer(done, success);
        });
}

void SignIn::offerVideo()
{
    videoSign = LoadEffect::createAnimate("ANM_Icon_Video.csb");
    if (videoSign)
        nodeNamed(getRootNode(), "videoNode")->addChild(videoSign);
    onTap("videoBtn", [this] {
        // Whoever watched to the end has earned it, whatever became of the panel.
        video.play({}, [day = day, panel = Weak<SignIn>(this)] {
            if (const Ptr<SignIn> open = panel.get())
                open->collect(true);
            else
                grant(day, true, {});
        });
    });
    const bool ready = video.offer();
    showVideoReady(ready);
    if (ready)
        return;
    // Until there is one
    schedule("videoReady", 0, [this](float) {
        if (!ADSdk::getInstance().hasVideo(video.placement))
            return;
        unschedule("videoReady");
        showVideoReady(true);
    });
}

void SignIn::showVideoReady(bool ready)
{
    auto* button = nodeNamed<Button>(getRootNode(), "videoBtn");
    button->setEnabled(ready);
    if (videoSign)
        videoSign->playLoop(ready ? "Ready_Loop" : "Video_OFF");
    nodeNamed<Text>(button, "infoText")->setTextColor(ready ? videoText : noVideoText);
}
