#pragma once

#include "Classes/Scenes/MainMenu/MenuGameMode5.h"
#include "Classes/Versus/Lobby/RoomsLayerContainer_abstract.h"

// The older menu's game modes, with the ranked match and the one against a phone nearby among them.
// They open with ranked wins instead of levels.
class MenuGameMode : public MenuGameMode5, public RoomsLayerContainer_abstract {
public:
    static MenuGameMode* create() { return engine::make<MenuGameMode>(); }
    bool init() override;

private:
    void showRank();
    std::optional<Lock> getLock(Mode mode) const override;
    void checkPopUp() override;
    void btnCallBack(Mode mode) override;
    void showWorldCup() override;
};
