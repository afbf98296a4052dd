/*
 * Pairs a non-blocking IPv4 datagram socket with an eventfd that signals closing. Connecting fixes
 * the peer, so sending needs no address. Receiving polls both descriptors, which lets a close from
 * another thread end the wait. Negative results of the socket calls become a UdpError.
 */
#include "engine/net/UdpSocket.h"

#include <cerrno>
#include <system_error>

#include <arpa/inet.h>
#include <netdb.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>

namespace Engine {

static ssize_t Expect(ssize_t result, std::string_view attempt)
{
    // Zero is no failure: an empty datagram is received with size 0.
    if (result < 0)
        throw UdpError(fmt::format("cannot {}: {}", attempt, std::system_category().message(errno)));
    return result;
}

static sockaddr_in Resolve(const std::string& host, uint16_t port)
{
    addrinfo wanted{.ai_family = AF_INET, .ai_socktype = SOCK_DGRAM};
    addrinfo* found = nullptr;
    // getaddrinfo returns its own error code instead of relying on errno, hence no Expect here.
    if (int error = getaddrinfo(host.c_str(), nullptr, &wanted, &found))
        throw UdpError(fmt::format("cannot find the host '{}': {}", host, gai_strerror(error)));

    // Copied out before freeaddrinfo releases the list.
    auto address = *reinterpret_cast<sockaddr_in*>(found->ai_addr);
    address.sin_port = htons(port);
    freeaddrinfo(found);
    return address;
}

UdpSocket::UdpSocket()
    : _socket(
          int(Expect(socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0), "open a UDP socket"))),
      _closing(eventfd(0, EFD_CLOEXEC))
{}

UdpSocket::~UdpSocket()
{
    close(_socket);
    close(_closing);
}

void UdpSocket::Connect(const std::string& host, uint16_t port)
{
    sockaddr_in address = Resolve(host, port);
    Expect(connect(_socket, reinterpret_cast<sockaddr*>(&address), sizeof(address)), "connect a UDP socket");
}

void UdpSocket::Send(ByteView bytes)
{
    Expect(send(_socket, bytes.data(), bytes.size(), 0), "send a datagram");
}

std::optional<Datagram> UdpSocket::Receive(double seconds)
{
    pollfd waits[] = {{_socket, POLLIN, 0}, {_closing, POLLIN, 0}};
    // Negative times become 0, as poll would take -1 for endless; the cap of 1e6 seconds gives 1e9
    // milliseconds, which still fits an int.
    int ready = int(Expect(poll(waits, 2, int(std::clamp(seconds, 0., 1e6) * 1000)), "wait for a datagram"));
    if (ready == 0 || waits[1].revents)
        return std::nullopt;

    // More than an IPv4 datagram can carry, so none is cut off.
    Datagram datagram{.bytes = std::vector<uint8_t>(65536)};
    sockaddr_in sender{};
    socklen_t size = sizeof(sender);
    datagram.bytes.resize(Expect(recvfrom(_socket, datagram.bytes.data(), datagram.bytes.size(), 0,
                                     reinterpret_cast<sockaddr*>(&sender), &size),
        "receive a datagram"));
    char host[INET_ADDRSTRLEN];
    datagram.sender = fmt::format(
        "{}:{}", inet_ntop(AF_INET, &sender.sin_addr, host, sizeof(host)), ntohs(sender.sin_port));
    return datagram;
}

void UdpSocket::Close()
{
    // The counter is not read back, so each later Receive returns none at once, even with
    // datagrams waiting.
    eventfd_write(_closing, 1);
}

}
