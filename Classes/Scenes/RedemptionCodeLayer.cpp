#include "Classes/Scenes/RedemptionCodeLayer.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Common/ModalLayer.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "engine/ui/Widgets.h"

#include <utility>

using namespace engine;

namespace {
const char* const sceneFile = "PopUpKeyCode.csb";
constexpr int coins = 500, aboveAll = 99, codeRefused = 25;
} // namespace

bool RedemptionCodeLayer::init()
{
    if (!Layer::init())
        return false;
    SoundControl::sharedCenter().myPlayEffect("popUp");
    backKey.push(Global::In().m_keyBackControl.get(), "CloseRedemptionCodeLayer",
                 [this] { removeFromParent(); });
    initRootNode(sceneFile, true);
    playTimeline(getRootNode(), sceneFile, "ON");
    onTap("NO", [this] { removeFromParent(); });
    onTap("CloseBtn", [this] { removeFromParent(); });
    onTap("YES", [this] { send(); });
    field = nodeNamed<TextField>(getRootNode(), "inputText");
    nodeNamed<Widget>(getRootNode(), "clickPanel")->addClickListener([this](Ref*) {
        field->openKeyboard();
    });
    return true;
}

void RedemptionCodeLayer::send()
{
    const std::string code = field->getString();
    if (code.empty() || spinner)
        return;
    addChild(spinner = Waiting::create(true), aboveAll);
    const auto closeWith = [](bool rewarded) {
        return [rewarded](RedemptionCodeLayer& layer) {
            if (rewarded)
                layer.removeFromParent();
            else
                layer.showRefused();
        };
    };
    const auto accepted = whileAlive(this, closeWith(true)),
               refused = whileAlive(this, closeWith(false));
    // A code that the host took is worth its coins, whatever became of the pop-up.
    ADSdk::getInstance().useRedemptionCodeWithCallBack(code, [accepted, refused](bool success) {
        if (!success) {
            refused();
            return;
        }
        GameDataBaseManager::getInstance().addCoin_network(
            coins, "RedemptionCode", [accepted, refused](bool added, bool) {
                if (!added) {
                    refused();
                    return;
                }
                CommonUtils::notifyMenuLayerChangedCoreData();
                CommonUtils::playGetGoldCoinsAnim(coins, {});
                accepted();
            });
    });
}

void RedemptionCodeLayer::showRefused()
{
    std::exchange(spinner, nullptr)->removeFromParent();
    addChild(SmallPopUp::create(codeRefused), aboveAll);
}
