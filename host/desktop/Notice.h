#pragma once

#include <string>

// Shows these words alone in the game's window, before the game itself begins. They are drawn with
// the game's own letters, as a desktop may have none for them. False: the window was closed.
bool showNotice(const std::string& words);
