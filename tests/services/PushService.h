#pragma once

#include "engine/net/LocalHub.h"
#include "sdk/notify/NotifyMessage.h"

namespace ZandorraSDK {

// Pushes messages to the game. It greets each client, and sends it the critical messages that nobody has
// confirmed.
class PushService {
public:
    PushService() { PrepareWelcome(); }

    std::string HubUrl() const { return Hub.Url("/hub/"); }
    std::string Url() const { return Server.Url("/v1/"); }

    void Push(const List<NotifyMessage>& messages);

    LocalHub Hub;

private:
    void PrepareWelcome();
    LocalServer::Reply Answer(const LocalServer::Request& request);

    std::mutex _mutex;
    Map<String, NotifyMessage> _unconfirmed;

public:
    LocalServer Server{[this](const LocalServer::Request& request) { return Answer(request); }};
};

}
