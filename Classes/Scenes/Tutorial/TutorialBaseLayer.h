#pragma once

#include "Classes/Scenes/Common/BaseLayer.h"
#include "engine/ui/Widgets.h"

class LoadEffect;

// Lies over the scripted first match, and once over the main menu. It darkens the screen but for
// what the player is to press, points there, and says what it is for. Every tip ends with the next
// touch, which runs its continuation once.
class TutorialBaseLayer : public BaseLayer {
public:
    using Continuation = std::function<void()>;
    enum class Tip { runForward, shortStroke, longStroke, smash };

    static TutorialBaseLayer* create() { return engine::make<TutorialBaseLayer>(); }
    bool init() override;

    // The board for the lesson's words, and the way out of the lesson.
    void addInfoTextPanel(Continuation skip);
    void setInfoText(int textId);
    // Praise stands out from what is to be done.
    void setInfoState(bool praises);
    void setInfoVisible(bool visible);

    // While it is dark, fingers reach only what is raised.
    void disPlayDarkLayer(bool on);
    // The finger points at the place; turned, it comes from the other side.
    void showHandTips(engine::Vec2 place, float rotation);
    void hideHandTips();

    // The hand points at the first of the buttons.
    void showTip(Tip tip, const std::vector<engine::Widget*>& buttons, Continuation next);
    // The finger that ended a tip may rest on its button already.
    void passTouchesTo(engine::Node* hud);
    // The shuttle hangs in the air: only the stroke itself ends this one.
    void showHitPauseTips(engine::Button* button, engine::Node* birdie);
    void endHitPauseTips();
    bool isHitPaused() const { return paused; }

    void showTutorialWelcome(Continuation next);
    void showTutorialOver(Continuation next);

    // Over the main menu: a copy of the button is all that can be pressed.
    void setButtonAndTextTop(engine::Button* button, Continuation pressed);

    static void setNodeGlobalZorder(engine::Node* node, bool raised);
    // Where a button's middle is on the screen
    static engine::Vec2 middleOf(engine::Node* button);

private:
    void touched();
    void raise(engine::Widget* button);
    void lower();

    engine::Panel* dark = nullptr; // children
    LoadEffect* hand = nullptr;
    LoadEffect* tip = nullptr;
    LoadEffect* info = nullptr;
    LoadEffect* skipNode = nullptr;
    LoadEffect* ring = nullptr;
    // What stands above the dark
    std::vector<engine::Ptr<engine::Node>> raised;
    Continuation pending;
    bool paused = false;
};
