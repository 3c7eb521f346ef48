#include "Classes/SocketLib/LocalNetwork.h"

#include "Classes/SocketLib/SocketAddress.h"

#include <net/if.h>
#include <sys/ioctl.h>
#include <sys/socket.h>
#include <unistd.h>

#include <array>

namespace {

// A socket that is only asked about its surroundings
struct Probe {
    const int descriptor = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);

    Probe() = default;
    ~Probe() { close(descriptor); }
    Probe(const Probe&) = delete;
    Probe& operator=(const Probe&) = delete;
};

std::function<LocalNetwork()>& source()
{
    static std::function<LocalNetwork()> source = LocalNetwork::askSystem;
    return source;
}

} // namespace

LocalNetwork LocalNetwork::askSystem()
{
    LocalNetwork network;
    const Probe probe;
    std::array<ifreq, 16> entries{};
    ifconf list{};
    list.ifc_len = sizeof entries;
    list.ifc_req = entries.data();
    if (ioctl(probe.descriptor, SIOCGIFCONF, &list) < 0)
        return network;
    for (std::size_t i = 0; i < std::size_t(list.ifc_len) / sizeof(ifreq); ++i)
        if (entries[i].ifr_addr.sa_family == AF_INET)
            network.interfaces.push_back(
                {entries[i].ifr_name, SocketAddress(entries[i].ifr_addr).getIpString()});
    return network;
}

LocalNetwork LocalNetwork::get()
{
    return source()();
}

void LocalNetwork::setSource(std::function<LocalNetwork()> newSource)
{
    source() = newSource ? std::move(newSource) : askSystem;
}

std::string LocalNetwork::getLocalIpString(const std::string& farAddress)
{
    const Probe probe;
    const SocketAddress far(farAddress.c_str(), 7777);
    SocketAddress own;
    socklen_t size = own.GetSize();
    if (connect(probe.descriptor, reinterpret_cast<const sockaddr*>(&far.GetAsSockAddrIn()),
                far.GetSize()) < 0 ||
        getsockname(probe.descriptor, reinterpret_cast<sockaddr*>(&own.GetAsSockAddrIn()), &size) <
            0)
        return "";
    return own.getIpString();
}
