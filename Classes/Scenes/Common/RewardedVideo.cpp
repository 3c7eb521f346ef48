#include "Classes/Scenes/Common/RewardedVideo.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/Settings.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "engine/scene/Director.h"

namespace {
constexpr int videoEvent = 7;
constexpr int kindParameter = 8, rewardParameter = 9, stepParameter = 10, dayParameter = 160;
constexpr int question = 27;
// As high as an open chest and the network's notices: of these the last to come is on top.
constexpr int questionAbove = 999;

void sendToken(const std::string& setting)
{
    ADSdk::getInstance().sendAdjustEvent(getSetting(setting));
}
} // namespace

void RewardedVideo::report(const char* step) const
{
    Global& global = Global::In();
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        videoEvent,
        aboutPlayer({{kindParameter, "video"},
                     {rewardParameter, reward},
                     {stepParameter, step},
                     {dayParameter, std::to_string(global.getDaysFromCreateAccount())}}),
        0);
}

bool RewardedVideo::offer() const
{
    if (!ADSdk::getInstance().hasVideo(placement))
        return false;
    sendToken(offerTokenSetting);
    report("exposure");
    return true;
}

void RewardedVideo::play(const std::function<void()>& begins,
                         const std::function<void()>& watched) const
{
    const auto show = [video = *this, begins, watched] {
        video.start(watched);
        answer(begins);
    };
    if (!ADSdk::getInstance().getAdType()) {
        show();
        return;
    }
    PopUpLayer* popUp = PopUpLayer::create(question);
    popUp->buttonCallBack = [show](PopUpLayer::Tag tag) {
        if (tag == PopUpLayer::yes)
            show();
    };
    engine::Director::get().getRunningScene()->addChild(popUp, questionAbove);
}

void RewardedVideo::start(const std::function<void()>& watched) const
{
    report("click");
    sendToken(tokenSetting);
    ADSdk::getInstance().playVideoWithCallBack(
        [video = *this, watched] {
            video.report("close");
            answer(watched);
        },
        placement);
}
