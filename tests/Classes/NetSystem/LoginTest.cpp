#include "Classes/Core/Settings.h"
#include "Classes/NetSystem/Connection/HttpUtils.h"
#include "Classes/NetSystem/Connection/NetRequestAnim_singleton.h"
#include "Classes/NetSystem/Connection/OnlineParamCenter.h"
#include "Classes/NetSystem/Login/HttpUtils_LoginHelper.h"
#include "Classes/NetSystem/Login/NetDataCenter.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_abstract.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Scenes/HttpFeedBack.h"
#include "Classes/Scenes/Login/NetSystemSceneUtils.h"
#include "Classes/Scenes/Login/PrivacyCheckLayer.h"
#include "Classes/Scenes/Login/WaitingLayer.h"
#include "Classes/Start/HostCallbacks.h"
#include "Classes/Start/ResetDataUtils.h"
#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "engine/ui/Widgets.h"
#include "tests/Classes/Online.h"
#include "tests/server/Player.h"

using namespace engine;

TEST(ServerAddress, OnlyASoundAnswerNamesAServer)
{
    struct {
        const char *name, *body;
        int problem;
    } const answers[] = {
        {"sound", R"({"address":"wss://a.example/x","countryCode":"de","netCodeVersion":101})", 0},
        {"bare host", R"({"address":"10.0.0.1:80","countryCode":"cn","netCodeVersion":102})", 0},
        {"no JSON", "<html>", 1},
        {"a list", "[1]", 3},
        {"no address", R"({"countryCode":"de","netCodeVersion":101})", 2},
        {"no version", R"({"address":"a:1","countryCode":"de"})", 2},
        {"address of a kind nobody connects to",
         R"({"address":"file:///etc/passwd","countryCode":"de","netCodeVersion":101})", 2},
        {"a number for an address", R"({"address":7,"countryCode":"de","netCodeVersion":101})", 2},
    };
    for (const auto& [name, body, problem] : answers) {
        HttpCallbackData data;
        EXPECT_EQ(HttpUtils::readReply(body, data), problem) << name;
        EXPECT_EQ(data.address.empty(), problem != 0) << name;
    }
}

TEST(ServerAddress, ParametersCountEvenWhenTheRestIsRefused)
{
    HttpCallbackData data;
    EXPECT_NE(HttpUtils::readReply(R"({"address":"a:1","countryCode":"de","param":{
        "rateSwitch":5, "InterstitialControl":{"interval":30},
        "VideoControl":{"openChest":3,"shopChest":[1,2]}, "displayNameAndAvatar":"true"}})",
                                   data),
              0);
    const OnlineParam& param = OnlineParamCenter::getInstance().getOnlineParam();
    EXPECT_EQ(param.rateSwitch, "off");
    EXPECT_EQ(param.interval, 30);
    EXPECT_EQ(param.success, 0);
    EXPECT_EQ(param.openChest, 3);
    EXPECT_EQ(param.shopChest, (std::array{1, 2, 30, 120, 240}));
    EXPECT_FALSE(param.displayNameAndAvatar);
}

TEST(ServerAddress, ANewerServerAsksForANewerGame)
{
    HttpDataManager::resetWhenSwitchAccount();
    EXPECT_FALSE(HttpDataManager::shouldPopUpUpdateVersionLayer());
    HttpDataManager::setHttpCallbackData({"a:1", "cn", 101});
    EXPECT_FALSE(HttpDataManager::shouldPopUpUpdateVersionLayer());
    EXPECT_EQ(HttpDataManager::getCidAccordingToCountryCode(), HttpUserInfo::weChat);
    HttpDataManager::setHttpCallbackData({"a:1", "de", 102});
    EXPECT_TRUE(HttpDataManager::shouldPopUpUpdateVersionLayer());
    EXPECT_EQ(HttpDataManager::getCidAccordingToCountryCode(), HttpUserInfo::facebook);
    HttpDataManager::resetWhenSwitchAccount();
}

