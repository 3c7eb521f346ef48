#pragma once

#include "engine/host/HostCalls.h"
#include "engine/scene/Node.h"
#include "server/Sessions.h"
#include "tools/sessions/BadLine.h"

#include <map>
#include <memory>
#include <random>
#include <string>
#include <vector>

class AppDelegate;

namespace engine {
class Button;
} // namespace engine

// What the game shows the player as his, by name.
using Belongings = std::map<std::string, std::string>;
Belongings lookAtBelongings();
// What changed, a line each.
std::string difference(const Belongings& before, const Belongings& after);

// Somebody who plays the real game without a picture, and a server in the same process. What both
// keep lies in the folder, so that another sitting can go on there. One at a time.
class Sitting {
public:
    static constexpr double noon = 1'700'020'800;

    // `phone` stands in for the host activity; null for one that is connected and no more.
    Sitting(const std::string& folder, unsigned seed, double time = noon,
            std::unique_ptr<engine::Host> phone = nullptr);
    ~Sitting();
    Sitting(const Sitting&) = delete;

    int draw(int below) { return int(luck() % unsigned(below)); }
    void turn();
    void wait(double seconds);
    double now() const;
    // The game is closed, and opened again after that time.
    void leaveFor(double seconds);
    // The process will end then, without a word to anybody.
    void endAfter(double seconds) { lastFrame = frames + long(seconds * 60); }

    template <class Layer> static Layer* shown()
    {
        return dynamic_cast<Layer*>(
            findInScene([](engine::Node* node) { return dynamic_cast<Layer*>(node) != nullptr; }));
    }
    // Those that can be tapped, but for what covers them.
    static void collectButtons(engine::Node* node, std::vector<engine::Button*>& buttons);
    void tap(engine::Node* node);
    // Taps one of the buttons of the pop-up on top, as somebody does who wants to go on.
    void answerPopUps();
    bool reachMenu();
    void startAnew();
    // Until nothing is on its way any more, over a line that works.
    bool settle();

    // The server's side of a ranked match.
    void playMatch();

    std::unique_ptr<server::Database> database;
    std::unique_ptr<server::Sessions> sessions;
    std::unique_ptr<BadLine> line;

private:
    static engine::Node* findInScene(bool (*wanted)(engine::Node* node));

    std::mt19937 luck;
    double start;
    std::unique_ptr<AppDelegate> game;
    long frames = 0, lastFrame = -1;
};
