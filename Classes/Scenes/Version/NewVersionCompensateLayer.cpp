#include "Classes/Scenes/Version/NewVersionCompensateLayer.h"

#include "Classes/Core/DispatchMessageManager.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/Settings.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "engine/files/Preferences.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {

const char* const noticeFile = "ImportantNotice.csb";
const char* const receivedKey = "hasReceivedBetaVersionCompensation";

int getSize()
{
    // English letters are narrow.
    constexpr int others = 32, sizes[] = {30, 30, 22, 27, 23, 30, 30}; // of languages 1 to 7
    const int language = int(MultiLanguageUtils::getCurrentLanguageType());
    return language >= 1 && language <= int(std::size(sizes)) ? sizes[language - 1] : others;
}

} // namespace

bool NewVersionCompensateLayer::init(bool isSecondEntry)
{
    if (!Layer::init())
        return false;
    initRootNode(noticeFile, true);
    playTimeline(getRootNode(), noticeFile, isSecondEntry ? "onSecondEnter" : "onFirstEnter");
    onTap("PlayButton_onFirstEnter", [this] { playButton_onFirstEnterClicked(); });
    onTap("PlayButton_onSecondEnter", [this] { removeFromParent(); });
    onTap("QuitButton", [this] { quitButtonClicked(); });
    fillTexts();
    return true;
}

void NewVersionCompensateLayer::fillTexts()
{
    const auto line = [](int id) { return "\n    " + getStringWithId(id); };
    const std::string words[] = {getStringWithId(472) + "\n" + line(473) + "\n" + line(474) +
                                     line(475),
                                 "    " + getStringWithId(476), line(477), line(478)};
    Size area{1106, 0};
    for (int i = 0; i < int(std::size(words)); ++i) {
        auto* text = nodeNamed<Text>(getRootNode(), "ContentText0" + std::to_string(i + 1));
        text->setTextArea(area);
        localizeText(text, words[i], getSize());
        area = text->getTextArea();
    }
}

void NewVersionCompensateLayer::playButton_onFirstEnterClicked()
{
    const bool hadOldSave = preferences().getInt("UserDefault_backupVersion") != 0;
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        38, {{52, hadOldSave ? "yes" : "no"}, {49, "yes"}, {50, "no"}}, 0);
    getParent()->addChild(CollectCompensationLayer::create(), getLocalZOrder());
    removeFromParent();
}

void NewVersionCompensateLayer::quitButtonClicked()
{
    if (const std::string page = getSetting("testingPage"); isWebPage(page))
        ADSdk::getInstance().openUrl(page);
    removeFromParent();
}

bool CollectCompensationLayer::init()
{
    if (!Layer::init())
        return false;
    initRootNode("CollectCompensatation.csb", true);
    onTap("CollectButton", [this] { collectButtonClicked(); });
    return true;
}

void CollectCompensationLayer::collectButtonClicked()
{
    nodeNamed<Button>(getRootNode(), "CollectButton")->setEnabled(false);
    if (UserDefaultNetDataCenter::getDataForKey(receivedKey).asBool()) {
        removeFromParent();
        return;
    }
    WWebSocketUtils::sendTogether(
        "compensate",
        [] {
            UserDefaultNetDataCenter::setDataForKey(receivedKey, Value(true), {});
            GameDataBaseManager::getInstance().addDaimond_network(diamonds, "compensate", {});
        },
        keepThenShow(
            this,
            [](bool success) {
                if (success)
                    DispatchMessageManager::dispatchMessage_UserDataChangedCallback();
            },
            [](CollectCompensationLayer& layer, bool) { layer.removeFromParent(); }));
}
