#include "Classes/Scenes/Season/LevelActivityBoughtViewQv.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Events/LevelActivityConfigDataMgr.h"
#include "Classes/Events/LevelPhysicalPowerByQv.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/Common/RewardedVideo.h"
#include "Classes/Scenes/Shop/IapNewSystemUtil.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace engine;
using Stamina = LevelPhysicalPowerByQv;

namespace {

constexpr const char* sceneFile = "ANIMATIONS/ANIMATION/Pop-up_buy_level_pp.csb";
constexpr const char* opened = "levelActivity_pp_get_times_SF2020";
constexpr int above = 99; // the offer of diamonds comes over it
constexpr int popUpEvent = 59, activityParameter = 77, openedParameter = 81, actionParameter = 82;

const RewardedVideo video = {"activity_reward", "SF2019", ""};

void report(const char* action)
{
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        popUpEvent,
        {{activityParameter, LevelActivityConfigDataMgr::getLevelActivityName()},
         {openedParameter, std::to_string(preferences().getInt(opened))},
         {actionParameter, action}},
        0);
}

int pointsForAVideo()
{
    return std::min(Stamina::pointsForAVideo, Stamina::getMissing());
}

} // namespace

void LevelActivityBoughtViewQv::popUpBoughtView()
{
    Director::get().getRunningScene()->addChild(create(), above);
}

bool LevelActivityBoughtViewQv::init()
{
    if (!Layer::init())
        return false;
    preferences().setInt(opened, preferences().getInt(opened) + 1);
    SoundControl::sharedCenter().myPlayEffect("popUp");
    initRootNode(sceneFile, true);
    playTimeline(getRootNode(), sceneFile, "Play");
    backKey.push(Global::In().m_keyBackControl.get(), "closePopUp", [this] { close(); });
    onTap("CloseBtn", [this] { close(); });
    onTap("Btn_1", [this] { watchVideo(); });
    onTap("Btn_2", [this] { payDiamonds(); });

    const bool available = Stamina::canBoughtWithVideo() && video.offer();
    nodeNamed<Button>(getRootNode(), "Btn_1")->setEnabled(available);
    playTimeline(nodeNamed(getRootNode(), "videoAni"), "ANIMATIONS/ANIMATION/ANM_Icon_Video.csb",
                 available ? "Ready_Loop" : "Video_OFF", available);
    refreshUI();
    schedule("stamina", 0.5f, [this](float) { refreshUI(); });
    return true;
}

void LevelActivityBoughtViewQv::refreshUI()
{
    const auto show = [this](const char* name, const std::string& words) {
        nodeNamed<Text>(getRootNode(), name)->setString(words);
    };
    show("count", getNumString(Stamina::getCount()) + "/" + getNumString(Stamina::maximum));
    show("videoPoints", "+" + getNumString(pointsForAVideo()));
    show("diamondPoints", "+" + getNumString(Stamina::getMissing()));
    show("price", getNumString(Stamina::priceOfAllInDiamonds));
    show("time", Stamina::getCountDownTime());
    nodeNamed(getRootNode(), "clock")->setVisible(!Stamina::getCountDownTime().empty());
}

void LevelActivityBoughtViewQv::watchVideo()
{
    // The reward comes long after the pop-up has closed.
    video.play(whileAlive(this, [](LevelActivityBoughtViewQv& popUp) { popUp.close(); }), [] {
        const int points = pointsForAVideo();
        report("click");
        Stamina::addPhysicalPower(Stamina::pointsForAVideo, [points](bool success, bool) {
            if (!success)
                return;
            Stamina::recordBuyWithVideoSucceed();
            CommonUtils::playGetLevelActivityPhysicalPower(points, {});
        });
    });
}

void LevelActivityBoughtViewQv::payDiamonds()
{
    if (busy)
        return;
    if (GameDataBaseManager::getInstance().getUserInfo().DiamondsNum <
        Stamina::priceOfAllInDiamonds) {
        IapNewSystemUtil::popUpTipsWhenNotEnoughDiamonds_withCountOfDiamondsToConsume(
            Stamina::priceOfAllInDiamonds, nullptr);
        return;
    }
    busy = true;
    const int points = Stamina::getMissing();
    Stamina::refill_network(keepThenShow(
        this,
        [points](bool success) {
            if (!success)
                return;
            report("click");
            CommonUtils::playGetLevelActivityPhysicalPower(points, {});
        },
        [](LevelActivityBoughtViewQv& popUp, bool) { popUp.close(); }));
}

void LevelActivityBoughtViewQv::close()
{
    report("close");
    backKey.remove();
    removeFromParent();
}
