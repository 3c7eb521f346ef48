#pragma once

#include "Classes/SocketLib/SocketAddress.h"

#include <vector>

// The system's IPv4 sockets. Whatever fails answers with the system's error number below 0. One
// thread may wait for bytes while another sends, or shuts the socket down, which ends the waiting.
class Socket {
public:
    ~Socket(); // closes it
    Socket(const Socket&) = delete;
    Socket& operator=(const Socket&) = delete;

    int Bind(const SocketAddress& address);
    bool SetReuseAddress(bool reuse);
    int SetNonBlockingMode(bool nonBlocking);
    void ShutDown(); // in both directions
    // Waits for something to read; false when the time is over.
    bool WaitToRead(int milliseconds) const;
    SocketAddress getOwnAddress() const;

protected:
    explicit Socket(int descriptor) : descriptor(descriptor) {}

    const int descriptor;
    friend class SocketUtil;
};

class TCPSocket : public Socket {
public:
    int Connect(const SocketAddress& address, int milliseconds);
    int Listen(int backlog = 32);
    // Empty when there is none
    std::shared_ptr<TCPSocket> Accept(SocketAddress& peer);
    // The number of bytes that the system took
    int Send(const void* data, std::size_t length);
    // 0 once the peer has closed the connection
    int Receive(void* data, std::size_t size);
    bool isClosedByPeer() const;

private:
    using Socket::Socket;
    friend class SocketUtil;
};

class UDPSocket : public Socket {
public:
    bool SetBroadcast(bool broadcast);
    // From now on it hears nobody else.
    int Connect(const SocketAddress& address);
    int SendTo(const void* data, std::size_t length, const SocketAddress& address);
    // Waits for one datagram. 0 for an empty one, too.
    int ReceiveFrom(void* data, std::size_t size, SocketAddress& sender);

private:
    using Socket::Socket;
    friend class SocketUtil;
};

using TCPSocketPtr = std::shared_ptr<TCPSocket>;
using UDPSocketPtr = std::shared_ptr<UDPSocket>;

class SocketUtil {
public:
    // Empty when the system refuses
    static TCPSocketPtr CreateTCPSocket();
    static UDPSocketPtr CreateUDPSocket();
    // For pings; only some may have one. What it receives begins with the IP header.
    static UDPSocketPtr CreateRawIcmpSocket();
    // Waits until some of these can be read, and gives them; none when the time is over.
    static std::vector<TCPSocketPtr> Select(const std::vector<TCPSocketPtr>& sockets,
                                            int milliseconds);
};
