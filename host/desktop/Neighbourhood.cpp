#include "host/desktop/Neighbourhood.h"

#include "Classes/Core/Settings.h"
#include "engine/base/Log.h"
#include "host/desktop/Options.h"

namespace {

constexpr unsigned short claimPort = 61210;

// Where the machine's usual way leads; "" when it has no network.
std::string getMachineAddress()
{
    const std::string ip = LocalNetwork::getLocalIpString(getSetting("routeAddress"));
    if (!ip.empty() && !ip.starts_with("127."))
        return ip;
    for (const auto& known : LocalNetwork::askSystem().interfaces)
        if (!known.ip.starts_with("127."))
            return known.ip;
    return "";
}

} // namespace

Neighbourhood::Neighbourhood(const Options& options)
    : wanted(options.network), announceTo(options.announceTo), isDriven(!options.script.empty())
{
}

LocalNetwork Neighbourhood::get()
{
    const std::string now = wanted.empty() && !isDriven ? getMachineAddress() : "";
    if (own.empty() || now != machine) {
        machine = now;
        own = findAddress();
    }
    LocalNetwork network;
    // As a phone would call it
    network.interfaces = {{"wlan0", own}};
    if (!announceTo.empty())
        network.announceTo = announceTo;
    network.isShared = true;
    network.staysHome = isDriven;
    return network;
}

bool Neighbourhood::claim(const std::string& ip)
{
    claimed = SocketUtil::CreateUDPSocket();
    return claimed && claimed->Bind({ip.c_str(), claimPort}) == 0;
}

std::string Neighbourhood::findAddress()
{
    if (!wanted.empty()) {
        if (!claim(wanted))
            engine::log("%s is not this machine's, or another game has it", wanted.c_str());
        return wanted;
    }
    if (!machine.empty() && claim(machine))
        return machine;
    for (int last = 2; last < 255; ++last)
        if (const std::string ip = "127.0.0." + std::to_string(last); claim(ip))
            return ip;
    return "";
}
