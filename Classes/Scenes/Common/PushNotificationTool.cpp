#include "Classes/Scenes/Common/PushNotificationTool.h"

#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "engine/files/Preferences.h"

namespace {
constexpr int questionText = 428, yesText = 305, noText = 306;
constexpr int aboveAll = 999;
const char* const askedKey = "CountOfPopOutPush";
} // namespace

void PushNotificationTool::popOutTipsOfPushNotification(engine::Node* parent)
{
    PopUpLayer* popUp = PopUpLayer::create(questionText, -1, yesText, noText);
    popUp->buttonCallBack = [](PopUpLayer::Tag tag) {
        if (tag == PopUpLayer::yes)
            enterIntoSettingNotification();
    };
    parent->addChild(popUp, aboveAll);
    engine::Preferences& preferences = engine::preferences();
    preferences.setInt(askedKey, preferences.getInt(askedKey) + 1);
    preferences.flush();
}

bool PushNotificationTool::isNotificationPermitted()
{
    return ADSdk::getInstance().isPushOpen();
}

void PushNotificationTool::enterIntoSettingNotification()
{
    ADSdk::getInstance().openPush();
}
