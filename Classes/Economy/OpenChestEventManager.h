#pragma once

// The phone tells the player when his chest is ready.
class OpenChestEventManager {
public:
    static void addLocalNotification(int seconds);
    static void removeLocalNotification();
};
