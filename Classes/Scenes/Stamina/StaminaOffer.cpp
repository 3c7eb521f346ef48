#include "Classes/Economy/PhysicalPowerSystemManager.h"
#include "Classes/Economy/PhysicalPowerSystemUtils.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Common/PopUpConfirmLayer.h"
#include "Classes/Scenes/Stamina/PhysicalPowerBought.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Director.h"

namespace {
constexpr int tooLittleText = 562, staminaText = 3562, comesBackText = 3563;
constexpr int aboveAll = 99;
constexpr int videosBeforeTheLast = 5;
} // namespace

void PhysicalPowerSystemUtils::popUpTipsWhenNotEnoughPowerValue(
    PhysicalPowerAnalyticsUtil::EN_Actionpoint_popup place, engine::Node* parent)
{
    std::vector<PopUpConfirmNodeProtocol*> options;
    const auto add = [&](const char* sceneFile) {
        auto* option = dynamic_cast<PhysicalPowerBought_abstract*>(engine::loadScene(sceneFile));
        if (!option)
            return;
        option->setActionpointPopup(place);
        options.push_back(option);
    };
    add("ANIMATIONS/T/PhysicalPowerBought_diamonds.csb");
    if (engine::preferences().getInt("CountOfWatchedVideoForPhysicalPower") <=
            videosBeforeTheLast &&
        ADSdk::getInstance().getSwitchCn("incentive_ad"))
        add("ANIMATIONS/T/PhysicalPowerBought_video.csb");

    // Who only looks at it may have nearly all.
    auto* popUp = PopUpConfirmLayer::createWithNodeVector(
        place == PhysicalPowerAnalyticsUtil::fromMain ? staminaText : tooLittleText, -1,
        comesBackText, options);
    popUp->setCallBackFunc([place](int option) {
        if (option == 0)
            PhysicalPowerAnalyticsUtil::Event_Ap_recover(place, PhysicalPowerAnalyticsUtil::closed);
    });
    // Nothing is sold that has come back by itself.
    popUp->schedule("stamina", 0, [popUp, place](float) {
        const auto& stamina = PhysicalPowerSystemManager::getInstance();
        const bool isBack = place == PhysicalPowerAnalyticsUtil::fromMain
                                ? stamina.isMaxPower()
                                : stamina.getCurrentPowerValue() > 0;
        if (isBack && !WWebSocketUtils::isPlayerWaiting())
            popUp->removeFromParent();
    });
    if (!parent)
        parent = engine::Director::get().getRunningScene();
    if (parent)
        parent->addChild(popUp, aboveAll);
}