TEST(PlayerFromTheServer, HasNumbersThatCanBeCountedOn)
{
    NetModelSpace::UserLogin login;
    login.basicUserInfo.CoinsNum = login.basicUserInfo.LevelExp = 2147483647;
    login.basicUserInfo.RanksNum = -5;
    NetDataCenter::setUserLogin(login);
    const UserInfo player = NetDataCenter::getUserInfo();
    EXPECT_GT(2147483647 - player.CoinsNum, 100'000'000);
    EXPECT_GT(2147483647 - player.LevelExp, 100'000'000);
    EXPECT_EQ(player.RanksNum, 0);
    NetDataCenter::resetData();
}

struct Login : Screens {
    static NetRequestAnim_singleton& spinner() { return NetRequestAnim_singleton::getInstance(); }
    void start() { spinner().startRequestAnim(EN_REQUEST_ANIM_TYPE::sendingMessage); }
    void end() { spinner().endRequestAnim(EN_REQUEST_ANIM_TYPE::sendingMessage); }
    void TearDown() override
    {
        NetRequestAnim_singleton::destroyInstance();
        Screens::TearDown();
    }
};

TEST_F(Login, OneSpinnerStandsForAllRequestsOfAScreen)
{
    end();
    EXPECT_EQ(spinner().getCountOfRequest(), 0);
    start();
    start();
    EXPECT_EQ(scene->getChildren().size(), 1u);
    end();
    EXPECT_EQ(scene->getChildren().size(), 1u);
    end();
    EXPECT_TRUE(scene->getChildren().empty());

    start();
    newScene();
    start();
    EXPECT_EQ(scene->getChildren().size(), 1u);
    end();
    EXPECT_TRUE(scene->getChildren().empty());
}

TEST_F(Login, NobodyLeavesTheGameWhileItAsksTheServer)
{
    Global::In().m_keyBackControl = std::make_unique<KeyBackControl>();
    int left = 0;
    Global::In().m_keyBackControl->pushKeyBackCallFunc("exitGame", [&] { ++left; });
    start();
    Global::In().m_keyBackControl->keyBackCalled();
    EXPECT_EQ(left, 0);
    end();
    pass(0);
    Global::In().m_keyBackControl->keyBackCalled();
    EXPECT_EQ(left, 1);
}

TEST_F(Login, ALateReplyEndsNoOtherRequestsSpinner)
{
    const auto end = spinner().startRequestAnim(EN_REQUEST_ANIM_TYPE::sendingMessage);
    newScene();
    start();
    end();
    EXPECT_EQ(scene->getChildren().size(), 1u);
}

TEST_F(Login, AReplyToTheLastScreenCoversNotTheNext)
{
    start();
    start();
    newScene();
    end();
    EXPECT_TRUE(scene->getChildren().empty());
}

TEST_F(Login, APlayerWhoWaitsTooLongMayGoBack)
{
    start();
    pass(19);
    const auto buttons = [&] {
        int count = 0;
        for (Node* child : scene->getChildren()[0]->getChildren())
            count += dynamic_cast<Button*>(child) != nullptr;
        return count;
    };
    EXPECT_EQ(buttons(), 0);
    pass(1);
    EXPECT_EQ(buttons(), 1);
}

TEST_F(Login, ConsentIsAskedUntilItIsGiven)
{
    bool agreed = false;
    int matches = 0;
    phone->answer("isAgreePrivacyPolicy", [&](const HostArguments&) { return HostValue(agreed); });
    phone->answer("setAgreePrivacyPolicy", [&](const HostArguments&) {
        agreed = true;
        return HostValue();
    });
    EXPECT_FALSE(PrivacyCheckLayer::checkPrivacyState([&] { ++matches; }));
    pass(0.5f);
    tap("tickBtn");
    tap("buttonGreen"); // its grey twin is there instead
    EXPECT_FALSE(agreed);
    tap("tickBtn");
    tap("privacyBtn1");
    EXPECT_EQ(phone->calls("showUserProtocolDetail").size(), 1u);
    tap("buttonGreen");
    EXPECT_TRUE(agreed);
    EXPECT_EQ(matches, 1);
    EXPECT_TRUE(scene->getChildren().empty());
    EXPECT_TRUE(PrivacyCheckLayer::checkPrivacyState([&] { ++matches; }));
    EXPECT_EQ(matches, 1);
}

