#include "Classes/Economy/PhysicalPowerNode_abstract.h"

#include "Classes/Core/Tips.h"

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
