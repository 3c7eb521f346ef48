#include "engine/render/View.h"

#include "engine/base/Log.h"
#include "engine/render/Graphics.h"
#include "engine/render/Texture.h"

#include <GLES2/gl2.h>
#include <SDL2/SDL.h>

#include <cstring>

namespace engine {

namespace {

// The first counter is 0 while there is no context. The second only grows, so that a new context
// is not taken for an earlier one.
unsigned currentContext = 0, contextsMade = 0;

// Video stays on between views: unloading the graphics driver takes long, and it leaves memory
// behind each time.
bool startVideo(bool hidden)
{
    // -1 for not running, 0 for the ordinary driver, 1 for the off-screen one. Going from one kind
    // to the other means shutting video down first, as SDL picks the driver when video starts.
    static int runs = -1;
    if (runs == int(hidden))
        return true;
    if (runs >= 0)
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    if (hidden)
        SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    bool started = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    // The hint has served once video is up; left in place, it would push the next visible window
    // off the screen too. What the environment sets comes back and is seen by the check below.
    SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    // Without a screen SDL would run a window that nobody sees.
    if (started && !hidden && !SDL_GetHint(SDL_HINT_VIDEODRIVER) &&
        std::strcmp(SDL_GetCurrentVideoDriver(), "offscreen") == 0) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        // Set after the shutdown, so that this is the text refuse() logs.
        SDL_SetError("there is no screen");
        started = false;
    }
    // After a failure the next call tries again from the beginning.
    runs = started ? int(hidden) : -1;
    return started;
}

class SdlView : public View {
public:
    ~SdlView() override
    {
        // The caches go first, while the context is current and its number still matches, so that
        // their textures are really deleted. Textures that outlive this find the number 0 and
        // leave OpenGL alone. The context goes before its window. Either may be null when open()
        // gave up halfway.
        Pictures::get().forget();
        forgetFonts();
        forgetShaders();
        currentContext = 0;
        if (context)
            SDL_GL_DeleteContext(context);
        if (window)
            SDL_DestroyWindow(window);
    }

    bool open(const std::string& title, Size pixels, bool hidden)
    {
        // The driver's own name first: a desktop would otherwise answer with a larger OpenGL.
        SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
        if (!startVideo(hidden))
            return refuse("video");

        // These have to be set before the window is made, since its pixel format is chosen from
        // them.
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
        for (auto part : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE, SDL_GL_ALPHA_SIZE})
            SDL_GL_SetAttribute(part, 8);
        SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
        SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
        // Keeps the driver loaded after the last window has gone.
        static const int driverKept = SDL_GL_LoadLibrary(nullptr);
        if (driverKept != 0)
            return refuse("graphics driver");
        this->title = title;
        // Kept as members along with the title, because setFrameSize() may have to make such a
        // window again.
        flags = SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI |
                (hidden ? SDL_WINDOW_HIDDEN : SDL_WINDOW_RESIZABLE);
        offscreen = hidden;
        window = makeWindow(pixels);
        if (!window)
            return refuse("window");
        context = SDL_GL_CreateContext(window);
        if (!context)
            return refuse("graphics context");
        // Hidden frames do not wait for a display; visible ones are paced by it.
        SDL_GL_SetSwapInterval(hidden ? 0 : 1);
        currentContext = ++contextsMade;
        return true;
    }

    Size getFrameSize() const override
    {
        // Asks for the drawable, not the window: on a dense display a window of 800 by 600 may
        // have 1600 by 1200 real pixels.
        int width = 0, height = 0;
        SDL_GL_GetDrawableSize(window, &width, &height);
        return {float(width), float(height)};
    }

    void setFrameSize(Size pixels) override
    {
        forgetShownFrame();
        if (!offscreen) {
            SDL_SetWindowSize(window, int(pixels.width), int(pixels.height));
            return;
        }
        // The memory behind an off-screen window has the size it was made with.
        SDL_Window* larger = makeWindow(pixels);
        // The context moves to the new window before the old one goes, and remains the same
        // context, so textures and shaders stay valid and its number does not change.
        if (!larger || SDL_GL_MakeCurrent(larger, context) != 0) {
            // Logged first, as the calls after it may replace SDL's error text. The old window and
            // its size then stay in use.
            log("the frame size cannot change: %s", SDL_GetError());
            if (larger)
                SDL_DestroyWindow(larger);
            SDL_GL_MakeCurrent(window, context);
            return;
        }
        SDL_DestroyWindow(std::exchange(window, larger));
    }

    void prepareFrame() override
    {
        // No screen holds these frames back, and the driver would heap up the waiting ones.
        if (offscreen)
            glFinish();
    }
    void swap() override { SDL_GL_SwapWindow(window); }
    void openKeyboard() override { SDL_StartTextInput(); }
    void closeKeyboard() override { SDL_StopTextInput(); }

private:
    SDL_Window* makeWindow(Size pixels) const
    {
        return SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                int(pixels.width), int(pixels.height), flags);
    }
    bool refuse(const char* what) const
    {
        log("no %s: %s", what, SDL_GetError());
        return false;
    }

    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    std::string title;
    unsigned flags = 0;
    bool offscreen = false;
};

// Only remembers a size. It makes no context, so with no other view open graphicsContext() is 0
// and textures are made without a handle.
class BlindView : public View {
public:
    explicit BlindView(Size pixels) : pixels(pixels) {}
    ~BlindView() override
    {
        Pictures::get().forget();
        forgetFonts();
    }
    Size getFrameSize() const override { return pixels; }
    void setFrameSize(Size size) override { pixels = size; }
    void swap() override {}
    bool draws() const override { return false; }

private:
    Size pixels;
};

std::unique_ptr<View> open(const std::string& title, Size pixels, bool hidden)
{
    auto view = std::make_unique<SdlView>();
    // On failure the half-opened view is destroyed here, and its destructor releases whatever
    // open() had got to.
    if (!view->open(title, pixels, hidden))
        return nullptr;
    return view;
}

} // namespace

unsigned graphicsContext()
{
    return currentContext;
}

std::unique_ptr<View> View::createWindow(const std::string& title, Size pixels)
{
    return open(title, pixels, false);
}

std::unique_ptr<View> View::createOffscreen(Size pixels, bool draws)
{
    if (!draws)
        return std::make_unique<BlindView>(pixels);
    return open("", pixels, true);
}

} // namespace engine
