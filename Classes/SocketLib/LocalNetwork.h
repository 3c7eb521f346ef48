#pragma once

#include <functional>
#include <string>
#include <vector>

// Where this device stands in the networks around it. A phone asks the system; a desktop, on which
// several games may run, says it itself.
struct LocalNetwork {
    struct Interface {
        std::string name, ip;
    };
    std::vector<Interface> interfaces;
    std::string announceTo = "255.255.255.255";
    // Other games run on this machine: each one calls from its own address.
    bool isShared = false;
    // Hears only games on this machine whose addresses differ from its own in the last number
    bool staysHome = false;

    static LocalNetwork get();
    static LocalNetwork askSystem();
    static void setSource(std::function<LocalNetwork()> source);

    // The own address on the way to a far one, to which nothing is sent; "" without a way.
    static std::string getLocalIpString(const std::string& farAddress);
};
