#pragma once

#include "engine/base/Geometry.h"

#include <optional>
#include <string>

// What the command line asks for.
struct Options {
    // A script that plays the game off screen; "" for a window.
    std::string script;
    // The writable folder
    std::string data;
    engine::Size size{1280, 720};
    std::optional<unsigned> seed;
    // Its code; "" for the one that phones start in
    std::string language;
    // Rewarded videos count as watched and purchases as paid, without either.
    bool grants = false;
    // The main menu leads to the developers' tools.
    bool developer = false;
    // The game's server: an address, or "none"; "" for one of this program's own.
    std::string server;
    // What a new player has there, as JSON
    std::string player;
    // What goes wrong on purpose with the program's own server
    std::string faults;
    // The player's social account; "" for one of this phone's own, and a login as before.
    std::string account;
    // This game's address among phones nearby, and where its rooms are announced; "" for the usual
    std::string network, announceTo;
    // Where matches between two phones are written down; "" for nowhere
    std::string matchLog;
    // The port of a server alone, without a game; 0 for a game.
    int servedPort = 0;
};

// Empty, with a line on what is wrong, when the command line can't be read.
std::optional<Options> readOptions(int count, char** words);
