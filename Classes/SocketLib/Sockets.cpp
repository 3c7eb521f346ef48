#include "Classes/SocketLib/Sockets.h"

#include <fcntl.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>

namespace {

int result(ssize_t answer)
{
    return answer < 0 ? -errno : int(answer);
}

const sockaddr* asSystem(const SocketAddress& address)
{
    return reinterpret_cast<const sockaddr*>(&address.GetAsSockAddrIn());
}

int waitFor(pollfd* sockets, std::size_t count, int milliseconds)
{
    int ready = 0;
    do
        ready = poll(sockets, nfds_t(count), milliseconds);
    while (ready < 0 && errno == EINTR);
    return ready;
}

} // namespace

Socket::~Socket()
{
    close(descriptor);
}

int Socket::Bind(const SocketAddress& address)
{
    return result(bind(descriptor, asSystem(address), address.GetSize()));
}

bool Socket::SetReuseAddress(bool reuse)
{
    const int value = reuse;
    return setsockopt(descriptor, SOL_SOCKET, SO_REUSEADDR, &value, sizeof value) == 0;
}

int Socket::SetNonBlockingMode(bool nonBlocking)
{
    const int flags = fcntl(descriptor, F_GETFL);
    return result(
        fcntl(descriptor, F_SETFL, nonBlocking ? flags | O_NONBLOCK : flags & ~O_NONBLOCK));
}

void Socket::ShutDown()
{
    shutdown(descriptor, SHUT_RDWR);
}

bool Socket::WaitToRead(int milliseconds) const
{
    pollfd waiting{descriptor, POLLIN, 0};
    return waitFor(&waiting, 1, milliseconds) > 0;
}

SocketAddress Socket::getOwnAddress() const
{
    SocketAddress address;
    socklen_t size = address.GetSize();
    getsockname(descriptor, reinterpret_cast<sockaddr*>(&address.GetAsSockAddrIn()), &size);
    return address;
}

int TCPSocket::Connect(const SocketAddress& address, int milliseconds)
{
    SetNonBlockingMode(true);
    int error = result(connect(descriptor, asSystem(address), address.GetSize()));
    if (error == -EINPROGRESS) {
        pollfd waiting{descriptor, POLLOUT, 0};
        socklen_t size = sizeof error;
        if (waitFor(&waiting, 1, milliseconds) <= 0)
            return -ETIMEDOUT;
        if (getsockopt(descriptor, SOL_SOCKET, SO_ERROR, &error, &size) < 0)
            return -errno;
        error = -error;
    }
    SetNonBlockingMode(false);
    return error;
}

int TCPSocket::Listen(int backlog)
{
    return result(listen(descriptor, backlog));
}

TCPSocketPtr TCPSocket::Accept(SocketAddress& peer)
{
    socklen_t size = peer.GetSize();
    const int accepted =
        accept(descriptor, reinterpret_cast<sockaddr*>(&peer.GetAsSockAddrIn()), &size);
    return accepted < 0 ? nullptr : TCPSocketPtr(new TCPSocket(accepted));
}

int TCPSocket::Send(const void* data, std::size_t length)
{
    // A closed connection is an answer, and no reason to end the program.
    return result(send(descriptor, data, length, MSG_NOSIGNAL));
}

int TCPSocket::Receive(void* data, std::size_t size)
{
    return result(recv(descriptor, data, size, 0));
}

bool TCPSocket::isClosedByPeer() const
{
    char byte = 0;
    const ssize_t length = recv(descriptor, &byte, 1, MSG_PEEK | MSG_DONTWAIT);
    return length == 0 || (length < 0 && errno != EAGAIN);
}

bool UDPSocket::SetBroadcast(bool broadcast)
{
    const int value = broadcast;
    return setsockopt(descriptor, SOL_SOCKET, SO_BROADCAST, &value, sizeof value) == 0;
}

int UDPSocket::Connect(const SocketAddress& address)
{
    return result(connect(descriptor, asSystem(address), address.GetSize()));
}

int UDPSocket::SendTo(const void* data, std::size_t length, const SocketAddress& address)
{
    return result(sendto(descriptor, data, length, 0, asSystem(address), address.GetSize()));
}

int UDPSocket::ReceiveFrom(void* data, std::size_t size, SocketAddress& sender)
{
    socklen_t addressSize = sender.GetSize();
    const int length =
        result(recvfrom(descriptor, data, size, 0,
                        reinterpret_cast<sockaddr*>(&sender.GetAsSockAddrIn()), &addressSize));
    return length == -EAGAIN ? 0 : length;
}

TCPSocketPtr SocketUtil::CreateTCPSocket()
{
    const int made = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, IPPROTO_TCP);
    return made < 0 ? nullptr : TCPSocketPtr(new TCPSocket(made));
}

UDPSocketPtr SocketUtil::CreateUDPSocket()
{
    const int made = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, IPPROTO_UDP);
    return made < 0 ? nullptr : UDPSocketPtr(new UDPSocket(made));
}

UDPSocketPtr SocketUtil::CreateRawIcmpSocket()
{
    const int made = socket(AF_INET, SOCK_RAW | SOCK_CLOEXEC, IPPROTO_ICMP);
    return made < 0 ? nullptr : UDPSocketPtr(new UDPSocket(made));
}

std::vector<TCPSocketPtr> SocketUtil::Select(const std::vector<TCPSocketPtr>& sockets,
                                             int milliseconds)
{
    std::vector<pollfd> waiting;
    for (const auto& socket : sockets)
        waiting.push_back({socket->descriptor, POLLIN, 0});
    std::vector<TCPSocketPtr> ready;
    if (waitFor(waiting.data(), waiting.size(), milliseconds) > 0)
        for (std::size_t i = 0; i < sockets.size(); ++i)
            if (waiting[i].revents)
                ready.push_back(sockets[i]);
    return ready;
}
