#include "Classes/Scenes/MainMenu/PhysicalPowerNode5.h"

#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/Tips.h"
#include "Classes/Economy/PhysicalPowerSystemManager.h"
#include "engine/ui/Widgets.h"

using namespace engine;

void PhysicalPowerNode5::initAfterLoadFromCsb()
{
    onTap("Btn", 0.05f, [this] { buttonClicked(); });
    refresh(PhysicalPowerSystemManager::getInstance().getCurrentPhysicalPowerValue(),
            PhysicalPowerSystemManager::max);
}

void PhysicalPowerNode5::refresh(int value, int max)
{
    nodeNamed<Text>(this, "NumberText")->setString(getNumString(value) + "/" + getNumString(max));
    nodeNamed(this, "PlusIcon")->setVisible(value < max);
}

void PhysicalPowerNode5::addTipsPhysicalPowerIsAlreadyMax(Tips* tips)
{
    nodeNamed(this, "ContainerPanel")->addChild(tips);
    tips->setPosition(nodeNamed(this, "IconSprite")->getPositionX(), 0);
}
