#include "Classes/Scenes/SettingLayer.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/Settings.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Economy/IAPUtils.h"
#include "Classes/Economy/InterstitialAdsManager.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/Common/ModalLayer.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "Classes/Scenes/HttpFeedBack.h"
#include "Classes/Scenes/Loading.h"
#include "Classes/Scenes/MainMenu/SetCharacter.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace engine;

namespace {

const char* const sceneFile = "ResourcesV300/SettingLayer.csb";
constexpr int abovePanels = 99;
constexpr EAnalyticsEventId followed = 11;

// Types of notices
enum { resetQuestion = 5, restoring = 14, codeRefused = 25, codeAccepted = 26 };
constexpr int codeWaits = 3492;

enum class Follow { nothing, openPage, weChatAccount, shareToFriend, shareToMoments };

// What a community's button does. A task of -1 is none; names are those of the settings.
struct Community {
    const char* channel;
    Follow action;
    const char *page, *token;
    int onceTask;
};
const Community chinese[] = {
    {"", Follow::weChatAccount, "", "", -1},
    {"wechat", Follow::shareToFriend, "", "", -1},
    {"weCircle", Follow::shareToMoments, "", "", -1},
    {"sina", Follow::openPage, "weiboPage", "", 5},
};
const Community others[] = {
    {"", Follow::nothing, "", "", 0},
    {"facebook", Follow::openPage, "facebookPage", "facebookToken", 0},
    {"youtube", Follow::openPage, "youtubePage", "youtubeToken", 2},
    {"twitter", Follow::openPage, "twitterPage", "twitterToken", 1},
};

const Community (&communities())[4]
{
    return HttpDataManager::isCountryCodeChina() ? chinese : others;
}

// A page that nobody has set up opens nothing.
bool leadsSomewhere(const Community& community)
{
    return community.action == Follow::openPage ? isWebPage(getSetting(community.page))
                                                : community.action != Follow::nothing;
}

void sendToken(const std::string& setting)
{
    ADSdk::getInstance().sendAdjustEvent(getSetting(setting));
}

void play(const Community& community)
{
    ADSdk& host = ADSdk::getInstance();
    constexpr int normalShare = 5;
    switch (community.action) {
    case Follow::openPage:
        sendToken(community.token);
        host.openUrl(getSetting(community.page));
        break;
    case Follow::weChatAccount:
        host.followWeChat();
        break;
    case Follow::shareToFriend:
    case Follow::shareToMoments:
        host.shareToPlatform(community.action == Follow::shareToFriend ? 1 : 2,
                             getShareUrl(normalShare, 0), [](bool) {});
        break;
    case Follow::nothing:
        break;
    }
}

} // namespace

bool SettingLayer::init()
{
    if (!Layer::init())
        return false;
    languageBefore = MultiLanguageUtils::getCurrentLanguageType();
    backKey.push(Global::In().m_keyBackControl.get(), "closeSettingLayer",
                 [this] { keyBackCallBack(); });
    initRootNode(sceneFile, true);
    timeline = playTimeline(getRootNode(), sceneFile, "setting");
    nodeNamed<Text>(getRootNode(), "Version")->setString(CommonUtils::getVersionStringForShowing());
    nodeNamed(getRootNode(), "Version")->setVisible(false);

    bindClicks();
    bindSwitches();
    bindSliders();
    bindCommunities();
    initRedemptionCodeLayer();
    showLanguageName();
    settingTab->setEnabled(false);
    if (Global::In().isOffLineMode()) {
        nodeNamed(getRootNode(), "Reset")->setVisible(false);
        nodeNamed(getRootNode(), "restaure")->setVisible(false);
    }
    if (!nodeNamed(getRootNode(), "Reset")->isVisible() &&
        !nodeNamed(getRootNode(), "RateusBtn")->isVisible())
        nodeNamed(getRootNode(), "rows")->setPositionY(-54);

    Node* window = nodeNamed(getRootNode(), "window");
    window->setScale(0.8f);
    window->runAction(easeBackOut(scaleTo(0.25f, 1)));
    return true;
}

