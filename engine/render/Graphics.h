#pragma once

#include "engine/base/Geometry.h"

namespace engine {

class Texture;

// The graphics context that is current on the main thread: a number never used twice, 0 where
// nothing is drawn. Handles made in another context are not ours to delete.
unsigned graphicsContext();

// What the drawing keeps from frame to frame; the view ends it with its context.
void forgetShaders();
void forgetFonts();

// Grows whenever a texture gets other pixels: what shows it must be drawn again.
extern unsigned textureChanges;
// Whether a part of it, in pixels from the top left, lets nothing through.
bool isOpaque(const Texture& texture, const Rect& pixels);

// Off when the frame that just ended was the same as the one on the screen and wasn't drawn.
bool wasFrameDrawn();
// What the screen shows is lost, or no longer known: the next frame is drawn in any case.
void forgetShownFrame();

} // namespace engine
