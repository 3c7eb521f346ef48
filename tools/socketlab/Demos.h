#pragma once

#include "Classes/SocketLib/SocketAddress.h"

#include <span>
#include <string>

// Where a demonstration's two ends meet, and the file for those that want one.
struct Meeting {
    SocketAddress place;
    std::string file = "";
};

// Something that the socket library can do, as small as it gets.
struct Demo {
    const char* name;
    const char* shows;
    void (*serve)(const Meeting&); // until the program ends
    bool (*visit)(const Meeting&); // false: something else came back than should
};

std::span<const Demo> getDemos();
