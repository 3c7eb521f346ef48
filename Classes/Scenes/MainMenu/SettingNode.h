#pragma once

#include "Classes/Scenes/MainMenu/MainMenuWidget.h"

// The way to the settings.
class SettingNode : public MainMenuWidget {
public:
    static SettingNode* create() { return engine::make<SettingNode>(); }
    void initAfterLoadFromCsb() override
    {
        onTap("Button", 0.1f, [this] { open(false); });
        DispatchMessageManager::registListenerForMessage_MainLayer(this, [this](int message) {
            if (message == DispatchMessageManager::openCommunity)
                open(true);
        });
    }
    // Told whether to begin on the page of the communities.
    void setOpenCallback(std::function<void(bool community)> open) { onOpen = std::move(open); }

private:
    void open(bool community) const
    {
        if (onOpen)
            onOpen(community);
    }
    std::function<void(bool community)> onOpen;
};
