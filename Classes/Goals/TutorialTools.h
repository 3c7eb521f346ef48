#pragma once

#include <functional>

// How far the player is with the guided first steps, 0 to 4; 4 when all are done. Only
// TutorialTools and the login change it. A match keeps the step with which it began.
inline int m_tutorialStep = 4;

// How far he is with the scripted first match and what follows it.
struct FirstMatch {
    // While the match runs, 0 to 8.
    enum { over = 8, done = 9, justFinished = 10, firstMatchStarted = 11, chestGuideSeen = 12 };
    inline static int TutorialProgress = done;
    static bool isRunning() { return TutorialProgress < done; }
};

// Moves the player through the guided steps, and keeps the step on the server.
class TutorialTools {
public:
    static constexpr int allDone = 4;

    // Goes one on when that is the current step.
    static bool finishProgress(int step);
    static void nextStep();
    // From here on every guided step counts as done.
    static void finishAll();
    static void saveTutorialProgress(const std::function<void(bool success)>& done);
};
