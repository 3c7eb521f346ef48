#pragma once

#include "Classes/Scenes/MainMenu/LeftItemsContainerNode.h"
#include "Classes/Scenes/MainMenu/PanelMenu.h"
#include "Classes/Scenes/Shop/MenuShop.h"
#include "Classes/Versus/Lobby/RoomsLayerContainer_abstract.h"

#include <optional>

// Whichever currency a panel needs beside coins and diamonds.
class Protocol_UserTreasureUI {
public:
    enum EN_SHOW_USER_TREASURE_NODE_TYPE { stamina = 0, tickets = 1, blocks = 2 };
    virtual ~Protocol_UserTreasureUI() = default;
    virtual void ProtocolUserTreasureUI_showNode(EN_SHOW_USER_TREASURE_NODE_TYPE type) = 0;
};

// The main menu of a game with a server: the player in his arena, the ways to play, and around them
// what leads to the panels.
class MainLayer5 : public PanelMenu,
                   public RoomsLayerContainer_abstract,
                   public Protocol_UserTreasureUI,
                   public Protocol_LeftItemsContainer {
public:
    enum EN_CURRENT_SHOWING_MENU {
        mainView = 0,
        profile = 1,
        shop = 2,
        trophy = 3,
        dailyTask = 4,
        equip = 5,
        gameLobby = 6,
        menuCount
    };
    // What the program adds to each menu that is made; nothing for players.
    static inline std::function<void(MainLayer5&)> addition;

    static MainLayer5* create(EN_CURRENT_SHOWING_MENU menu = mainView)
    {
        return engine::make<MainLayer5>(menu);
    }
    bool init(EN_CURRENT_SHOWING_MENU menu);
    // In a scene of its own.
    static void open(EN_CURRENT_SHOWING_MENU menu = mainView, float fade = 0);
    // What the server has to do with an entry, and what greets the player. Whoever creates the menu
    // calls it once; it comes again by itself for a day that begins later, once the main view is
    // free.
    void checkDisplaySurface5_network();

    // Open a panel. While another one opens or closes nothing happens.
    void moveToSubMenu_shop(MenuShop::EN_SCROLL_POSITION_WHEN_ENTER_SHOP position, bool animated);
    void moveToSubMenu_trophy(bool animated);
    void moveToSubMenu_dailyTask(bool animated);
    void moveToSubMenu_equip(bool animated);
    void moveToSubMenu_gameLobby(bool animated);
    void moveToMainMenu() override;
    EN_CURRENT_SHOWING_MENU getCurrentMenu() const { return currentMenu; }

    void ProtocolUserTreasureUI_showNode(EN_SHOW_USER_TREASURE_NODE_TYPE type) override;
    void ProtocolLeftItemsContainer_showShop() override;
    void ProtocolLeftItemsContainer_showTrophy() override { moveToSubMenu_trophy(true); }
    void ProtocolLeftItemsContainer_showDailyTask() override { moveToSubMenu_dailyTask(true); }
    void ProtocolLeftItemsContainer_showDailySignIn() override;

    void onEnter() override;

private:
    void bindUI();
    void bindPlaying();
    void bindColumns();
    void bindTopBar();
    void customEventOccurred(int message) override;
    bool isFree() const;
    void greet();

    // `make` gives the panel, once the menu has made room for it.
    void openPanel(EN_CURRENT_SHOWING_MENU menu, bool animated,
                   const std::function<engine::Node*()>& make);
    void showIn(EN_CURRENT_SHOWING_MENU menu, engine::Node* panel);
    void setTopItemsVisible(bool visible);

    engine::Node* panelMask = nullptr; // a child
    EN_CURRENT_SHOWING_MENU currentMenu = mainView, initialMenu = mainView;
    std::optional<std::string> greetedDay;
};
