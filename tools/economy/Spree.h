#pragma once

#include <string>

// A player who taps all over the shop, the dressing room, his chests, tasks, trophies and prizes,
// over a line that fails, and whose game ends at any moment, for several evenings in a row. Gives
// what went wrong, "" for nothing: a trade that wasn't fair, or a game and a server that don't
// agree afterwards. Each evening is a process of its own.
std::string playSpree(unsigned seed, bool tells = false);
