#include "Classes/Scenes/Login/UserLoginLayer_V2.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/NetSystem/Connection/NetExceptionHandler_common.h"
#include "Classes/NetSystem/Login/UserLoginUtils.h"
#include "Classes/NetSystem/Login/UserLoginUtils_requestConnect.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_abstract.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "Classes/Scenes/HttpFeedBack.h"
#include "Classes/Scenes/Login/NetSystemSceneUtils.h"
#include "Classes/Scenes/Title.h"
#include "Classes/Scenes/Version/ChooseVersionManager.h"
#include "Classes/Scenes/WelcomeLayer_offline.h"
#include "Classes/Start/ResetDataUtils.h"
#include "engine/base/Events.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {

const char* const sceneFile = "ResourcesV300/NetSystem/UserLoginLayerV2.csb";
const char* const loginSucceeded = "EVENT_userLoginSucceed";
const char* const firstEntry = "Event_LandingPage_First";
constexpr EAnalyticsEventId landed = 82;
constexpr EventParamsId landedCount = 114;

} // namespace

Scene* NetSystemSceneUtils::getUserLoginScene(bool flag)
{
    return createScene(UserLoginLayer_V2::create(flag));
}

Scene* NetSystemSceneUtils::getUserLoginSceneAfter(int problem)
{
    UserLoginLayer_V2* login = UserLoginLayer_V2::create(false);
    login->askFirst(problem);
    return createScene(login);
}

bool UserLoginLayer_V2::init(bool)
{
    files().setSearchPaths({"ResourcesV300"});
    return Layer::init();
}

UserLoginLayer_V2::~UserLoginLayer_V2()
{
    NotificationCentre::get().removeObserver(this);
}

void UserLoginLayer_V2::onEnterTransitionDidFinish()
{
    BaseLayer::onEnterTransitionDidFinish();
    myInitStep00();
    myInitStep01();

    CustomEvents::get().add(
        loginSucceeded, [this](const CustomEvent&) { enterWelcomeScene(); }, this);
    for (const char* change : {"networkOn", "networkOff"})
        NotificationCentre::get().addObserver(this, change,
                                              [this](Ref*) { popUpWhenLostConnection(); });
    if (preferences().getBool(firstEntry, true)) {
        preferences().setBool(firstEntry, false);
        FacebookAnalytics::SharedAnalyticsController().AnalyticPushParamWithUmeng(
            landed, {{landedCount, "1"}}, 0);
    }
}

void UserLoginLayer_V2::onExitTransitionDidStart()
{
    CustomEvents::get().removeNamed(loginSucceeded);
    NotificationCentre::get().removeObserver(this);
    BaseLayer::onExitTransitionDidStart();
}

void UserLoginLayer_V2::myInitStep00()
{
    socketOpened = connecting = welcomeEntered = false;
    ResetDataUtils::resetAllData();
}

void UserLoginLayer_V2::myInitStep01()
{
    initRootNode(sceneFile, true);
    playTimeline(getRootNode(), sceneFile, "DefaultState");
    playTitle(getRootNode(), true);
    bgBlack = nodeNamed(getRootNode(), "bgBlack");

    const auto bind = [this](const char* name, std::function<void()> tapped) {
        onTap(name, std::move(tapped));
        auto* button = nodeNamed<Button>(getRootNode(), name);
        button->setVisible(false);
        return button;
    };
    offlineButton = bind("OfflineBtn", [this] { playOffline(); });
    feedbackButton = bind("feedback", [this] {
        // Above the notice about the network.
        getParent()->addChild(HttpFeedBack::create(), 1000);
    });
    bind("GuestLoginBtn", [this] { guestLoginButtonClicked(); });
    bind("FacebookLoginBtn", [this] { thirdPartyLoginButtonClicked(HttpUserInfo::facebook); });
    bind("WeixinLoginBtn", [this] { thirdPartyLoginButtonClicked(HttpUserInfo::weChat); });

    scheduleOnce("requestConnect", 0.12f, [this](float) { requestConnect_delayed(); });
}

void UserLoginLayer_V2::requestConnect_delayed()
{
    if (firstProblem)
        askAgain(firstProblem);
    else
        requestConnect();
    bgBlack->setVisible(false);
}

