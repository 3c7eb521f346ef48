#pragma once

#include <functional>

// A phone asks before it closes the game. On the desktop the game's own pop-up does.
void askToExit(const std::function<void()>& exit);
