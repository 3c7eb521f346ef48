#include "host/desktop/Drive.h"

#include "engine/base/Clock.h"
#include "engine/files/Files.h"
#include "engine/host/Application.h"
#include "engine/net/OnTheWay.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Director.h"
#include "engine/ui/Scrolling.h"
#include "engine/ui/Widgets.h"
#include "host/desktop/Hands.h"
#include "host/desktop/MatchPlayer.h"
#include "host/desktop/RandomPlayer.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <ctime>
#include <fstream>
#include <sstream>
#include <thread>
#include <vector>

using namespace engine;

namespace {

constexpr float frame = 1 / 60.0f;
constexpr float patience = 30, longestMatch = 300;
constexpr double longestWay = 400;
constexpr double longestAnswer = 0.5;
// Drawing takes most of a frame's time, and a script looks at few of them.
constexpr int framesADrawing = 20;

using Words = std::vector<std::string>;

class Script {
public:
    Script(Application& game, std::atomic<bool>& closed, unsigned seed, bool hasServer)
        : game(game), closed(closed), seed(seed), hasServer(hasServer)
    {
        // A script's time runs faster than the world's: the next one on this phone goes on from
        // where this one ends.
        const double kept = std::atof(files().readBytes(clockFile).value_or("").c_str());
        startTime = std::max(secondsSince1970(), kept);
        setWallClock(startTime);
    }
    ~Script() { files().write(clockFile, std::to_string(secondsSince1970())); }
    Script(const Script&) = delete;
    Script& operator=(const Script&) = delete;

    // What went wrong; "" when nothing did.
    std::string run(const Words& words)
    {
        struct Step {
            const char* name;
            std::size_t least, most;
            std::string (Script::*run)(const Words&);
        };
        static const Step steps[] = {
            {"wait", 1, 1, &Script::wait},
            {"waitfor", 1, 2, &Script::waitfor},
            {"gone", 1, 2, &Script::gone},
            {"play", 1, 2, &Script::play},
            {"until", 2, 20, &Script::until},
            {"tap", 1, 2, &Script::tap},
            {"press", 1, 1, &Script::press},
            {"release", 1, 1, &Script::release},
            {"key", 1, 1, &Script::key},
            {"type", 1, 1, &Script::type},
            {"text", 2, 2, &Script::text},
            {"print", 1, 1, &Script::print},
            {"shot", 1, 1, &Script::shot},
            {"random", 1, 1, &Script::random},
            {"background", 0, 0, &Script::background},
            {"foreground", 0, 0, &Script::foreground},
            {"date", 2, 2, &Script::date},
        };
        for (const Step& step : steps) {
            if (words[0] != step.name)
                continue;
            const std::size_t count = words.size() - 1;
            if (count < step.least || count > step.most)
                return words[0] + (count < step.least ? " needs more words" : " takes fewer words");
            return closed ? "the game has closed itself" : (this->*step.run)(words);
        }
        return "no such step: " + words[0];
    }

    std::string turn(bool draws = false)
    {
        if (hasServer)
            waitForServer();
        Director& director = Director::get();
        ++frames;
        setWallClock(startTime + double(frames) / 60);
        draws = draws || frames % framesADrawing == 0;
        director.turn(frame, draws);
        if (!draws)
            return "";
        const std::string error = director.renderer().takeError();
        return error.empty() ? "" : "the graphics driver reports: " + error;
    }

private:
    static bool number(const std::string& word, float& value)
    {
        char rest = 0;
        return std::sscanf(word.c_str(), "%f%c", &value, &rest) == 1 && std::isfinite(value);
    }
    static bool seconds(const std::string& word, float& value)
    {
        return number(word, value) && value >= 0;
    }

    // Game time runs several times as fast as the server's thread. What a broken connection has
    // swallowed never comes, and is waited for once.
    void waitForServer()
    {
        const double end = monotonicSeconds() + longestAnswer;
        while (onTheWay != lost) {
            if (monotonicSeconds() > end)
                lost = onTheWay;
            std::this_thread::sleep_for(std::chrono::microseconds(20));
        }
    }

    // The phone's clock goes on from that moment.
    std::string date(const Words& words)
    {
        std::tm day{};
        if (!strptime((words[1] + " " + words[2]).c_str(), "%Y-%m-%d %H:%M", &day))
            return words[1] + " " + words[2] + " is no date and time";
        day.tm_isdst = -1;
        startTime = double(std::mktime(&day)) - double(frames) / 60;
        setWallClock(startTime + double(frames) / 60);
        return "";
    }

    std::string wait(const Words& words)
    {
        float length = 0;
        if (!seconds(words[1], length))
            return words[1] + " is no number of seconds";
        for (int left = int(std::lround(length / frame)); left > 0; --left)
            if (const std::string error = turn(); !error.empty())
                return error;
        return "";
    }

    std::string waitUntil(const Words& words, bool shown, float longest = patience,
                          MatchPlayer* player = nullptr)
    {
        if (words.size() > 2 && !seconds(words[2], longest))
            return words[2] + " is no number of seconds";
        const double end = monotonicSeconds() + double(longest);
        while ((findShown(words[1]) != nullptr) != shown) {
            if (monotonicSeconds() > end)
                return words[1] + (shown ? " did not appear" : " did not go away");
            if (player)
                player->play();
            if (const std::string error = turn(); !error.empty())
                return error;
        }
        return "";
    }
    std::string waitfor(const Words& words) { return waitUntil(words, true); }
    std::string gone(const Words& words) { return waitUntil(words, false); }
    std::string play(const Words& words)
    {
        MatchPlayer player(hands);
        return waitUntil(words, true, longestMatch, &player);
    }
    // The way may be long and differ with luck: matches lost or won, levels, pop-ups.
    std::string until(const Words& words)
    {
        constexpr int framesATap = 30;
        const double end = monotonicSeconds() + longestWay;
        MatchPlayer player(hands);
        for (int frame = 0; !findShown(words[1]); ++frame) {
            if (monotonicSeconds() > end)
                return words[1] + " did not appear";
            const auto next = std::find_if(words.begin() + 2, words.end(),
                                           [](const auto& name) { return findShown(name); });
            if (next == words.end())
                player.play();
            else if (frame % framesATap == 0)
                hands.tap(*next);
            if (const std::string error = turn(); !error.empty())
                return error;
        }
        return "";
    }

