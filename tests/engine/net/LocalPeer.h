#pragma once

#include "engine/net/LocalSocket.h"

#include <mutex>
#include <thread>

namespace Engine {

// A small UDP server for tests: it keeps what it gets and answers as its handler says. An empty answer is not
// sent.
class LocalPeer {
public:
    using Handler = std::function<std::string(const std::string& message)>;

    explicit LocalPeer(Handler handler) : _handler(std::move(handler)), _thread([this] { Run(); }) {}
    ~LocalPeer()
    {
        _socket.ShutDown();
        _thread.join();
    }

    uint16_t Port() const { return _socket.Port(); }

    std::vector<std::string> Messages() const
    {
        std::lock_guard lock(_mutex);
        return _messages;
    }

    // To whoever sent the last message.
    void Send(std::string_view bytes)
    {
        std::lock_guard lock(_mutex);
        sendto(_socket.Handle(), bytes.data(), bytes.size(), 0, reinterpret_cast<sockaddr*>(&_client),
            sizeof(_client));
    }

private:
    void Run()
    {
        char bytes[65536];
        sockaddr_in client{};
        socklen_t size = sizeof(client);
        for (;;) {
            ssize_t count = recvfrom(
                _socket.Handle(), bytes, sizeof(bytes), 0, reinterpret_cast<sockaddr*>(&client), &size);
            if (count <= 0)
                return;
            std::string message(bytes, count);
            {
                std::lock_guard lock(_mutex);
                _client = client;
                _messages.push_back(message);
            }
            if (std::string answer = _handler(message); !answer.empty())
                Send(answer);
        }
    }

    Handler _handler;
    LocalSocket _socket = LocalSocket::Bind(SOCK_DGRAM);
    mutable std::mutex _mutex;
    std::vector<std::string> _messages;
    sockaddr_in _client{};
    std::thread _thread; // last: it uses all of the above
};

}
