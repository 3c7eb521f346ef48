#include "Classes/Scenes/MainMenu/GuestBindNode.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Login/UserLoginUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "engine/base/Events.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {

const char *const rewardedKey = "hasGotBindThirdPartyAccountRewards", *const boundEvent =
                                                                          "BindThirdPartyAccount";
constexpr int diamonds = 100;
constexpr int popUpAbove = 99;
constexpr int titleText = 635, chineseTitleText = 636;

bool isGuest()
{
    return HttpDataManager::getCid() == HttpUserInfo::guest;
}

bool isRewarded()
{
    return UserDefaultNetDataCenter::getDataForKey(rewardedKey).asBool();
}

} // namespace

void GuestBindNode::initAfterLoadFromCsb()
{
    setVisible(false);
    for (const char* button : {"bindBtn", "rewardBtn"})
        onTap(button, 0.1f, [this] { bindThirdPartyBtnClicked(); });
    CustomEvents::get().add(
        boundEvent, [this](const CustomEvent&) { checkThirdPartyBtnUIState(); }, this);
    checkThirdPartyBtnUIState();
}

void GuestBindNode::checkThirdPartyBtnUIState()
{
    nodeNamed(this, "rewardPart")->setVisible(isGuest() || !isRewarded());
    nodeNamed(this, "bindBtn")->setVisible(isGuest());
    nodeNamed(this, "rewardBtn")->setVisible(!isGuest());
}

void GuestBindNode::bindThirdPartyBtnClicked()
{
    Scene* scene = Director::get().getRunningScene();
    if (isGuest())
        scene->addChild(PopUpConfirmBindTips::create(), popUpAbove);
    else if (!isRewarded())
        scene->addChild(PopUpConfirmGetBindRewards::create(), popUpAbove);
    checkThirdPartyBtnUIState();
}

bool BindPopUp::open(const char* sceneFile, const char* name, std::function<void()> confirmed)
{
    if (!Layer::init())
        return false;
    initRootNode(sceneFile, true);
    playTimeline(getRootNode(), sceneFile, "ON");
    backKey.push(Global::In().m_keyBackControl.get(), name, [this] { deleteSelf(); });
    const bool chinese = HttpDataManager::isCountryCodeChina();
    nodeNamed(getRootNode(), "WxBtn")->setVisible(chinese);
    nodeNamed(getRootNode(), "FbBtn")->setVisible(!chinese);
    nodeNamed<Text>(getRootNode(), "Txt_Title")
        ->setString(getStringWithId(chinese ? chineseTitleText : titleText));
    onTap("CloseBtn", [this] { deleteSelf(); });
    auto* button = nodeNamed<Button>(getRootNode(), chinese ? "WxBtn" : "FbBtn");
    onTap(button->getName(), [button, confirmed = std::move(confirmed)] {
        button->setTouchEnabled(false); // once
        confirmed();
    });
    return true;
}

void BindPopUp::deleteSelf()
{
    backKey.remove();
    removeFromParent();
}

bool PopUpConfirmBindTips::init()
{
    return open("PopUpConfirmBindTips.csb", "PopUpConfirmBindTips",
                [this] { thirdPartyLogin_Bind(); });
}

void PopUpConfirmBindTips::thirdPartyLogin_Bind()
{
    const auto close = whileAlive(this, [](PopUpConfirmBindTips& popUp) { popUp.deleteSelf(); });
    UserLoginUtils_common::thirdPartyLogin(HttpDataManager::getCidAccordingToCountryCode(),
                                           LoginType::binding, close,
                                           [close](const std::string&) { close(); });
}

bool PopUpConfirmGetBindRewards::init()
{
    return open("PopUpConfirmGetBindRewards.csb", "PopUpConfirmGetBindRewards",
                [this] { receiveRewards(); });
}

void PopUpConfirmGetBindRewards::receiveRewards()
{
    WWebSocketUtils::sendTogether(
        "PopUpConfirmGetBindRewards::receiveRewards",
        [] {
            GameDataBaseManager::getInstance().addDaimond_network(diamonds, "bind", {});
            UserDefaultNetDataCenter::setDataForKey(rewardedKey, Value(true), {});
        },
        keepThenShow(
            this,
            [](bool success) {
                if (!success)
                    return;
                CommonUtils::playGetDiamondsAnim(diamonds, {});
                CustomEvents::get().dispatch(boundEvent);
            },
            [](PopUpConfirmGetBindRewards& popUp, bool) { popUp.deleteSelf(); }));
}