SettingLayer::~SettingLayer()
{
    constexpr int settingsPanel = 2;
    InterstitialAdsManager::checkAndShowInterstitial_fromCurrentShowingSceneToMainScene(
        settingsPanel);
}

void SettingLayer::bindClicks()
{
    struct {
        const char *node, *click;
        bool zooms;
    } const clicks[] = {
        {"SetCloseBtn", "close", true},
        {"restaure", "purchase", true},
        {"language_plusBtn_R", "right", false},
        {"language_plusBtn_L", "left", false},
        {"musicPlusBtnR", "musicR", false},
        {"musicPlusBtnL", "musicL", false},
        {"RateusBtn", "rate", true},
        {"Reset", "reset", true},
        {"SettingBtn", "setting", false},
        {"CommunitesBtn", "communites", false},
        {"RedemptionCodeBtn", "RedemptionCode", false},
        {"AboutUSBtn", "AboutUS", false},
    };
    for (const auto& [node, click, zooms] : clicks) {
        auto* button = nodeNamed<Button>(getRootNode(), node);
        button->addClickListener([this, click](Ref* sender) {
            const Ptr<SettingLayer> alive(this);
            onClick(sender, click);
        });
        if (zooms)
            enableButtonScaleAct(button, 0.1f);
    }
    settingTab = nodeNamed<Button>(getRootNode(), "SettingBtn");
    communityTab = nodeNamed<Button>(getRootNode(), "CommunitesBtn");
    codeTab = nodeNamed<Button>(getRootNode(), "RedemptionCodeBtn");
    aboutTab = nodeNamed<Button>(getRootNode(), "AboutUSBtn");
    // Shown, but the game speaks one language: Global::getDefaultLanguageType().
    nodeNamed<Button>(getRootNode(), "language_plusBtn_R")->setEnabled(false);
    nodeNamed<Button>(getRootNode(), "language_plusBtn_L")->setEnabled(false);
    nodeNamed(getRootNode(), "restaure")->setVisible(false);
}

void SettingLayer::bindSwitches()
{
    ADSdk& host = ADSdk::getInstance();
    if (!host.getSwitchCn("community") || std::ranges::none_of(communities(), leadsSomewhere)) {
        // The tabs behind it move up.
        const float second = communityTab->getPositionX(), third = codeTab->getPositionX();
        communityTab->setVisible(false);
        codeTab->setPositionX(second);
        aboutTab->setPositionX(third);
    }
    aboutTab->setVisible(host.getSwitchCn("kefu"));
    Node* about = nodeNamed(getRootNode(), "aboutUs");
    for (int i = 1; i <= 7; ++i) {
        nodeNamed<Widget>(about, "clickArea" + std::to_string(i))->addClickListener([i](Ref*) {
            if (i == 6)
                ADSdk::getInstance().showPrivacyPolicyDetail();
            else if (i == 7)
                ADSdk::getInstance().showUserProtocolDetail();
            else
                ADSdk::getInstance().callUpDialog(i);
        });
    }
    nodeNamed(getRootNode(), "RateusBtn")->setVisible(host.getSwitchCn("showMarket"));
}

void SettingLayer::bindSliders()
{
    trackId = SoundControl::getTrack();
    nodeNamed<Text>(getRootNode(), "soundIdTxt")->setString(getNumString(trackId));

    const auto bind = [this](const char* node, float volume, void (SoundControl::*changed)(float)) {
        auto* slider = nodeNamed<Slider>(getRootNode(), node);
        slider->setPercent(float(int(volume * 100)));
        slider->addEventListener([slider, changed](Ref*, int) {
            (SoundControl::sharedCenter().*changed)(slider->getPercent() * 0.01f);
        });
    };
    bind("BgSoundSlider", preferences().getFloat("musicVolumn", 0.35f),
         &SoundControl::setMusicVolumn);
    bind("EffectSoundSlider", preferences().getFloat("sfxVolumn", 0.75f),
         &SoundControl::setSFXVolumn);
}

