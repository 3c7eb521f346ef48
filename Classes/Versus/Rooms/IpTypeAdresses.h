#pragma once

#include "Classes/SocketLib/LocalNetwork.h"

// One of this device's addresses, and what kind of network it belongs to.
struct IpTypeAdresses {
    // The higher one is preferred: a guest is more likely to be there.
    enum EN_IP_ADRESS_PRIORITY {
        other = -1,
        loopback,
        mobileData,
        tunnel,
        wifi,
        hotspot,
        wifiDirect
    };

    std::string ip, interfaceName;
    EN_IP_ADRESS_PRIORITY priority = other;
    int index = 0; // among those of its kind

    bool isUsableForLocalNetVersus() const { return priority >= wifi && !ip.empty(); }
    // Another Wi-Fi comes through the same interface, and gives another address.
    bool isSameNetwork(const IpTypeAdresses& than) const
    {
        return priority == than.priority && index == than.index && ip == than.ip;
    }

    // The best for a match with a phone nearby; an empty one when there is none at all.
    static IpTypeAdresses choose(const std::vector<LocalNetwork::Interface>& interfaces);
};
