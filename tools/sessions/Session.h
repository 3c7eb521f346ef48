#pragma once

#include <string>

// Plays the game for a while with a server in the same process, over a line that fails as the seed
// has it: logging in, matches, purchases, leaving and coming back. Gives what went wrong, "" for
// nothing: the player got stuck, or what the game showed him was not what the server keeps.
std::string playSession(unsigned seed);
// The same with a server whose replies are often nonsense: nothing may crash or keep the player for
// ever.
std::string playHostileSession(unsigned seed);
