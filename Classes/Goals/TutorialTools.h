#pragma once

#include <functional>

// Which of the guided first matches is next, from 0; 4 when all are done.
inline int m_tutorialStep = 4;

// Keeps how far the player is with them.
// NOT_BUILT_YET: the guided matches; they count as done.
class TutorialTools {
public:
    // True when that was the current one.
    static bool finishProgress(int /*step*/) { return false; }
    static void saveTutorialProgress(const std::function<void(bool success)>& done)
    {
        if (done)
            done(false);
    }
};
