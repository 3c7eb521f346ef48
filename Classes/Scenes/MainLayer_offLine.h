#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"

class PlayerAnimate;

// The main menu of a game without a server: the player, a match, training, the settings, and the
// way back to the login. To show it closes the connection.
class MainLayer_offLine : public BaseLayer {
public:
    static MainLayer_offLine* create() { return engine::make<MainLayer_offLine>(); }
    bool init() override;
    void onEnter() override;
    void onEnterTransitionDidFinish() override;
    void onExit() override;
    void onKeyReleased(engine::Key key, engine::KeyEvent& event) override;

private:
    void bindUI();
    void initPlayerAnimation();
    void matchCallBack();
    void trainCallBack();
    void settingCallBack();
    void connectCallBack();

    BackKeyEntry exitGame;
    PlayerAnimate* figure = nullptr; // a child
};
