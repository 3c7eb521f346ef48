#pragma once

#include <netinet/in.h>

#include <cstdint>
#include <memory>
#include <string>

// An IPv4 address with its port, in the system's own form.
class SocketAddress {
public:
    SocketAddress();
    // 0.0.0.0 when the text is no dotted address.
    SocketAddress(const char* dotted, unsigned short port);
    SocketAddress(unsigned int address, unsigned short port); // as numbers of this machine
    explicit SocketAddress(const sockaddr& record);

    // "host:port"; asks the system for the host's address. Empty when it has none.
    static std::shared_ptr<SocketAddress> createFromString(const std::string& hostAndPort);

    std::string getIpString() const;
    unsigned short getPort() const;
    SocketAddress withPort(unsigned short port) const;

    const sockaddr_in& GetAsSockAddrIn() const { return record; }
    sockaddr_in& GetAsSockAddrIn() { return record; }
    socklen_t GetSize() const { return sizeof record; }

    // Address and port
    bool operator==(const SocketAddress& other) const;

private:
    sockaddr_in record{};
};
