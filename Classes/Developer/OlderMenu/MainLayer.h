#pragma once

#include "Classes/Economy/OpenChestTimer.h"
#include "Classes/Scenes/MainMenu/MainLayer5.h"

#include <vector>

class ChestHolderSlot5;
class MenuShare;
class PlayGroundNode;

// The older main menu: four shortcuts above, the game modes behind the match button, and the way to
// the chests. Each of its panels has one tab or two.
class MainLayer : public PanelMenu, public Protocol_UserTreasureUI, public OpenChestTimerProtocol {
public:
    enum MenuLayerType {
        talents = 0,
        equipment = 1,
        shop = 2,
        profile = 3,
        chests = 4,
        gameModes = 5,
        dailyTasks = 6,
        mainView = 8,
        news
    };

    // In a scene of its own.
    static void open(MenuLayerType panel = mainView);
    static MainLayer* create(MenuLayerType panel) { return engine::make<MainLayer>(panel); }
    bool init(MenuLayerType panel);
    ~MainLayer() override;
    void onEnter() override;
    void onEnterTransitionDidFinish() override;

    // What waits for who comes in.
    void checkDisplaySurface();
    void showMenu(MenuLayerType type, bool animated = true);
    void showShop(MenuShop::EN_SCROLL_POSITION_WHEN_ENTER_SHOP position);
    void moveToMainMenu() override;
    // The modes, or the tournament that runs.
    void startGame();

    // The player's figure is glad about something, which is said above it.
    void characterPlayCelebrateAnimationWithFloatingUpText(const std::string& words);

    void refreshWithTimerString(const std::string& timeLeft) override;
    void unlockChestWithTimerFinished() override { refreshChestUI(); }
    // All of them have their place here.
    void ProtocolUserTreasureUI_showNode(EN_SHOW_USER_TREASURE_NODE_TYPE) override {}

private:
    // A page of a panel, and its name.
    struct Tab {
        int text;
        std::function<engine::Node*()> make;
    };

    void initLayer();
    void bindShortcuts();
    void bindNews(const char* event, const char* button);
    void customEventOccurred(int message) override;
    std::vector<Tab> getTabs(MenuLayerType type);
    void showCurrent();
    void refreshChestUI();
    void refreshAnniversaryIcon();
    void showNotice();
    void feedbackCallBack();

    MenuLayerType first = mainView, current = mainView;
    MenuShop::EN_SCROLL_POSITION_WHEN_ENTER_SHOP shelf = MenuShop::special;
    PlayGroundNode* ground = nullptr; // children
    MenuShare* share = nullptr;
    ChestHolderSlot5* chest = nullptr;
};

// For the developers' drawer.
void openOlderMenu();
