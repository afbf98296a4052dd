#pragma once

#include "base/ByteView.h"

namespace Engine {

class UdpError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

struct Datagram {
    std::vector<uint8_t> bytes;
    std::string sender; // "10.0.0.1:123"
};

// Exchanges datagrams with one peer over IPv4. The calls wait, so they belong on a worker; `Close` may come
// from any thread. What the system reports as failed throws a UdpError.
class UdpSocket {
public:
    UdpSocket();
    UdpSocket(const UdpSocket&) = delete;
    ~UdpSocket();

    // Finds the host by name or number. From then on only its datagrams arrive.
    void Connect(const std::string& host, uint16_t port);

    // Whether it arrives is never certain.
    void Send(ByteView bytes);

    // None when the time is up or the socket is closed. It may already wait before `Connect`.
    std::optional<Datagram> Receive(double seconds);

    void Close();

private:
    int _socket;
    int _closing; // becomes readable with `Close`
};

}
