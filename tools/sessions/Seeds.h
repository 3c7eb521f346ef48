#pragma once

#include <functional>
#include <string>

// Plays each seed from the first on in a process of its own, several side by side, and tells of
// those whose answer names a problem. Answers how many went wrong.
unsigned playSeeds(unsigned first, unsigned count,
                   const std::function<std::string(unsigned seed)>& play);
