#include "Classes/Scenes/Login/PrivacyCheckLayer.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/Global.h"
#include "Classes/Platform/ADSdk.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

using namespace engine;

bool PrivacyCheckLayer::checkPrivacyState(std::function<void()> goOn)
{
    if (ADSdk::getInstance().isAgreePrivacyPolicy())
        return true;
    if (Scene* scene = Director::get().getRunningScene())
        scene->addChild(create(std::move(goOn)), 220);
    return false;
}

bool PrivacyCheckLayer::init(std::function<void()> then)
{
    if (!Layer::init())
        return false;
    goOn = std::move(then);
    // Who won't agree goes back to the menu, where the key would leave the game.
    backKey.push(Global::In().m_keyBackControl.get(), "closePrivacy",
                 [this] { removeFromParent(); });
    initRootNode("PrivacyPop/PrivacyPop.csb", true);
    tick = nodeNamed(getRootNode(), "tick");
    agreeOff = nodeNamed(getRootNode(), "buttonGray");
    agreeOff->setVisible(false);

    agreeButton = nodeNamed(getRootNode(), "buttonGreen");
    onTap("tickBtn", [this] { toggleTick(); });
    onTap("buttonGreen", [this] { agree(); });
    onTap("privacyBtn1", [] { ADSdk::getInstance().showUserProtocolDetail(); });
    onTap("privacyBtn2", [] { ADSdk::getInstance().showPrivacyPolicyDetail(); });
    return true;
}

void PrivacyCheckLayer::toggleTick()
{
    ticked = !ticked;
    tick->setOpacity(ticked ? 255 : 80);
    agreeButton->setVisible(ticked);
    agreeOff->setVisible(!ticked);
}

void PrivacyCheckLayer::agree()
{
    ADSdk::getInstance().setAgreePrivacyPolicy();
    const auto then = std::exchange(goOn, nullptr);
    removeFromParent();
    answer(then);
}