    std::string tap(const Words& words)
    {
        Vec2 place;
        if (words.size() == 3) {
            if (!number(words[1], place.x) || !number(words[2], place.y))
                return "no place: " + words[1] + " " + words[2];
            hands.tap(place);
            return turn();
        }
        if (const std::string error = press(words); !error.empty())
            return error;
        return release(words);
    }
    std::string press(const Words& words)
    {
        return hands.press(words[1]) ? turn() : words[1] + " is not to be seen, or pressed already";
    }
    std::string release(const Words& words)
    {
        return hands.release(words[1]) ? turn() : words[1] + " is not pressed";
    }

    std::string key(const Words& words)
    {
        if (words[1] != "back")
            return "no such key: " + words[1];
        Director::get().input().key(Key::back, true);
        Director::get().input().key(Key::back, false);
        return turn();
    }

    std::string type(const Words& words)
    {
        if (!Director::get().input().getTextTarget())
            return "no field takes words now";
        Director::get().input().text(words[1].c_str());
        return turn();
    }

    static const std::string* textOf(Node* node)
    {
        if (auto* text = dynamic_cast<Text*>(node))
            return &text->getString();
        if (auto* button = dynamic_cast<Button*>(node))
            return &button->getTitleText();
        if (auto* field = dynamic_cast<TextField*>(node))
            return &field->getString();
        return nullptr;
    }
    std::string text(const Words& words)
    {
        Node* node = findShown(words[1]);
        const std::string* shown = node ? textOf(node) : nullptr;
        if (!shown)
            return words[1] + (node ? " shows no words" : " is not to be seen");
        return *shown == words[2] ? "" : words[1] + " shows \"" + *shown + "\"";
    }
    std::string print(const Words& words)
    {
        Node* node = findShown(words[1]);
        const std::string* shown = node ? textOf(node) : nullptr;
        if (!shown)
            return words[1] + (node ? " shows no words" : " is not to be seen");
        std::printf("%s\n", shown->c_str());
        std::fflush(stdout);
        return "";
    }

    std::string shot(const Words& words)
    {
        if (const std::string error = turn(true); !error.empty())
            return error;
        return Director::get().renderer().savePng(words[1]) ? "" : "cannot write " + words[1];
    }

    std::string random(const Words& words)
    {
        float length = 0;
        if (!seconds(words[1], length))
            return words[1] + " is no number of seconds";
        RandomPlayer player(
            game, seed, [this] { return turn(); }, [this] { return closed.exchange(false); });
        return player.play(int(std::lround(length / frame)));
    }

    std::string background(const Words&)
    {
        game.enteredBackground();
        return turn();
    }
    std::string foreground(const Words&)
    {
        game.enteringForeground();
        return turn();
    }

    Application& game;
    std::atomic<bool>& closed;
    const unsigned seed;
    const bool hasServer;
    int lost = 0;
    Hands hands;
    const std::string clockFile = files().writableFolder() + "clock";
    double startTime = 0;
    std::int64_t frames = 0;
};

// Words stand apart, or in double quotes; # starts a comment. False for a quote without its end.
bool split(const std::string& line, Words& words)
{
    for (std::size_t i = 0; i < line.size();) {
        if (line[i] == ' ' || line[i] == '\t' || line[i] == '\r') {
            ++i;
        } else if (line[i] == '#') {
            break;
        } else if (line[i] == '"') {
            std::string word;
            for (++i; i < line.size() && line[i] != '"'; ++i) {
                if (line[i] == '\\' && i + 1 < line.size()) {
                    ++i;
                    word += line[i] == 'n' ? '\n' : line[i];
                } else {
                    word += line[i];
                }
            }
            if (i++ == line.size())
                return false;
            words.push_back(word);
        } else {
            const std::size_t end = std::min(line.find_first_of(" \t\r", i), line.size());
            words.push_back(line.substr(i, end - i));
            i = end;
        }
    }
    return true;
}

} // namespace

bool drive(Application& game, const std::string& path, std::atomic<bool>& closed, unsigned seed,
           bool hasServer)
{
    std::ifstream lines(path);
    if (!lines) {
        std::fprintf(stderr, "%s: cannot be read\n", path.c_str());
        return false;
    }
    Script script(game, closed, seed, hasServer);
    const auto fail = [&path](int number, const std::string& error) {
        std::fflush(stdout);
        std::fprintf(stderr, "%s:%d: %s\n", path.c_str(), number, error.c_str());
        return false;
    };
    std::string line;
    int number = 0;
    while (std::getline(lines, line)) {
        ++number;
        Words words;
        std::string error;
        if (!split(line, words))
            error = "a quote has no end";
        else if (!words.empty())
            error = script.run(words);
        if (!error.empty())
            return fail(number, error);
    }
    // Errors since the last drawing count too.
    const std::string error = script.turn(true);
    return error.empty() || fail(number, error);
}
