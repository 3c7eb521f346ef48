#pragma once

#include <functional>
#include <random>
#include <set>
#include <string>
#include <vector>

namespace engine {
class Application;
class Node;
class Widget;
} // namespace engine

// A player who touches, drags, types and goes back at random, to find what no plan would: errors,
// and dead ends, which neither the back key nor any button leads out of. The same seed plays the
// same way.
class RandomPlayer {
public:
    // `turn` runs one frame and says what went wrong in it, or "". `left` tells once that the game
    // has closed itself, which is a way out too.
    RandomPlayer(engine::Application& game, unsigned seed, std::function<std::string()> turn,
                 std::function<bool()> left);

    // What went wrong; "" when nothing did.
    std::string play(int frames);

private:
    std::size_t any(std::size_t count) { return luck() % count; }
    void act();
    // Led to another screen before.
    bool isDoor(const engine::Node& widget) const;
    bool onlyDoors(const std::vector<engine::Widget*>& widgets) const;
    void tap(engine::Node& node);
    void goBack();
    std::string findWayOn();
    // Plays on until the screen offers something else; false when it doesn't.
    bool waitForOther(int frames);

    engine::Application& game;
    std::minstd_rand luck;
    std::function<std::string()> turn;
    std::function<bool()> left;
    std::string error, screen;
    bool fingersDown[2] = {};
    // What he touched last, by name, and what proved to be a door.
    std::string touched;
    std::set<std::string> doors;
    bool stays = true;
    int stretch = 0;
};
