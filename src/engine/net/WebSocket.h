#pragma once

#include "base/Task.h"
#include "engine/net/Url.h"
#include "engine/net/WebAnswer.h"

namespace Engine {

class SocketConnection;

class WebSocketError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// A connection for texts, with checked certificates for wss and https. What goes wrong fails the task with a
// WebSocketError, which never holds the address. Dropping the socket closes the connection without waiting,
// and its tasks end in silence.
class WebSocket : public Tracked {
public:
    WebSocket(const Url& url, WebHeaders headers);
    WebSocket(const WebSocket&) = delete;
    ~WebSocket() override;

    Task<void> Open();
    Task<void> Send(std::string text);
    Task<std::string> Receive(); // one at a time

private:
    std::shared_ptr<SocketConnection> _connection;
};

}