void SettingLayer::bindCommunities()
{
    Node* shown =
        nodeNamed(getRootNode(), HttpDataManager::isCountryCodeChina() ? "share_cn" : "share");
    constexpr float apart = 204;
    const auto count = std::ranges::count_if(communities(), leadsSomewhere);
    float place = shown->getContentSize().width / 2 - apart * float(count - 1) / 2;
    for (int i = 0; i < 4; ++i) {
        auto* name = nodeNamed<Text>(shown, "TxtCN" + std::to_string(i));
        auto* button = nodeNamed<Button>(shown, "followBtn" + std::to_string(i));
        name->setFontName(getFont());
        button->addClickListener([this, i](Ref*) { followCallBack(i); });
        enableButtonScaleAct(button, 0.1f);
        const bool isShown = leadsSomewhere(communities()[i]);
        for (Node* node : {static_cast<Node*>(name), static_cast<Node*>(button)}) {
            node->setVisible(isShown);
            node->setPositionX(place);
        }
        place += isShown ? apart : 0;
    }
}

bool SettingLayer::canFollow(int onceTask)
{
    return std::ranges::any_of(communities(), [onceTask](const Community& community) {
        return community.onceTask == onceTask && leadsSomewhere(community);
    });
}

void SettingLayer::communityBtnClicked()
{
    onClick(communityTab, "communites");
}

void SettingLayer::selectTab(Button* tab, const char* animation)
{
    for (Button* each : {settingTab, communityTab, codeTab, aboutTab})
        each->setEnabled(each != tab);
    timeline->play(animation, false);
}

void SettingLayer::onClick(Ref*, const std::string& name)
{
    SoundUtils::playSfx_commonButtonClicked();
    if (name == "close") {
        keyBackCallBack();
    } else if (name == "reset") {
        PopUpLayer* question = PopUpLayer::create(resetQuestion);
        question->buttonCallBack =
            whileAlive(this, [](SettingLayer& layer, auto choice) { layer.resetCallBack(choice); });
        addChild(question);
    } else if (name == "setting") {
        selectTab(settingTab, "setting");
    } else if (name == "communites") {
        selectTab(communityTab, HttpDataManager::isCountryCodeChina() ? "followCN" : "follow");
        sendToken("communityToken");
        resetOnceTask();
    } else if (name == "RedemptionCode") {
        selectTab(codeTab, "redemptionCode");
    } else if (name == "AboutUS") {
        selectTab(aboutTab, "aboutUs");
    } else if (name == "purchase") {
        ADSdk::getInstance().restore();
        addChild(SmallPopUp::create(restoring));
    } else if (name == "rate") {
        addChild(HttpFeedBack::create());
    } else if (name == "left") {
        changeLanguage(-1);
    } else if (name == "right") {
        changeLanguage(1);
    } else if (name == "musicR") {
        changeMusic(1);
    } else if (name == "musicL") {
        changeMusic(-1);
    }
}

void SettingLayer::changeLanguage(int step)
{
    const int now = static_cast<int>(MultiLanguageUtils::getCurrentLanguageType());
    MultiLanguageUtils::setCurrentLanguageType(
        MyLanguageType((now + step + languageCount) % languageCount));
    setLanguage();
}

void SettingLayer::showLanguageName()
{
    const bool traditional = MultiLanguageUtils::getCurrentLanguageType() == MyLanguageType::hk;
    setTextWithLanguage(nodeNamed<Text>(getRootNode(), "LanguageTxt"), traditional ? 141 : 25, 35);
}

void SettingLayer::setLanguage()
{
    showLanguageName();
    struct {
        const char* node;
        int text, size;
    } const labels[] = {
        {"rateusTxt", 24, 30}, {"confirmTxt", 168, 25}, {"restaureTxt", 137, 24},
        {"soundTxt", 29, 35},  {"musicTxt", 28, 26},
    };
    for (const auto& [node, text, size] : labels)
        setTextWithLanguage(nodeNamed<Text>(getRootNode(), node), text, size);
}

// The tasks of one language's players differ from those of all others.
void SettingLayer::resetOnceTask()
{
    const bool was = languageBefore == MyLanguageType::cn;
    const bool is = MultiLanguageUtils::getCurrentLanguageType() == MyLanguageType::cn;
    if (was != is)
        TaskCommonUtils::resetOnceTask();
}

