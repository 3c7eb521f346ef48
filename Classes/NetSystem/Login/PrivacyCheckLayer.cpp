#include "Classes/NetSystem/Login/PrivacyCheckLayer.h"

#include "Classes/Core/SoundUtils.h"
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
    initRootNode("PrivacyPop/PrivacyPop.csb", true);
    tick = nodeNamed(getRootNode(), "tick");
    agreeOff = nodeNamed(getRootNode(), "buttonGray");
    agreeOff->setVisible(false);

    const auto bind = [this](const char* name, std::function<void()> clicked) {
        auto* button = nodeNamed<Button>(getRootNode(), name);
        button->addClickListener([clicked](Ref*) {
            SoundUtils::playSfx_commonButtonClicked();
            clicked();
        });
        return button;
    };
    bind("tickBtn", [this] { toggleTick(); });
    agreeButton = bind("buttonGreen", [this] { agree(); });
    bind("privacyBtn1", [] { ADSdk::getInstance().showUserProtocolDetail(); });
    bind("privacyBtn2", [] { ADSdk::getInstance().showPrivacyPolicyDetail(); });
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
    if (then)
        then();
}
