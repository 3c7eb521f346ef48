#pragma once

#include "Classes/Scenes/MainMenu/MainMenuWidget.h"

class Tips;

// The ways to play: one big one, and two more for players who are far enough.
class MainMenuBtnsNode : public MainMenuWidget {
public:
    static MainMenuBtnsNode* create() { return engine::make<MainMenuBtnsNode>(); }
    void initAfterLoadFromCsb() override;
    void setMatchClickedCallback(Callback clicked) { onMatch = std::move(clicked); }
    void setVersusClickedCallback(Callback clicked) { onVersus = std::move(clicked); }
    void setGameLobbyClickedCallback(Callback clicked) { onGameLobby = std::move(clicked); }

private:
    void bindMode(const std::string& panel, const std::string& button, bool open, int level,
                  const Callback& clicked);
    void showLocked(engine::Node* panel, int level);
    void putAbove(engine::Node* panel, Tips* tips);

    Callback onMatch, onVersus, onGameLobby;
    Tips* lockedTips = nullptr; // a child of the panel
};
