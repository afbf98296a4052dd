#pragma once

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

namespace Engine {

// A socket on this machine's own loopback address.
class LocalSocket {
public:
    explicit LocalSocket(int socket = -1) : _socket(socket) {}
    LocalSocket(LocalSocket&& other) noexcept : _socket(std::exchange(other._socket, -1)) {}
    LocalSocket& operator=(LocalSocket&& other) noexcept
    {
        std::swap(_socket, other._socket);
        return *this;
    }
    ~LocalSocket()
    {
        if (_socket >= 0)
            close(_socket);
    }

    // Bound to a free port; `type` is SOCK_STREAM or SOCK_DGRAM.
    static LocalSocket Bind(int type)
    {
        LocalSocket bound(socket(AF_INET, type | SOCK_CLOEXEC, 0));
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        if (bind(bound._socket, reinterpret_cast<sockaddr*>(&address), sizeof(address)) != 0)
            throw std::runtime_error("no local port for a test");
        if (type == SOCK_STREAM)
            listen(bound._socket, 16);
        return bound;
    }

    int Handle() const { return _socket; }

    uint16_t Port() const
    {
        sockaddr_in address{};
        socklen_t size = sizeof(address);
        getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
        return ntohs(address.sin_port);
    }

    LocalSocket Accept() const { return LocalSocket(accept4(_socket, nullptr, nullptr, SOCK_CLOEXEC)); }
    bool IsOpen() const { return _socket >= 0; }

    // Ends waiting calls of other threads.
    void ShutDown() const { shutdown(_socket, SHUT_RDWR); }

    void Send(std::string_view bytes) const
    {
        while (!bytes.empty()) {
            ssize_t sent = send(_socket, bytes.data(), bytes.size(), MSG_NOSIGNAL);
            if (sent <= 0)
                return; // the client has left
            bytes.remove_prefix(sent);
        }
    }

    // Appends what arrives next; false at the end.
    bool Receive(std::string& bytes) const
    {
        char block[65536];
        ssize_t size = recv(_socket, block, sizeof(block), 0);
        if (size > 0)
            bytes.append(block, size);
        return size > 0;
    }

private:
    int _socket;
};

}
