#pragma once

#include <functional>

// The chest that some levels bring. The match that brings a new level notes it in its own message,
// so that it isn't lost with a game that ends before it is open.
class LevelChest {
public:
    static void note(int level);
    static int getNoted(); // -1 without one
    static void open(int chest, const std::function<void()>& closed,
                     const std::function<void(bool success)>& done);
};
