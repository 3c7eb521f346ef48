#pragma once

#include <atomic>

namespace engine {

// What the game and a server inside the same program have sent each other and not yet received:
// texts, questions, and connections that open. The game's end counts all of them up when they leave
// and down when the main thread can have their answer; the server's end does the same the other way
// round. A script waits for them, so that it ends alike on every machine.
inline std::atomic<int> onTheWay = 0;

// Threads that play with other machines, whose time runs like the world's: while there are any, a
// script's time may not run faster.
inline std::atomic<int> threadsInRealTime = 0;

} // namespace engine
