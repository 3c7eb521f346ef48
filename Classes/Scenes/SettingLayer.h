#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/PopUpDealloc.h"
#include "Classes/Scenes/Common/BaseLayer.h"

class Waiting;

namespace engine {
class Button;
class TextField;
} // namespace engine

// The settings over a main menu, in four tabs: sound and account, the communities, redemption
// codes, and who made the game. The host decides from afar which of them show.
class SettingLayer : public BaseLayer {
public:
    static SettingLayer* create() { return engine::make<SettingLayer>(); }
    bool init() override;
    ~SettingLayer() override;

    // Whether there is a page to follow for this task.
    static bool canFollow(int onceTask);
    // Opens the communities' tab.
    void communityBtnClicked();
    void keyBackCallBack() override;
    void onClick(engine::Ref* sender, const std::string& name) override;

private:
    void bindClicks();
    void bindSwitches();
    void bindSliders();
    void bindCommunities();
    void initRedemptionCodeLayer();
    void selectTab(engine::Button* tab, const char* animation);

    void changeLanguage(int step);
    void showLanguageName();
    void setLanguage();
    void resetOnceTask();
    void changeMusic(int step);
    void resetCallBack(EN_POP_UP_LAYER_BUTTON_TAG choice);
    void followCallBack(int index);
    void sendCode();
    void codeAnswered(bool accepted);
    void tellToWait();

    // What the main menu below was built in.
    MyLanguageType languageBefore = MyLanguageType::cn;
    int trackId = 1;
    engine::Ptr<engine::Timeline> timeline;
    engine::Button *settingTab = nullptr, *communityTab = nullptr, *codeTab = nullptr,
                   *aboutTab = nullptr;
    engine::TextField* codeField = nullptr;
    engine::Weak<Waiting> waiting;
    BackKeyEntry backKey;
};
