#pragma once

#include "Classes/Core/DispatchMessageManager.h"
#include "Classes/Scenes/Common/CsbNode.h"

#include <functional>
#include <string>

// Base of the pieces that the main menu's scene file is put together from. Each shows one thing of
// the player, keeps it fresh by itself, and tells the menu when it is tapped.
class MainMenuWidget : public CsbNode_autoLoad {
public:
    using Callback = std::function<void()>;
    void setClickedCallback(Callback clicked) { onClicked = std::move(clicked); }
    const Callback& getClickedCallback() const { return onClicked; }

    // What it listens to begins again with the next entry.
    void onExit() override
    {
        DispatchMessageManager::removeAllMessageListenersForTarget(this);
        CsbNode_autoLoad::onExit();
    }

protected:
    // A button of this piece clicks, zooms, and does this. The menu may be gone afterwards.
    void onTap(const std::string& button, float zoom, Callback tapped);
    void clicked() const
    {
        if (const Callback callback = onClicked)
            callback();
    }

private:
    Callback onClicked;
};
