#pragma once

#include "Classes/Scenes/MainMenu/MainMenuWidget.h"

class LoadEffect;

// An offer or an event that ends. It moves until the player has looked at it, and leaves once it is
// over, or bought wherever he bought it.
class RightItem : public MainMenuWidget {
public:
    struct Kind {
        const char *name, *sceneFile, *button;
        bool (*isOffered)();
        void (*offer)();
        float arrivesAfter;
        const char *arrives, *moves;   // its animations, of which the first may be missing
        int stillFrame;                // once the player has looked at it
        int (*countReady)() = nullptr; // for the red dot
    };
    static RightItem* create(const Kind& kind) { return engine::make<RightItem>(kind); }
    // One of the column's, for another place; null while it isn't offered.
    static RightItem* create(const std::string& name);
    bool init(const Kind& shown);
    void initAfterLoadFromCsb() override;
    void showWhatIsReady();

private:
    using Node::init;
    void arrive();
    const Kind* kind = nullptr;
    LoadEffect* effect = nullptr; // a child
};

// The right column of the main menu: offers and events that end, the first three of them. It hangs
// down from its place.
class RightItemsContainerNode : public engine::Node {
public:
    static RightItemsContainerNode* create() { return engine::make<RightItemsContainerNode>(); }
    bool init() override;

private:
    // What is over goes, the others move up, and who waited for room comes.
    void refresh();
};
