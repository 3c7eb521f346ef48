#pragma once

#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "Classes/Scenes/Common/BaseLayer.h"

// The login. It ends the account that played before, finds the server and logs in without a tap.
// Only when that fails it offers to play without a server.
class UserLoginLayer_V2 : public BaseLayer {
public:
    static UserLoginLayer_V2* create(bool flag) { return engine::make<UserLoginLayer_V2>(flag); }
    virtual bool init(bool flag);
    // Asks before it logs in, and says why.
    void askFirst(int problem) { firstProblem = problem; }
    void onEnterTransitionDidFinish() override;
    void onExitTransitionDidStart() override;
    ~UserLoginLayer_V2() override;

    virtual void guestLoginButtonClicked();
    virtual void thirdPartyLoginButtonClicked(HttpUserInfo::EN_ACCOUNT_TYPE type);

private:
    using Layer::init;
    void myInitStep00();
    void myInitStep01();
    void requestConnect_delayed();
    void requestConnect();
    void playOffline();
    void socketSucceeded();
    void login();
    void loginFailed();
    void askAgain(int problem);
    void enterWelcomeScene();
    void popUpUpdateToNewVersionNew();
    void popUpWhenLostConnection();
    void setTopButtonsVisibility(bool visible);

    engine::Node *bgBlack = nullptr, *offlineButton = nullptr, *feedbackButton = nullptr;
    bool connecting = false, socketOpened = false, welcomeEntered = false;
    int firstProblem = 0;
};
