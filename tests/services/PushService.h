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

    void Push(const List<NotifyMessage>& messages)
    {
        {
            std::lock_guard lock(_mutex);
            for (const NotifyMessage& message : messages) {
                if (message.Critical)
                    _unconfirmed[message.Id] = message;
            }
            PrepareWelcome();
        }
        Hub.Say(CallWith(messages));
    }

    LocalHub Hub;

private:
    static std::string CallWith(const List<NotifyMessage>& messages)
    {
        return fmt::format(R"({{"type":1,"target":"Update","arguments":[{}]}})"
                           "\x1E",
            ToJson(messages));
    }

    void PrepareWelcome()
    {
        List<NotifyMessage> messages{
            {.Scope = "greetings", .Type = "Welcome", .Payload = Json::Of(String("Nice to see you"))}};
        for (const auto& [id, message] : _unconfirmed)
            messages.push_back(message);
        Hub.SetWelcome("{}\x1E" + CallWith(messages));
    }

    LocalServer::Reply Answer(const LocalServer::Request& request)
    {
        if (request.path != "/v1/Updates/confirm")
            return {.status = 404};
        std::lock_guard lock(_mutex);
        for (const String& id : Json::Parse(request.body)["ids"].As<List<String>>())
            _unconfirmed.Remove(id);
        PrepareWelcome();
        return {.body = "{}"};
    }

    std::mutex _mutex;
    Map<String, NotifyMessage> _unconfirmed;

public:
    LocalServer Server{[this](const LocalServer::Request& request) { return Answer(request); }};
};

}
