#pragma once

#include "Classes/Scenes/Common/BaseLayer.h"
#include "Classes/Versus/Rules/InputCmd.h"

#include <array>
#include <functional>
#include <vector>

// The buttons and keys of a match between two phones, in one state: each change of it is told once,
// however many fingers and keys hold it.
class GameButtonControllerLayer : public BaseLayer {
public:
    using Changed = std::function<void(const InputCmd_Raw& keys)>;
    static GameButtonControllerLayer* create(Changed changed)
    {
        return engine::make<GameButtonControllerLayer>(std::move(changed));
    }
    bool init(Changed changed);

    // An arrow moves the player to its side of the screen, so in a mirrored court they mean the
    // other way. Held ones are let go first.
    void changeDirectionOfConsole(bool flipped);

    bool onTouchBegan(const engine::Touch& touch) override;
    void onTouchMoved(const engine::Touch& touch) override;
    void onTouchEnded(const engine::Touch& touch) override;
    void onTouchCancelled(const engine::Touch& touch) override { onTouchEnded(touch); }
    void onKeyPressed(engine::Key key, engine::KeyEvent& event) override;
    void onKeyReleased(engine::Key key, engine::KeyEvent& event) override;

private:
    using BaseLayer::init;

    enum Button : int { left, right, shortHit, longHit, smash, count };
    struct Thumb {
        int id;
        Button arrow;
    };

    void bindStroke(const char* name, Button button);
    void steer(const engine::Touch& touch);
    // The last thumb that came down counts.
    void showArrows();
    // By `holder`: a finger, or one of the two sets of keys
    void hold(Button button, int holder, bool down);
    void tell();

    Changed changed;
    bool isFlipped = false;
    std::array<int, count> holders{}; // a bit each
    std::vector<Thumb> thumbs;
    InputCmd_Raw told;
    engine::Node* btnPanel = nullptr; // a child
    engine::Ptr<engine::Timeline> timeline;
};
