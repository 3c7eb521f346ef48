#pragma once

#include <string>
#include <unistd.h>

// The n-th phone's address on this machine. Programs that run beside this one have others, as the
// game's ports are always the same.
inline std::string phoneAddress(int n)
{
    const int process = getpid();
    return "127." + std::to_string(1 + process % 250) + "." + std::to_string(process / 250 % 250) +
           "." + std::to_string(n);
}
