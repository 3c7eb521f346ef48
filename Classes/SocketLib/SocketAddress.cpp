#include "Classes/SocketLib/SocketAddress.h"

#include <arpa/inet.h>
#include <netdb.h>

#include <cstring>

SocketAddress::SocketAddress() : SocketAddress(INADDR_ANY, 0) {}

SocketAddress::SocketAddress(const char* dotted, unsigned short port)
    : SocketAddress(INADDR_ANY, port)
{
    inet_pton(AF_INET, dotted, &record.sin_addr);
}

SocketAddress::SocketAddress(unsigned int address, unsigned short port)
{
    record.sin_family = AF_INET;
    record.sin_port = htons(port);
    record.sin_addr.s_addr = htonl(address);
}

SocketAddress::SocketAddress(const sockaddr& other)
{
    std::memcpy(&record, &other, sizeof record);
}

std::shared_ptr<SocketAddress> SocketAddress::createFromString(const std::string& hostAndPort)
{
    const std::size_t colon = hostAndPort.rfind(':');
    const std::string host = hostAndPort.substr(0, colon);
    const std::string port = colon == std::string::npos ? "0" : hostAndPort.substr(colon + 1);
    addrinfo wanted{};
    wanted.ai_family = AF_INET;
    addrinfo* found = nullptr;
    if (getaddrinfo(host.c_str(), port.c_str(), &wanted, &found) != 0)
        return nullptr;
    const std::unique_ptr<addrinfo, void (*)(addrinfo*)> results(found, freeaddrinfo);
    while (found && !found->ai_addr)
        found = found->ai_next;
    return found ? std::make_shared<SocketAddress>(*found->ai_addr) : nullptr;
}

std::string SocketAddress::getIpString() const
{
    char text[INET_ADDRSTRLEN] = {};
    inet_ntop(AF_INET, &record.sin_addr, text, sizeof text);
    return text;
}

unsigned short SocketAddress::getPort() const
{
    return ntohs(record.sin_port);
}

SocketAddress SocketAddress::withPort(unsigned short port) const
{
    return {ntohl(record.sin_addr.s_addr), port};
}

bool SocketAddress::operator==(const SocketAddress& other) const
{
    return record.sin_port == other.record.sin_port &&
           record.sin_addr.s_addr == other.record.sin_addr.s_addr;
}