void SettingLayer::changeMusic(int step)
{
    constexpr int tracks = SoundControl::tracks;
    trackId = (trackId - 1 + step + tracks) % tracks + 1;
    preferences().setInt("trackID", trackId);
    nodeNamed<Text>(getRootNode(), "soundIdTxt")->setString(getNumString(trackId));
    musicTrack = "MainMusic" + getNumString(trackId);
    SoundControl::sharedCenter().myStopBackMusic();
    SoundControl::sharedCenter().myPlayBackgroundMusic(musicTrack, true);
}

void SettingLayer::resetCallBack(EN_POP_UP_LAYER_BUTTON_TAG choice)
{
    if (choice == PopUpLayer::yes)
        addChild(SetCharacter::create(), abovePanels);
}

void SettingLayer::followCallBack(int index)
{
    SoundUtils::playSfx_commonButtonClicked();
    const Community& community = communities()[index];
    play(community);
    if (community.onceTask >= 0) {
        TaskCommonUtils::completeOnceDailyTask(community.onceTask);
        TaskCommonUtils::updateNormalDailyTaskProgress_shareCompleted();
    }
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        followed, aboutPlayer({{17, community.channel}, {18, "click"}}), 0);
}

void SettingLayer::initRedemptionCodeLayer()
{
    Node* panel = nodeNamed(getRootNode(), "redmptionCode");
    codeField = nodeNamed<TextField>(panel, "inputText");
    nodeNamed<Button>(panel, "YES")->addClickListener([this](Ref*) { sendCode(); });
    nodeNamed<Widget>(panel, "clickPanel")->addClickListener([this](Ref*) {
        codeField->openKeyboard();
    });
}

void SettingLayer::sendCode()
{
    SoundUtils::playSfx_commonButtonClicked();
    const std::string code = codeField->getString();
    if (code.empty()) {
        addChild(SmallPopUp::create(codeRefused), abovePanels);
        return;
    }
    // The spinner keeps a second code from leaving before the answer.
    Waiting* spinner = Waiting::create(true);
    addChild(spinner, abovePanels);
    waiting = spinner;
    const auto show =
        whileAlive(this, [](SettingLayer& layer, bool accepted) { layer.codeAnswered(accepted); });
    const auto useCode = [code, show] {
        ADSdk::getInstance().useRedemptionCodeWithCallBack(code, [show](bool accepted) {
            // The notice says what is pending.
            show(accepted);
            const std::string sku = std::exchange(ADSdk::getInstance().m_pendingSku, "");
            if (accepted)
                IAPUtils::getInstance().distributeForCode(
                    sku, [](bool) { CommonUtils::notifyMenuLayerChangedCoreData(); });
        });
    };
    const auto tellToWait = whileAlive(this, [](SettingLayer& layer) { layer.tellToWait(); });
    // The store can't tell a code's product from one that was paid and waits: that one comes first.
    IAPUtils::getInstance().deliverWhatWaits(
        [useCode, tellToWait](bool delivered) { delivered ? useCode() : tellToWait(); });
}

void SettingLayer::tellToWait()
{
    if (Waiting* spinner = waiting.get())
        spinner->deleteSelf();
    addChild(SmallPopUp::create(codeWaits, -1, 3), abovePanels);
}

void SettingLayer::codeAnswered(bool accepted)
{
    if (Waiting* spinner = waiting.get())
        spinner->deleteSelf();
    addChild(SmallPopUp::create(accepted ? codeAccepted : codeRefused), abovePanels);
}

void SettingLayer::keyBackCallBack()
{
    backKey.remove();
    const MyLanguageType language = MultiLanguageUtils::getCurrentLanguageType();
    if (language != languageBefore) {
        // The menu below has to be built anew in the new language.
        const bool offline = Global::In().isOffLineMode();
        Loading::fadeTo(offline ? Layers::offlineMenu : Layers::mainMenu);
        if (!offline)
            resetOnceTask();
        preferences().setInt("language", static_cast<int>(language));
    }
    removeFromParent();
}
