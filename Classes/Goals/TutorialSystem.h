#pragma once

#include <functional>

namespace engine {
class Node;
}

// The scripted first match.
// NOT_BUILT_YET: that match; it counts as played before.
class TutorialSystem {
public:
    // While the match runs, 0 to 8.
    enum { done = 9, justFinished = 10, chestGuideSeen = 11 };

    static TutorialSystem& In()
    {
        static TutorialSystem instance;
        return instance;
    }
    static void destroyInstance() {}

    int TutorialProgress = done;

    bool isRunning() const { return TutorialProgress < done; }
    void init() {}
    void initOffLine() {}
    void nextStep() {}
    // Leads the player from the menu to his first real match.
    void checkFirstMatch(engine::Node* /*button*/, const std::function<void()>& /*start*/) {}
    void enableTutorialTimeLimit(bool /*on*/, float /*seconds*/ = 0) {}
};
