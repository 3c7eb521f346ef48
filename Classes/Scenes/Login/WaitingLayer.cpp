#include "Classes/Scenes/Login/WaitingLayer.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Scenes/Common/Screen.h"
#include "Classes/Scenes/Login/NetSystemSceneUtils.h"
#include "engine/render/Texture.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {
constexpr int layerTag = 113355;
constexpr float patience = 19.5f;
constexpr int cancelText = 112;
const char* const sceneFile = "ResourcesV300/ANIMATIONS/ANIMATION/Loading_Spinner.csb";
} // namespace

WaitingLayer* WaitingLayer::createAndAddToScene(Scene* scene, int z)
{
    WaitingLayer* layer = create();
    scene->addChild(layer, z);
    return layer;
}

bool WaitingLayer::init()
{
    if (!Layer::init())
        return false;
    initRootNode(sceneFile, true);
    playTimeline(getRootNode(), sceneFile, "on", true);
    setPosition(m_screenSize.width / 2, m_screenSize.height / 2);
    setTag(layerTag);
    // Like the touches: whoever waits for a match would leave the game, and lose it.
    backKey.push(Global::In().m_keyBackControl.get(), "waitForServer", [] {});
    scheduleOnce("timeOut", patience, [this](float) { timeOutFunction(); });
    return true;
}

void WaitingLayer::closeAndRemoveFromParent()
{
    const Ptr<WaitingLayer> alive(this);
    answer(onClose);
    removeFromParent();
}

void WaitingLayer::timeOutFunction()
{
    nodeNamed(getRootNode(), "bgBlack")->runAction(fadeTo(0.25f, 153));
    Pictures::get().addSheet("ResourcesV300/Menu/Menu.plist");
    Button* button = Button::create("Buy-Button_ON.png", "Buy-Button_ON.png", "Buy-Button_OFF.png");
    button->setPosition(0, -125);
    enableButtonScaleAct(button, 0.1f);
    button->addClickListener(
        [](Ref*) { Director::get().replaceScene(NetSystemSceneUtils::getUserLoginScene(true)); });

    Text* label = Text::create("", getFont(), 30);
    setTextWithLanguage(label, cancelText, 30);
    label->setTextColor({46, 75, 9, 255});
    const Size size = button->getContentSize();
    label->setPosition(size.width * 0.5f, size.height * 0.605f);
    button->addChild(label);
    addChild(button);

    button->setScale(1.2f, 0.8f);
    constexpr float beat = 1 / 12.0f;
    button->runAction(sequence({scaleTo(beat, 0.8f, 0.8f), scaleTo(beat, 0.8f, 1.2f),
                                scaleTo(beat, 1.05f, 0.95f), scaleTo(2 * beat, 1, 1)}));
}
