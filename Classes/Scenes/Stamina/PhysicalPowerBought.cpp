#include "Classes/Scenes/Stamina/PhysicalPowerBought.h"

#include "Classes/Core/DispatchMessageManager.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Economy/PhysicalPowerSystemManager.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Common/RewardedVideo.h"
#include "Classes/Scenes/Shop/IapNewSystemUtil.h"
#include "engine/files/Preferences.h"
#include "engine/ui/Widgets.h"

using namespace engine;
using Manager = PhysicalPowerSystemManager;

namespace {

constexpr int fillUpText = 564, shareText = 101;
constexpr int sharedForStamina = 7;
const char* const videoSign = "ANIMATIONS/ANIMATION/ANM_Icon_Video.csb";

const RewardedVideo video = {"live", "AP", "staminaVideoToken"};

void countToday(const char* key)
{
    preferences().setInt(key, preferences().getInt(key) + 1);
    preferences().flush();
}

} // namespace

void PhysicalPowerBought_abstract::initAfterLoadFromCsbFile(int index,
                                                            PopUpConfirmButtonProtocol* delegate)
{
    this->index = index;
    setMyDelegate(delegate);
    auto* button = nodeNamed<Button>(this, "buyBtn");
    enableButtonScaleAct(button, 0.1f);
    button->addClickListener([this](Ref*) {
        const Ptr<PhysicalPowerBought_abstract> alive(this);
        SoundUtils::playSfx_commonButtonClicked();
        take();
    });
    describe();
}

Size PhysicalPowerBought_abstract::getAppearanceSize()
{
    return nodeNamed(this, "PanelContainer")->getContentSize();
}

void PhysicalPowerBought_abstract::setEnabled(bool enabled)
{
    nodeNamed<Button>(this, "buyBtn")->setEnabled(enabled);
}

void PhysicalPowerBought_abstract::closePopUp()
{
    if (popUp)
        popUp->popUpConfirmButtonCallback_buttonClicked(index);
}

void PhysicalPowerBought_diamonds::describe()
{
    setTextWithLanguage(nodeNamed<Text>(this, "Text_Desc"), fillUpText);
    nodeNamed<Text>(this, "CountOfDiamondsText")
        ->setString(getNumString(Manager::priceOfAllInDiamonds));
}

void PhysicalPowerBought_diamonds::take()
{
    // One refill at a time; after a failed one the player may try again.
    setEnabled(false);
    Manager::getInstance().increasePowerToMaxWithDiamonds_network(
        place, whileAlive(this, [](PhysicalPowerBought_diamonds& option, bool success,
                                   Manager::EN_BUY_WITH_DIAMONDS_RESULT result) {
            if (!success) {
                option.setEnabled(true);
                return;
            }
            if (result == Manager::tooFewDiamonds)
                IapNewSystemUtil::popUpTipsWhenNotEnoughDiamonds_withCountOfDiamondsToConsume(
                    Manager::priceOfAllInDiamonds, nullptr);
            else
                DispatchMessageManager::dispatchMessage_UserDataChangedCallback();
            option.closePopUp();
        }));
}

void PhysicalPowerBought_video::describe()
{
    nodeNamed<Text>(this, "Text_Desc")->setString("+" + getNumString(Manager::pointsForAVideo));
    const bool available = video.offer();
    setEnabled(available);
    playTimeline(nodeNamed(this, "VideoAnim"), videoSign, available ? "Ready_Loop" : "Video_OFF",
                 available);
}

void PhysicalPowerBought_video::take()
{
    // The reward comes long after the pop-up has closed.
    video.play(whileAlive(this, [](PhysicalPowerBought_video& option) { option.closePopUp(); }),
               [place = place] {
                   countToday("CountOfWatchedVideoForPhysicalPower");
                   Manager::getInstance().recoverPowerWhenCompletedWatchingVideo_network(place, {});
               });
}

void PhysicalPowerBought_share::describe()
{
    nodeNamed<Text>(this, "Text_Desc")->setString("+" + getNumString(Manager::pointsForAShare));
    setTextWithLanguage(nodeNamed<Text>(this, "ShareText"), shareText);
}

void PhysicalPowerBought_share::take()
{
    ADSdk::getInstance().shareWithCallBack(sharedForStamina, 0, [place = place](bool shared) {
        if (!shared)
            return;
        TaskCommonUtils::updateNormalDailyTaskProgress_shareCompleted();
        countToday("CountOfSharingThisDayForPhysicalPower");
        Manager::getInstance().recoverPowerWhenShareSucceed_network(place, {});
    });
    closePopUp();
}
