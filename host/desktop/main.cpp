#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/Settings.h"
#ifdef DEVELOPER_TOOLS
#include "Classes/Developer/DebugLayer5.h"
#endif
#include "Classes/SocketLib/LocalNetwork.h"
#include "Classes/Start/AppDelegate.h"
#include "engine/audio/Audio.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/net/WebSocket.h"
#include "engine/render/View.h"
#include "engine/scene/Director.h"
#include "host/desktop/Drive.h"
#include "host/desktop/ExitQuestion.h"
#include "host/desktop/Neighbourhood.h"
#include "host/desktop/Notice.h"
#include "host/desktop/Options.h"
#include "host/desktop/Phone.h"
#include "host/desktop/Window.h"
#include "server/GameServer.h"

#include <SDL2/SDL.h>

#include <csignal>
#include <fcntl.h>
#include <malloc.h>
#include <memory>
#include <random>
#include <sys/file.h>
#include <sys/resource.h>
#include <unistd.h>

namespace {

constexpr const char* noServer = "none";
constexpr const char* damagedText =
    "存档已损坏，能读取的进度都已保留。\n"
    "The saved game was damaged. All that could be read of it was kept.";
constexpr const char* runsAlreadyText = "游戏已在运行。\nThe game is running already.";

// Ever so many more players than one server bears; some systems allow a thousand million.
constexpr rlim_t mostFiles = 100'000;

// False when another game or server uses the folder: each would overwrite what the other keeps. The
// system gives it free when this program ends, however it does.
bool lockFolder(const std::string& folder)
{
    const int file = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    return flock(file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

// Each player needs one.
void allowManyFiles()
{
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = std::max(files.rlim_cur, std::min(files.rlim_max, mostFiles));
    setrlimit(RLIMIT_NOFILE, &files);
}

// Serves until the terminal or the system ends the program.
int serve(const Options& options)
{
    // The server's thread must inherit this.
    sigset_t ends;
    sigemptyset(&ends);
    sigaddset(&ends, SIGTERM);
    sigaddset(&ends, SIGINT);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);
    allowManyFiles();
    const GameServer server({.dataFolder = options.data,
                             .port = options.servedPort,
                             .everybody = true,
                             .newPlayer = options.player,
                             .faultsFile = options.faults,
                             .seed = options.seed});
    if (!server.isRunning())
        return 1;
    engine::log("serving on port %d", server.port());
    int signal = 0;
    sigwait(&ends, &signal);
    return 0;
}

bool openWindow(engine::Size size)
{
    engine::Director& director = engine::Director::get();
    director.setView(engine::View::createWindow("Badminton", size));
    return director.getView() != nullptr;
}

// The server that this game brings along; none when it plays on another one.
std::unique_ptr<GameServer> findServer(const Options& options)
{
    if (!options.server.empty())
        setSetting("serverHost", options.server == noServer ? "" : options.server);
    if (!options.server.empty() || !getSetting("serverHost").empty())
        return nullptr;
    auto server = std::make_unique<GameServer>(GameServer::Options{.dataFolder = options.data,
                                                                   .development = options.developer,
                                                                   .newPlayer = options.player,
                                                                   .faultsFile = options.faults,
                                                                   .seed = options.seed});
    if (server->isRunning())
        setSetting("serverHost", server->address());
    return server;
}

} // namespace

int main(int count, char** words)
{
    const auto options = readOptions(count, words);
    if (!options)
        return 2;
    const bool driven = !options->script.empty();
    // Pictures go back to the system as soon as they are freed. By itself the C library would soon
    // keep their memory, as much again as a match needs.
    mallopt(M_MMAP_THRESHOLD, 128 << 10);

    engine::files().setPackageRoot(PACKAGE_DIR);
    engine::files().setWritableFolder(options->data + "/");
    // Better no game than one whose progress is lost.
    if (access(options->data.c_str(), W_OK) != 0) {
        engine::log("the player's data can't be kept in %s", options->data.c_str());
        return 1;
    }
    if (!lockFolder(options->data)) {
        engine::log("another game or server uses %s already", options->data.c_str());
        if (!driven && !options->servedPort && openWindow(options->size)) {
            showNotice(runsAlreadyText);
            engine::Director::get().shutDown();
        }
        return 1;
    }
    if (options->servedPort)
        return serve(*options);
    if (!options->language.empty() && !MultiLanguageUtils::findLanguage(options->language)) {
        engine::log("the game has no words in \"%s\"", options->language.c_str());
        return 2;
    }
    setSetting("language", options->language);
    const unsigned seed = options->seed.value_or(std::random_device()());
    engine::seedRandomFloat(seed);
    engine::srand48(std::int32_t(seed));
    if (driven) {
        // Before the window library, which would take them for itself.
        endDriveOnSignals();
        engine::playNoSound();
    }
    std::atomic<bool> closed = false;
    const auto close = [driven, &closed] {
        if (driven)
            closed = true;
        else
            closeWindow();
    };
    setSetting("matchLog", options->matchLog);
    LocalNetwork::setSource([place = Neighbourhood(*options)]() mutable { return place.get(); });
    // Ends after the game.
    const std::unique_ptr<GameServer> server = findServer(*options);
    engine::setHost(makePhone(
        *options, [close] { askToExit(close); },
        [driven](const auto& page) {
            if (!driven && (page.starts_with("https://") || page.starts_with("http://")))
                SDL_OpenURL(page.c_str());
        },
        server && server->isRunning() ? server->onlyDevice() : ""));
    engine::Director& director = engine::Director::get();
    if (driven)
        director.setView(engine::View::createOffscreen(options->size));
    else if (openWindow(options->size) && server && !server->damagedFile().empty() &&
             !showNotice(damagedText)) {
        director.shutDown();
        return 0;
    }
    if (options->developer) {
#ifdef DEVELOPER_TOOLS
        addDeveloperTools();
#else
        engine::log("this program was built without the developers' tools");
        return 2;
#endif
    }
    auto game = std::make_unique<AppDelegate>();
    if (!director.getView() || !game->launched()) {
        engine::log("the game cannot start here");
        return 1;
    }
    if (!options->account.empty())
        rememberAccount(options->account);
    bool good = true;
    if (driven)
        good = drive(*game, options->script, closed, seed, !getSetting("serverHost").empty());
    else
        runWindow(*game);

    director.shutDown();
    // Waits for what still loads, which uses all that closes below.
    game.reset();
    engine::closeWebSockets();
    engine::closePreferences();
    engine::closeAudio();
    return good ? 0 : 1;
}