TEST_F(Login, TheNextAccountFindsNothingOfTheLast)
{
    HttpDataManager::setUniqueUserId(7);
    Global::In().setOffLineMode(true);
    ResetDataUtils::resetAllData();
    ResetDataUtils::resetAllData();
    EXPECT_EQ(HttpDataManager::getUniqueUserId(), -5566);
    EXPECT_FALSE(Global::In().isOffLineMode());
    EXPECT_TRUE(GameDataBaseManager::getInstance().getUserInfo().Name.empty());
}

TEST_F(Login, FeedbackTellsWhatWasTicked)
{
    scene->addChild(HttpFeedBack::create());
    pass(0.5f);
    tap("CheckBox_2");
    tap("sendBtn");
    const auto sent = phone->calls("sendEventMap");
    ASSERT_FALSE(sent.empty());
    EXPECT_FALSE(find("sendBtn"));

    phone->forgetCalls();
    scene->addChild(HttpFeedBack::create());
    pass(0.5f);
    tap("sendBtn"); // nothing to tell
    EXPECT_TRUE(phone->calls("sendEventMap").empty());
}

TEST_F(Login, WordsOfFeedbackStayUntilTheyHaveArrived)
{
    const std::string server = getSetting("serverHost");
    setSetting("serverHost", "game.example");
    HttpAnswer reply;
    setHttpStandIn([&](const HttpRequest&, HttpAnswer given) { reply = std::move(given); });
    scene->addChild(HttpFeedBack::create());
    pass(0.5f);
    tap("CheckBox_2");
    tap("sendBtn");
    const auto back = [] {
        Director::get().input().key(Key::back, true);
        Director::get().input().key(Key::back, false);
        pass(0.1f);
    };
    ASSERT_TRUE(reply);
    back();
    EXPECT_TRUE(find("sendBtn"));
    reply({});
    pass(0.1f);
    EXPECT_TRUE(find("sendBtn")) << "for another try";
    back();
    EXPECT_FALSE(find("sendBtn"));
    setHttpStandIn({});
    setSetting("serverHost", server);
}

