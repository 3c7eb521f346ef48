#include "host/desktop/Options.h"

#include "Classes/SocketLib/SocketAddress.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>

namespace {

const char* const usage =
    R"(usage: play [--drive FILE] [--data DIR] [--size WxH] [--seed N] [--language en] [--grants]
            [--server ADDRESS] [--faults FILE] [--player JSON] [--account NAME]
            [--network ADDRESS[/ADDRESS]] [--match-log FILE] [--developer]
       play --serve PORT [--data DIR] [--faults FILE] [--player JSON]
  --drive FILE      play this script off screen
  --data DIR        keep the player's data here; an empty folder is a new player
  --size WxH        the screen in pixels
  --seed N          the same luck each time
  --language en     the game in English; on phones it starts in Chinese
  --grants          videos count as watched, purchases as paid and the code GIFT as good, and
                    every page shows that the phone may leave out
  --server ADDRESS  play on the server at HOST:PORT, or on none; otherwise the game brings its own
  --faults FILE     what goes wrong on purpose with the game's own server; see server/Faults.h
  --player JSON     what a new player has on such a server: {"Level":9,"CoinsNum":5000};
                    {"values":{"tutorial2019Finished":true}} leaves his first lesson out
  --account NAME    play as this social account from now on, on whatever machine
  --network ADDRESS[/ADDRESS]
                    play with phones nearby from this address; announce rooms to the second one
  --match-log FILE  write down each frame of a match with a phone nearby
  --developer       the main menu leads to the developers' tools
  --serve PORT      be such a server, until told to end
)";

std::string dataHome()
{
    const char* shared = std::getenv("XDG_DATA_HOME");
    if (shared && *shared == '/')
        return std::string(shared) + "/badminton";
    const char* home = std::getenv("HOME");
    return std::string(home ? home : ".") + "/.local/share/badminton";
}

bool readNetwork(const std::string& value, Options& options)
{
    const std::size_t slash = value.find('/');
    options.network = value.substr(0, slash);
    options.announceTo = slash == std::string::npos ? "" : value.substr(slash + 1);
    const auto isAddress = [](const std::string& text) {
        return SocketAddress(text.c_str(), 0).getIpString() == text;
    };
    return isAddress(options.network) &&
           (slash == std::string::npos || isAddress(options.announceTo));
}

} // namespace

std::optional<Options> readOptions(int count, char** words)
{
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        if (word == "--grants") {
            options.grants = true;
            continue;
        }
        if (word == "--developer") {
            options.developer = true;
            continue;
        }
        if (word == "--help" || word == "-h") {
            std::printf("%s", usage);
            std::exit(0);
        }
        const char* value = i + 1 < count ? words[++i] : "";
        int width = 0, height = 0;
        char rest = 0;
        unsigned seed = 0;
        bool good = *value != 0;
        if (word == "--drive")
            options.script = value;
        else if (word == "--data")
            options.data = value;
        else if (word == "--size" && std::sscanf(value, "%dx%d%c", &width, &height, &rest) == 2 &&
                 width >= 100 && height >= 100 && width <= 8192 && height <= 8192)
            options.size = {float(width), float(height)};
        else if (word == "--seed" && std::sscanf(value, "%u%c", &seed, &rest) == 1)
            options.seed = seed;
        else if (word == "--language")
            options.language = value;
        else if (word == "--faults")
            options.faults = value;
        else if (word == "--player")
            options.player = value;
        else if (word == "--account")
            options.account = value;
        else if (word == "--server")
            options.server = value;
        else if (word == "--match-log")
            options.matchLog = value;
        else if (word == "--network")
            good = readNetwork(value, options);
        else if (word == "--serve" && std::sscanf(value, "%d%c", &options.servedPort, &rest) == 1 &&
                 options.servedPort > 0 && options.servedPort < 65536)
            ;
        else
            good = false;
        if (!good) {
            std::fprintf(stderr, "%s %s is not understood\n%s", word.c_str(), value, usage);
            return std::nullopt;
        }
    }
    if (options.data.empty())
        options.data = dataHome();
    options.data = std::filesystem::absolute(options.data).string();
    return options;
}
