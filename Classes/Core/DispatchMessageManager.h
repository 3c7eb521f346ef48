#pragma once

#include <functional>

namespace engine {
class Owner;
}

// Tells the main menu and its widgets what changed. A message arrives within the call; a listener's
// registration ends with its node, or earlier by removeAllMessageListenersForTarget.
class DispatchMessageManager {
public:
    // What the menu is told: to show the player's numbers anew, or to open a panel.
    enum MainLayerMessage {
        refresh = 0,
        openDailyTask = 4,
        openShop = 5,
        openGameLobby = 6,
        openCommunity = 7,
        refreshDailyTaskIcon = 8,
        openEquip = 11
    };
    static void dispatchMessage_UserDataChangedCallback() { dispatchMessage_MainLayer(refresh); }
    static void dispatchMessage_MainLayer(int message);
    static void registListenerForMessage_MainLayer(engine::Owner* listener,
                                                   std::function<void(int message)> heard);

    static void dispatchMessage_UserNameChanged();
    static void registListenerForMessage_UserNameChanged(engine::Owner* listener,
                                                         std::function<void()> heard);

    static void dispatchMessage_RefreshPlayerDress();
    static void registListenerForMessage_RefreshPlayerDress(engine::Owner* listener,
                                                            std::function<void()> heard);

    static void removeAllMessageListenersForTarget(engine::Owner* listener);
};
