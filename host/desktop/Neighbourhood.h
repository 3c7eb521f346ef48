#pragma once

#include "Classes/SocketLib/LocalNetwork.h"
#include "Classes/SocketLib/Sockets.h"

struct Options;

// Gives this game an address of its own among the games of this machine, as all of them use the
// same ports: the machine's address in its network for the first, 127.0.0.2 and so on for the
// others. It is chosen when somebody first asks, and kept until the machine changes its network.
// Games that play by a script stay on this machine, among those whose addresses begin like their
// own.
class Neighbourhood {
public:
    explicit Neighbourhood(const Options& options);

    LocalNetwork get();

private:
    bool claim(const std::string& ip);
    std::string findAddress();

    const std::string wanted, announceTo;
    const bool isDriven;
    UDPSocketPtr claimed;
    std::string machine, own;
};
