#include "Classes/Scenes/Season/LevelPhysicalPowerNodeByQv.h"

#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Events/LevelActivityConfigDataMgr.h"
#include "Classes/Events/LevelPhysicalPowerByQv.h"
#include "Classes/Scenes/Common/Tips.h"
#include "Classes/Scenes/Season/LevelActivityBoughtViewQv.h"
#include "engine/ui/Widgets.h"

using namespace engine;
using Stamina = LevelPhysicalPowerByQv;

bool LevelPhysicalPowerNodeByQv::init()
{
    initRootNode("ANIMATIONS/T/LevelActivityPhysicalPower.csb");
    nodeNamed<Sprite>(this, "level_physical_power")
        ->setPicture(
            LevelActivityConfigDataMgr::getLevelActiviyModel().physicalPowerModel.mainSpriteName);
    auto* button = nodeNamed<Button>(this, "PlusBtn");
    enableButtonScaleAct(button, 0.05f);
    button->addClickListener([this](Ref*) { addBtnCallBack(); });
    refreshUI();
    schedule("stamina", 0.5f, [this](float) { refreshUI(); });
    return true;
}

void LevelPhysicalPowerNodeByQv::refreshUI()
{
    Stamina::keepTime_network();
    const std::string left = Stamina::getCountDownTime();
    nodeNamed<Text>(this, "CurrentSlashTotalText")
        ->setString(getNumString(Stamina::getCount()) + "/" + getNumString(Stamina::maximum));
    nodeNamed(this, "TimerPanel")->setVisible(!left.empty());
    nodeNamed<Text>(this, "TimerText")->setString(left);
}

void LevelPhysicalPowerNodeByQv::addBtnCallBack()
{
    SoundUtils::playSfx_commonButtonClicked();
    if (Stamina::getMissing() > 0)
        LevelActivityBoughtViewQv::popUpBoughtView();
    else
        showAlreadyMax();
}

void LevelPhysicalPowerNodeByQv::showAlreadyMax()
{
    constexpr int bubble = 6, fullText = 561, above = 999;
    if (alreadyMax) {
        alreadyMax->open();
        return;
    }
    alreadyMax = Tips::create();
    Node* place = nodeNamed(this, "TipsPosNode");
    alreadyMax->setPosition(place->getPosition());
    place->getParent()->addChild(alreadyMax, above);
    alreadyMax->setTipsWithAutoClose(bubble, fullText, 3, false);
}
