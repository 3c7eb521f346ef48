#include "Classes/Scenes/Stamina/PhysicalPowerNode_abstract.h"

#include "Classes/Economy/PhysicalPowerSystemUtils.h"
#include "Classes/Scenes/Common/Tips.h"

void PhysicalPowerNode_abstract::onEnter()
{
    MainMenuWidget::onEnter();
    PhysicalPowerSystemManager::getInstance().setAppearanceDelegate(this);
}

void PhysicalPowerNode_abstract::onExit()
{
    MainMenuWidget::onExit();
    // The next menu's widget may have entered before this one leaves.
    auto& manager = PhysicalPowerSystemManager::getInstance();
    if (manager.getAppearanceDelegate() == this)
        manager.setAppearanceDelegate(nullptr);
}

void PhysicalPowerNode_abstract::buttonClicked()
{
    if (PhysicalPowerSystemManager::getInstance().isMaxPower())
        showAlreadyMaxPhysicalPowerTips();
    else
        PhysicalPowerSystemUtils::popUpTipsWhenNotEnoughPowerValue(
            PhysicalPowerAnalyticsUtil::fromMain, nullptr);
}

void PhysicalPowerNode_abstract::showAlreadyMaxPhysicalPowerTips()
{
    constexpr int bubble = 1, fullText = 561;
    if (alreadyMax) {
        alreadyMax->open();
        return;
    }
    alreadyMax = Tips::create();
    addTipsPhysicalPowerIsAlreadyMax(alreadyMax);
    alreadyMax->setTipsWithAutoClose(bubble, fullText, 3, false);
}
