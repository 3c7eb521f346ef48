#pragma once

#include <string>

// Each plays so many for a seed, and gives what went wrong: "" for nothing.
std::string playTournaments(unsigned seed, int count);
std::string playWorldCups(unsigned seed, int count);
