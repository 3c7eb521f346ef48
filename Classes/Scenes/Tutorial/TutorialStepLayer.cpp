#include "Classes/Scenes/Tutorial/TutorialStepLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Match/GameModeAni.h"
#include "Classes/Scenes/MainMenu/MainLayer5.h"
#include "engine/scene/Actions.h"

using namespace engine;

bool TutorialStepLayer::init(int page)
{
    if (!Layer::init())
        return false;
    const std::string file = "TutorialStep" + std::to_string(page) + ".csb";
    initRootNode(file.c_str(), true);
    playTimeline(getRootNode(), file, "play");
    onTap("Btn", [this] { btnCallBack(); });
    backKey.push(Global::In().m_keyBackControl.get(), "closeTutorialStep", [this] {
        if (!isLeaving)
            removeFromParent();
    });
    return true;
}

void TutorialStepLayer::btnCallBack()
{
    if (std::exchange(isLeaving, true))
        return;
    nodeNamed(getRootNode(), "Box")->setScaleY(0);
    runAction(sequence({delay(2), call([this] { deleteSelf(); })}));
}

void TutorialStepLayer::deleteSelf()
{
    Global::In().m_gameMode = GameMode::ranked;
    Node* scene = getParent();
    if (Node* menu = scene->getChildByTag(MainLayer5::tag))
        menu->removeFromParent();
    scene->addChild(GameModeAni::create());
    removeFromParent();
}
