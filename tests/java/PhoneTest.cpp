// A phone around the game's library: Java loads it, a thread runs it, and SDL tells it what the
// system would. The game ends the process itself, with status 0.

#include "engine/files/Files.h"
#include "engine/files/Preferences.h"

#include <SDL2/SDL.h>

#include <atomic>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <dlfcn.h>
#include <filesystem>
#include <functional>
#include <jni.h>
#include <string>
#include <thread>

using namespace std::chrono_literals;

namespace {

std::atomic<int> frames = 0;

void expect(const char* what, const std::function<bool()>& happened)
{
    for (int tries = 0; tries < 1200; ++tries) {
        if (happened())
            return;
        std::this_thread::sleep_for(100ms);
    }
    std::fprintf(stderr, "no %s\n", what);
    std::_Exit(1);
}

void push(SDL_EventType type, SDL_WindowEventID what = SDL_WINDOWEVENT_NONE)
{
    SDL_Event event{};
    event.type = type;
    event.window.event = std::uint8_t(what);
    SDL_PushEvent(&event);
}

} // namespace

extern "C" {
// The virtual machine uses this signal itself.
JNIEXPORT const char* __asan_default_options()
{
    return "handle_segv=0";
}

// The library gets this one instead of SDL's.
JNIEXPORT void SDL_GL_SwapWindow(SDL_Window*)
{
    ++frames;
}
}

int main()
{
    const auto folder = std::filesystem::current_path() / "phone";
    std::filesystem::remove_all(folder);
    std::filesystem::create_directory(folder);
    std::filesystem::create_directory_symlink(PACKAGE_DIR, folder / "package");
    std::filesystem::current_path(folder);
    // Of a player whose preferences an earlier build wrote into the writable folder
    const std::string data = folder / "data/user/10/org.example.game/";
    const std::string earlier = data + "files/badminton/UserDefault.xml";
    std::filesystem::create_directories(data + "files/badminton");
    engine::Preferences(earlier).setInt("loseRank", -18);
    setenv("XDG_DATA_HOME", (data + "files").c_str(), 1);
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);

    std::string classPath = "-Djava.class.path=" CLASS_FOLDER;
    std::string libraryPath = "-Djava.library.path=" LIBRARY_FOLDER;
    JavaVMOption options[] = {{classPath.data(), nullptr}, {libraryPath.data(), nullptr}};
    JavaVMInitArgs arguments{JNI_VERSION_1_8, 2, options, JNI_FALSE};
    JavaVM* vm = nullptr;
    JNIEnv* env = nullptr;
    if (JNI_CreateJavaVM(&vm, reinterpret_cast<void**>(&env), &arguments) != JNI_OK)
        return 1;
    const jclass activity = env->FindClass("com/tolvik/bremUtils/TolvikActivity");
    env->CallStaticVoidMethod(activity,
                              env->GetStaticMethodID(activity, "load", "(Ljava/lang/String;)V"),
                              env->NewStringUTF("main"));
    if (env->ExceptionCheck())
        return env->ExceptionDescribe(), 1;
    void* library = dlopen(LIBRARY_FOLDER "/libmain.so", RTLD_LAZY);
    const auto run = reinterpret_cast<SDL_main_func>(dlsym(library, "SDL_main"));
    std::thread game(run, 0, nullptr);

    expect("first frame", [] { return frames > 0; });
    push(SDL_WINDOWEVENT, SDL_WINDOWEVENT_MINIMIZED);
    expect("rest in the background", [] {
        const int before = frames;
        std::this_thread::sleep_for(1s);
        return frames == before;
    });
    const int before = frames;
    push(SDL_WINDOWEVENT, SDL_WINDOWEVENT_RESTORED);
    expect("frame after the return", [&] { return frames > before; });

    expect("old and new preferences together in shared_prefs", [&] {
        const engine::Preferences kept(data + "shared_prefs/UserDefault.xml");
        return kept.getInt("loseRank") == -18 && !kept.getBool("Event_LandingPage_First", true) &&
               !engine::files().exists(earlier);
    });

    push(SDL_QUIT);
    game.join();
    return 1;
}
