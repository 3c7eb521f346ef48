#pragma once

namespace engine {

// The graphics context that is current on the main thread: a number never used twice, 0 where
// nothing is drawn. Handles made in another context are not ours to delete.
unsigned graphicsContext();

// What the drawing keeps from frame to frame; the view ends it with its context.
void forgetShaders();
void forgetFonts();

} // namespace engine
