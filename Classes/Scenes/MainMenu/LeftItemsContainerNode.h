#pragma once

#include "Classes/Scenes/MainMenu/MainMenuWidget.h"

class LoadEffect;

// What the entries of the left column open; the main menu does it.
class Protocol_LeftItemsContainer {
public:
    virtual ~Protocol_LeftItemsContainer() = default;
    virtual void ProtocolLeftItemsContainer_showShop() = 0;
    virtual void ProtocolLeftItemsContainer_showTrophy() = 0;
    virtual void ProtocolLeftItemsContainer_showDailyTask() = 0;
    virtual void ProtocolLeftItemsContainer_showDailySignIn() = 0;
};

// One entry. It glows until the player has tapped it for the first time ever.
class LeftItem : public MainMenuWidget {
public:
    struct Kind {
        const char* name; // also of its scene file
        int text;
        bool (*isOpen)();
        void (*open)(Protocol_LeftItemsContainer& menu);
        // Says that what waits inside has changed: a bool comes with it, or the number is asked
        // for anew.
        const char* newsEvent;
        int (*countWaiting)();
        // While nothing waits: whether there is something to look at all the same.
        bool (*hasNews)() = nullptr;
    };
    static LeftItem* create(const Kind& kind) { return engine::make<LeftItem>(kind); }
    // One of the column's, for another place; null while it isn't open to the player.
    static LeftItem* create(const std::string& name);
    bool init(const Kind& shown);
    void initAfterLoadFromCsb() override;

private:
    using Node::init;
    void showWaiting(bool any);
    std::string glowKey() const { return std::string("EffectTrigger_") + kind->name; }
    const Kind* kind = nullptr;
    LoadEffect* glow = nullptr; // a child, until the first tap
};

// The left column of the main menu: shop, trophies, daily tasks and sign-in, as far as they are
// open to the player. It hangs down from its place.
class LeftItemsContainerNode : public engine::Node {
public:
    static LeftItemsContainerNode* create() { return engine::make<LeftItemsContainerNode>(); }
    bool init() override;
    void setDelegateOfLeftItems(Protocol_LeftItemsContainer* opens) { delegate = opens; }

private:
    Protocol_LeftItemsContainer* delegate = nullptr;
};
