#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/ModalLayer.h"

// The match stands still under it, until the player goes on or gives up.
class PauseLayer : public ModalLayer {
public:
    // An advertisement may show when the player paused by himself.
    static PauseLayer* create(bool withAd) { return engine::make<PauseLayer>(withAd); }
    bool init(bool withAd);
    void onExit() override;

private:
    enum Choice { quit = 0, goOn = 2 };
    void addRibbon(const char* picture, engine::Vec2 place, engine::Size size);
    void addButton(const char* picture, engine::Vec2 place, int textId, Choice choice);
    void delayPause();
    void btnCallBack(Choice choice);

    // The first moment ignores taps: the match still runs out.
    bool paused = false;
    BackKeyEntry backKey;
};
