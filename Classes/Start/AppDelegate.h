#pragma once

#include "engine/host/Application.h"

// The game's start, and its trips to the background and back.
class AppDelegate : public engine::Application {
public:
    ~AppDelegate();

    // Finds the design size for the screen, which every screen is laid out against, and shows the
    // first one.
    bool launched() override;
    // Frames stop: no timer, action or request runs on.
    void enteredBackground() override;
    void enteringForeground() override;

private:
    double backgroundTime = 0; // seconds since 1970; 0 while it runs
};
