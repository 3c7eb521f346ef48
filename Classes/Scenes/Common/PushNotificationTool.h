#pragma once

namespace engine {
class Node;
}

// Asks the player to allow notifications, which tell him that a chest is ready.
class PushNotificationTool {
public:
    // The game never asks by itself.
    static bool shouldPopOutTipsOfPushNotification() { return false; }
    static void popOutTipsOfPushNotification(engine::Node* parent);
    static bool isNotificationPermitted();
    static void enterIntoSettingNotification();
};
