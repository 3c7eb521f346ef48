#pragma once

#include "engine/base/Geometry.h"

#include <memory>
#include <string>

namespace engine {

// The window, or an off-screen place of the same kind, with its OpenGL ES 2 context. Made once by
// the host or by the launch.
class View {
public:
    virtual ~View() = default;
    // In real pixels
    virtual Size getFrameSize() const = 0;
    virtual void setFrameSize(Size pixels) = 0;
    // Before each frame
    virtual void prepareFrame() {}
    // Shows what was drawn.
    virtual void swap() = 0;
    virtual void openKeyboard() {}
    virtual void closeKeyboard() {}

    // A window on the screen. Null, with a line in the log, when there is none to be had.
    static std::unique_ptr<View> createWindow(const std::string& title, Size pixels);
    // Draws into memory: tests, scripts and tools. `draws` false gives a view without any context,
    // on which nothing is drawn.
    static std::unique_ptr<View> createOffscreen(Size pixels, bool draws = true);
    virtual bool draws() const { return true; }
};

} // namespace engine
