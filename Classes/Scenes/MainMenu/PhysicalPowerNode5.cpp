#include "Classes/Scenes/MainMenu/PhysicalPowerNode5.h"

#include "Classes/Core/GlobalTools.h"
#include "Classes/Economy/PhysicalPowerSystemManager.h"
#include "Classes/Scenes/Common/Tips.h"
#include "engine/ui/Widgets.h"

using namespace engine;

void PhysicalPowerNode5::initAfterLoadFromCsb()
{
    onTap("Btn", 0.05f, [this] { buttonClicked(); });
}

void PhysicalPowerNode5::refresh()
{
    const auto& manager = PhysicalPowerSystemManager::getInstance();
    nodeNamed<Text>(this, "NumberText")
        ->setString(getNumString(manager.getCurrentPowerValue()) + "/" +
                    getNumString(manager.getMaxPowerValue()));
    nodeNamed(this, "PlusIcon")->setVisible(!manager.isMaxPower());
}

void PhysicalPowerNode5::addTipsPhysicalPowerIsAlreadyMax(Tips* tips)
{
    nodeNamed(this, "ContainerPanel")->addChild(tips);
    tips->setPosition(nodeNamed(this, "IconSprite")->getPositionX(), 0);
}
