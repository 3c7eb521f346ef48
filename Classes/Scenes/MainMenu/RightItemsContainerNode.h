#pragma once

#include "Classes/Scenes/MainMenu/MainMenuWidget.h"

class LoadEffect;

// An offer that ends. It moves until the player has looked at it, and leaves once it is no longer
// on offer, wherever he bought it.
class RightItem : public MainMenuWidget {
public:
    struct Kind {
        const char *name, *sceneFile, *button;
        bool (*isOffered)();
        void (*offer)();
        float arrivesAfter;
        const char *arrives, *moves; // its animations, of which the first may be missing
        int stillFrame;              // once the player has looked at it
    };
    static RightItem* create(const Kind& kind) { return engine::make<RightItem>(kind); }
    bool init(const Kind& shown);
    void initAfterLoadFromCsb() override;
    bool isOffered() const { return kind->isOffered(); }

private:
    using Node::init;
    bool& wasLookedAt() const;
    void arrive();
    const Kind* kind = nullptr;
    LoadEffect* effect = nullptr; // a child
};

// The right column of the main menu: offers that end. It hangs down from its place.
class RightItemsContainerNode : public engine::Node {
public:
    static RightItemsContainerNode* create() { return engine::make<RightItemsContainerNode>(); }
    bool init() override;

private:
    // What is no longer on offer goes, and the others move up.
    void refresh();
};
