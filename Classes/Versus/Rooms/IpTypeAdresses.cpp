#include "Classes/Versus/Rooms/IpTypeAdresses.h"

#include <map>
#include <strings.h>

namespace {

IpTypeAdresses::EN_IP_ADRESS_PRIORITY getIpAdressPriority(const std::string& name)
{
    struct Kind {
        std::string prefix;
        IpTypeAdresses::EN_IP_ADRESS_PRIORITY priority;
    };
    static const Kind kinds[] = {
        {"wlan", IpTypeAdresses::wifi},      {"br", IpTypeAdresses::hotspot},
        {"p2p", IpTypeAdresses::wifiDirect}, {"rmnet", IpTypeAdresses::mobileData},
        {"tun", IpTypeAdresses::tunnel},     {"lo", IpTypeAdresses::loopback},
    };
    for (const Kind& kind : kinds)
        if (strncasecmp(name.c_str(), kind.prefix.c_str(), kind.prefix.size()) == 0)
            return kind.priority;
    return IpTypeAdresses::other;
}

} // namespace

IpTypeAdresses IpTypeAdresses::choose(const std::vector<LocalNetwork::Interface>& interfaces)
{
    IpTypeAdresses best;
    std::map<EN_IP_ADRESS_PRIORITY, int> counts;
    for (const auto& [name, ip] : interfaces) {
        const EN_IP_ADRESS_PRIORITY priority = getIpAdressPriority(name);
        const int index = counts[priority]++;
        if (priority >= best.priority)
            best = {ip, name, priority, index};
    }
    return best;
}
