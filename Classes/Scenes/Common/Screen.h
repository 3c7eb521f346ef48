#pragma once

#include "engine/base/Geometry.h"

// The visible window in design units. Set once at launch; every screen and the court are laid out
// against it.
extern engine::Size m_screenSize;

// Window height / 640 where that exceeds 1, else 1.
extern float scaleFactor;

// Finds them for the view's frame, and tells the engine.
void initScreen();
