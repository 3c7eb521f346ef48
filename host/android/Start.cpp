// The game's start on a phone. Its activity is one of SDL's: that loads this library, and calls
// SDL_main on a thread of its own when the screen is ready.

#include "Classes/DataStore/UserDefaultUtils.h"
#include "Classes/Start/AppDelegate.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/render/View.h"
#include "engine/scene/Director.h"
#include "host/desktop/Window.h"

#include <SDL2/SDL.h>

#include <cstdlib>
#include <jni.h>
#include <memory>
#include <random>

namespace {

void openFiles()
{
    // The part of the app's assets that is the game's; it stays packed.
    engine::files().setPackageRoot("package");
    char* own = SDL_GetPrefPath("", "badminton");
    engine::files().setWritableFolder(own ? own : "");
    SDL_free(own);
    UserDefaultUtils::openUserDefault_Android();
}

void openScreen()
{
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "LandscapeLeft LandscapeRight");
    // Otherwise the back key would also close the activity.
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    // A mouse would count twice.
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    engine::Director& director = engine::Director::get();
    director.setView(engine::View::createWindow("Badminton", {1024, 768}));
    // Before the launch, which lays everything out for the size that this gives.
    if (director.getView())
        SDL_SetWindowFullscreen(SDL_GL_GetCurrentWindow(), SDL_WINDOW_FULLSCREEN_DESKTOP);
}

} // namespace

extern "C" JNIEXPORT int SDL_main(int, char**)
{
    openFiles();
    std::random_device random;
    engine::seedRandomFloat(random());
    engine::srand48(std::int32_t(random()));

    openScreen();
    auto game = std::make_unique<AppDelegate>();
    const bool good = game->launched();
    if (good)
        runWindow(*game);
    else
        engine::log("the game cannot start here");
    engine::Director::get().shutDown();
    game.reset();
    engine::closePreferences();
    // Java would keep the process, and the next start would find what this game has left in memory.
    std::_Exit(good ? 0 : 1);
}
