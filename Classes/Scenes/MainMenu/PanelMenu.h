#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"

class PlayerSpineNode;

// A main menu. It has two views: the main one, with the player in his hall, and one where a panel
// fills the screen. Its scene file says where everything stands in both, and moves it from one to
// the other: "StartMenu", "TransitionTo1" and "TransitionTo2", with the panel's room in frame 65.
class PanelMenu : public BaseLayer {
public:
    // By which other screens find it.
    static constexpr int tag = 8912579;

    void onEnter() override;
    void onExit() override;
    void onKeyReleased(engine::Key key, engine::KeyEvent& event) override;
    // Its back button and the back key do it.
    virtual void moveToMainMenu() = 0;

protected:
    bool init(const char* sceneFile);
    // Was told something by DispatchMessageManager.
    virtual void customEventOccurred(int message) = 0;

    // Not while another one opens or closes. `arrived` comes once there is room for the panel.
    void makeRoom(bool animated, const std::function<void()>& arrived);
    void leaveRoom(const std::function<void()>& left);
    // In place of what is there.
    void showPanel(engine::Node* panel);
    bool isMoving() const { return moving; }
    PlayerSpineNode* getPlayer() const { return player; }

private:
    using Layer::init;
    engine::Ptr<engine::Timeline> timeline;
    std::function<void()> atLastFrame;
    engine::Node* subLayer = nullptr; // children
    PlayerSpineNode* player = nullptr;
    bool moving = false;
    BackKeyEntry exitGame, backToMain;
};