void UserLoginLayer_V2::requestConnect()
{
    if (connecting)
        return;
    connecting = true;
    const auto outcome = [this](bool topButtons) {
        return whileAlive(this, [topButtons](UserLoginLayer_V2& layer, const auto&...) {
            layer.setTopButtonsVisibility(topButtons);
            layer.connecting = false;
        });
    };
    UserLoginUtils_requestConnect::getInstance().requestConnectWithCallback(
        outcome(false), outcome(true),
        whileAlive(this, [](UserLoginLayer_V2& layer) { layer.socketSucceeded(); }), outcome(true),
        whileAlive(this, [](UserLoginLayer_V2& layer) { layer.playOffline(); }));
}

void UserLoginLayer_V2::playOffline()
{
    Global::In().setOffLineMode(true);
    enterWelcomeScene();
}

void UserLoginLayer_V2::socketSucceeded()
{
    setTopButtonsVisibility(false);
    socketOpened = true;
    connecting = false;
    if (HttpDataManager::shouldPopUpUpdateVersionLayer())
        popUpUpdateToNewVersionNew();
    else if (UserLoginUtils_autoLogin::autoLoginWithSavedAccount())
        login();
    else
        guestLoginButtonClicked();
}

void UserLoginLayer_V2::guestLoginButtonClicked()
{
    HttpDataManager::setCidAndAccount(HttpUserInfo::guest, "EmptyGuest");
    login();
}

void UserLoginLayer_V2::login()
{
    UserLoginUtils_common::login(
        HttpDataManager::getHttpUserInfoModel(), LoginType::login,
        whileAlive(this, [](UserLoginLayer_V2& layer) { layer.enterWelcomeScene(); }),
        whileAlive(this, [](UserLoginLayer_V2& layer, const auto&) { layer.loginFailed(); }));
}

// Without this the screen would have nothing left to tap.
void UserLoginLayer_V2::loginFailed()
{
    socketOpened = false;
    if (const int code = SocketSendMsgUtils_abstract::getCode(); code > 0)
        askAgain(code);
    else
        UserLoginUtils_requestConnect::getInstance().connectionLost();
}

void UserLoginLayer_V2::askAgain(int problem)
{
    setTopButtonsVisibility(true);
    NetExceptionHandler_common::badNetworkConditionAndRetry_onlyForUserLoginRequestConnect(
        problem, "login",
        whileAlive(this, [](UserLoginLayer_V2& layer) { layer.requestConnect(); }), {},
        whileAlive(this, [](UserLoginLayer_V2& layer) { layer.playOffline(); }));
}

void UserLoginLayer_V2::thirdPartyLoginButtonClicked(HttpUserInfo::EN_ACCOUNT_TYPE type)
{
    UserLoginUtils_common::thirdPartyLogin(
        type, LoginType::login,
        whileAlive(this, [](UserLoginLayer_V2& layer) { layer.enterWelcomeScene(); }), nullptr);
}

void UserLoginLayer_V2::enterWelcomeScene()
{
    CustomEvents::get().removeNamed(loginSucceeded);
    if (welcomeEntered)
        return;
    welcomeEntered = true;
    if (ChooseVersionManager::shouldUpdateLocalDatabase()) {
        Director::get().replaceScene(createScene(UpdateLocalDatabaseLayer::create()));
        return;
    }
    files().reset();
    ChooseVersionManager::enterVersionCommon();
}

void UserLoginLayer_V2::popUpUpdateToNewVersionNew()
{
    auto* notice = PopUpLayerNew::create(getStringWithId(641), getStringWithId(642));
    notice->showYesAndNoBtnsWithInfos(getStringWithId(643), EN_POP_UP_BUTTON_STYLE(2),
                                      getStringWithId(306), EN_POP_UP_BUTTON_STYLE(2));
    notice->setButtonClickCallBackFunc([](auto button) {
        if (button == PopUpLayerNew::yes)
            ADSdk::getInstance().goToDownloadNewVersion();
    });
    if (Scene* scene = Director::get().getRunningScene())
        scene->addChild(notice, 999);
}

void UserLoginLayer_V2::popUpWhenLostConnection()
{
    if (!bgBlack || bgBlack->isVisible() || socketOpened ||
        UserLoginUtils_requestConnect::getInstance().isShowingRetryPopUpLayer)
        return;
    requestConnect();
}

void UserLoginLayer_V2::setTopButtonsVisibility(bool visible)
{
    offlineButton->setVisible(visible);
    feedbackButton->setVisible(visible);
}
