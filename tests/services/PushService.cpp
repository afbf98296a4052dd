/*
 * Sends messages through the hub and keeps the critical ones until the game confirms them by HTTP.
 * Push and Answer change that store under the mutex and then rebuild the welcome, so a new client
 * gets what is still open.
 */
#include "services/PushService.h"

namespace ZandorraSDK {

static std::string CallWith(const List<NotifyMessage>& messages)
{
    return fmt::format(R"({{"type":1,"target":"Update","arguments":[{}]}})"
                       "\x1E",
        ToJson(messages));
}

void PushService::Push(const List<NotifyMessage>& messages)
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

void PushService::PrepareWelcome()
{
    List<NotifyMessage> messages{
        {.Scope = "greetings", .Type = "Welcome", .Payload = Json::Of(String("Nice to see you"))}};
    for (const auto& [id, message] : _unconfirmed)
        messages.push_back(message);
    // In SignalR's JSON protocol the empty object accepts the handshake, so it must come first,
    // and 0x1E ends each record.
    Hub.SetWelcome("{}\x1E" + CallWith(messages));
}

LocalServer::Reply PushService::Answer(const LocalServer::Request& request)
{
    if (request.path != "/v1/Updates/confirm")
        return {.status = 404};
    std::lock_guard lock(_mutex);
    for (const String& id : Json::Parse(request.body)["ids"].As<List<String>>())
        _unconfirmed.Remove(id);
    PrepareWelcome();
    return {.body = "{}"};
}

}