TEST_F(Login, AnAuthorizationCodeBecomesAnAccountOrFailsOnce)
{
    std::vector<HttpReply> replies;
    std::vector<std::string> asked;
    std::string logged;
    setLogSink([&](const std::string& line) { logged += line; });
    setHttpStandIn([&](const HttpRequest& request, HttpAnswer give) {
        EXPECT_EQ(spinner().getCountOfRequest(), 1);
        asked.push_back(request.url);
        give(replies.at(asked.size() - 1));
    });
    const auto authorize = [&](bool authorized, std::vector<HttpReply> given) {
        replies = std::move(given);
        asked.clear();
        std::string told;
        HttpUtils_LoginHelper::getDataFromNetwork_ForSocialAccountUserInfo(
            authorized, "c&d=e", [&](bool success, const SocialAccountUserInfo& account) {
                told +=
                    (success ? "in " : "out ") + account.openId + account.name + account.picture;
            });
        pass(0.1f);
        EXPECT_EQ(asked.size(), replies.size());
        EXPECT_EQ(spinner().getCountOfRequest(), 0);
        return told;
    };
    const auto ok = [](const char* body) { return HttpReply{true, 200, body, ""}; };
    const HttpReply token = ok(R"({"openid":"7#","access_token":"TOKEN+"})");

    EXPECT_EQ(authorize(true, {}), "out ") << "as shipped";
    setSetting("socialApiHost", "social.example");
    setSetting("socialAppId", "id");
    setSetting("socialAppSecret", "SECRET/");
    EXPECT_EQ(authorize(false, {}), "out ");
    EXPECT_EQ(authorize(true, {token, ok(R"({"nickname":"Lin","headimgurl":"/p"})")}),
              "in 7#Lin/p");
    EXPECT_EQ(asked, (std::vector<std::string>{
                         "https://social.example/sns/oauth2/access_token?appid=id&secret=SECRET%2F"
                         "&code=c%26d%3De&grant_type=authorization_code",
                         "https://social.example/sns/userinfo?access_token=TOKEN%2B&openid=7%23"}));
    EXPECT_EQ(authorize(true, {token, ok(R"({"nickname":"Lin","headimgurl":null})")}), "out 7#Lin");
    EXPECT_EQ(authorize(true, {ok(R"({"openid":7,"access_token":"TOKEN"})")}), "out ");
    for (const HttpReply& bad :
         {HttpReply(), HttpReply{true, 201, token.body, ""}, ok("TOKEN"), ok("[]")}) {
        EXPECT_EQ(authorize(true, {bad}), "out ") << bad.body;
        EXPECT_EQ(authorize(true, {token, bad}), "out ") << bad.body;
    }
    for (const char* hidden : {"SECRET", "TOKEN"})
        EXPECT_EQ(logged.find(hidden), std::string::npos) << logged;

    for (const char* setting : {"socialApiHost", "socialAppId", "socialAppSecret"})
        setSetting(setting, "");
    setHttpStandIn({});
    setLogSink({});
}

TEST(Feedback, StampsAreShort)
{
    std::tm morning{};
    morning.tm_year = 120;
    morning.tm_mon = 2;
    morning.tm_mday = 7;
    morning.tm_hour = 9;
    morning.tm_min = 5;
    morning.tm_isdst = -1;
    EXPECT_EQ(DatetimeToString(std::mktime(&morning)), "3-7 9:05");
}

struct Account : Online {
    static constexpr const char* social =
        R"({"name":"Ann","picture":"","openId":"secret","more":1})";

    void SetUp() override
    {
        Online::SetUp();
        for (const char* login : {"loginWithFacebook", "loginWithWeiXin"})
            phone->answer(login, [](const HostArguments&) {
                StandInHost::fire([] { hostCallbacks::getLoginResult(social); });
                return HostValue();
            });
    }
    // A login of its own, from nothing but what is stored on the phone
    void startAgain(const std::string& country = "cn")
    {
        ResetDataUtils::resetAllData();
        HttpDataManager::setHttpCallbackData({server->address(), country, 101});
        UserLoginUtils_autoLogin::autoLoginWithSavedAccount();
        ASSERT_TRUE(logIn());
    }
    std::string bind()
    {
        std::string result;
        UserLoginUtils_common::thirdPartyLogin(
            HttpUserInfo::weChat, LoginType::binding, [&] { result = "bound"; },
            [&](const std::string& problem) { result = problem; });
        pass(0.2f);
        return result;
    }
};

TEST_F(Account, AGuestKeepsHisProgressWhenHeBindsIt)
{
    onServer("206", R"({"CoinsNum":77})");
    const int coinsBefore = coins();
    EXPECT_EQ(bind(), "bound");
    EXPECT_EQ(HttpDataManager::getUniqueUserId(), player);
    EXPECT_EQ(preferences().getString("social_user_info").find("secret"), std::string::npos);

    startAgain();
    EXPECT_EQ(HttpDataManager::getUniqueUserId(), player);
    EXPECT_EQ(NetDataCenter::getUserInfo().CoinsNum, coinsBefore);
    EXPECT_EQ(HttpDataManager::getHttpUserInfoModel().name, "Ann");
    // Its network isn't there for players of other countries.
    startAgain("de");
    EXPECT_NE(HttpDataManager::getUniqueUserId(), player);
    EXPECT_EQ(bind(), "error ==> guestLoginFailed!") << "that account has a player";
}

TEST_F(Account, ABoundGuestIsPaidOnce)
{
    UserDefaultNetDataCenter::preGetAllNetUserDefault({});
    Node* widget = loadScene("Zuzezorad5Node/GuestBindNode.csb");
    widget->setPosition(300, 300);
    scene->addChild(widget);
    pass(0.1f);
    EXPECT_FALSE(widget->isShown());
    widget->setVisible(true);
    const int before = onServer("204")["DiamondsNum"].asInt();
    tap("bindBtn");
    pass(0.5f);
    EXPECT_FALSE(find("FbBtn")->isShown()) << "in China";
    tap("WxBtn");
    pass(0.5f);
    EXPECT_FALSE(find("WxBtn"));
    EXPECT_EQ(HttpDataManager::getCid(), HttpUserInfo::weChat);
    EXPECT_EQ(onServer("204")["DiamondsNum"].asInt(), before);

    tap("rewardBtn");
    pass(0.5f);
    tap("WxBtn");
    pass(0.5f);
    EXPECT_FALSE(find("WxBtn") || find("rewardBtn")->isShown());
    EXPECT_EQ(onServer("204")["DiamondsNum"].asInt(), before + 100);
}

TEST_F(Account, ALoginOnAnotherPhoneEndsThisOne)
{
    ASSERT_EQ(bind(), "bound");
    Player other(server->port());
    const std::string digest = HttpDataManager::getPlatformAccountString();
    EXPECT_EQ(other.logIn("other phone", 0, HttpUserInfo::weChat, digest)["code"], Json(0));
    EXPECT_EQ(other.account, player);
    pass(0.5f);
    EXPECT_EQ(preferences().getInt("thirdPartyType"), HttpUserInfo::guest);
    EXPECT_EQ(preferences().getString("social_user_info"), "");
    // Whatever the game still asks for, it stays out.
    bool success = true;
    SocketSendMsgUtils_abstract::tell("206", "coins", Json::object().append("CoinsNum", 1),
                                      [&](bool done) { success = done; });
    pass(20);
    EXPECT_FALSE(success);
    tap("YES");
    pass(0.5f);
    EXPECT_NE(Director::get().getRunningScene(), scene);
}

TEST_F(Account, ARefusedSocialLoginTellsItsCaller)
{
    phone->answer("loginWithWeiXin", [](const HostArguments&) {
        StandInHost::fire([] { hostCallbacks::getLoginResult(R"({"name":"Ann","openId":7})"); });
        return HostValue();
    });
    EXPECT_EQ(bind(), "no social account");
}

TEST_F(Account, TheLoginScreenFindsItsWayInAlsoAfterAFailure)
{
    setSetting("serverHost", server->address());
    server->addFault("201:1 set code 402");
    show(NetSystemSceneUtils::getUserLoginScene(false));
    pass(1);
    EXPECT_EQ(Director::get().getRunningScene(), scene);
    ASSERT_TRUE(find("OfflineBtn"));
    EXPECT_TRUE(find("OfflineBtn")->isVisible());
    const std::string notice = dynamic_cast<Text*>(find("popupText"))->getString();
    EXPECT_NE(notice.find("402"), std::string::npos) << notice; // what the server said
    tap("YES");                                                 // try again
    // The tables are read on a thread.
    for (int i = 0; i < 1000 && Director::get().getRunningScene() == scene; ++i) {
        pass(0);
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    setSetting("serverHost", "");
    EXPECT_NE(Director::get().getRunningScene(), scene);
    EXPECT_EQ(HttpDataManager::getUniqueUserId(), player);
}
