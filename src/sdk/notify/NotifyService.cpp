/*
 * Keeps the hub connection open and turns what arrives on it into batches for the containers.
 * OnHubMessage reads lists of messages from invocations, Deliver drops duplicates and groups the
 * rest by scope, and the containers pass their batches to the handlers. A changed server reopens
 * the connection; a changed player empties the containers and the remembered ids.
 */
#include "sdk/notify/NotifyService.h"

#include "base/Delay.h"
#include "base/Text.h"
#include "engine/net/Url.h"
#include "sdk/notify/NotifyConfirmationService.h"

namespace ZandorraSDK {

static constexpr const char* category = "NOTIFY";

static constexpr GameServiceInfo hubInfo{"Notify", "1.1.1", &KitHosts::Hub};

static constexpr double secondsBetweenAttempts = 1;

static std::string ScopeOf(NotifyServiceType service)
{
    return ToLower(NameOf(service));
}

// The address is a function, so the hub gets the current token whenever it asks. An encoded
// message ends with the ASCII record separator 0x1E, and the delay does not grow with the number
// of attempts.
NotifyService::NotifyService()
    : _hub({
          .address = [this] { return HubAddress(); },
          .encode = [](const HubMessage& message) { return ToJson(message) + "\x1E"; },
          .decode = [](std::string_view text) { return FromJson<HubMessage>(text); },
          .retryDelay = [](int32_t) { return secondsBetweenAttempts; },
      })
{}

void NotifyService::Initialize()
{
    Manager::Initialize();
    // Listeners need not tell a first connection from a regained one: both raise CONNECTED.
    for (Event<>* event : {&_hub.CONNECTED, &_hub.RECONNECTED})
        event->Add(this, &NotifyService::OnConnected);
    _hub.RECONNECTING.Add(this, [this](const std::string& reason) {
        ZandorraDebug::LogDebug(category, "Error: {}", reason);
        OnDisconnected();
    });
    _hub.CLOSED.Add(this, &NotifyService::OnHubClosed);
    _hub.MESSAGE.Add(this, &NotifyService::OnHubMessage);
    _management->SERVER_CHANGED.Add(this, &NotifyService::ForceReinit);
    _management->PLAYER_CHANGED.Add(this, &NotifyService::Reset);
}

void NotifyService::ForceReinit()
{
    _hub.Close();
    if (!_management->Server(hubInfo).address.empty())
        _hub.Start();
}

HubOptions::Address NotifyService::HubAddress() const
{
    KitServer server = _management->Server(hubInfo);
    return {
        server.address + "updates?access_token=" + EscapeUrlData(_management->ServerToken()), server.headers};
}

void NotifyService::OnConnected()
{
    ZandorraDebug::LogDebug(category, "Connected");
    CONNECTED.Invoke();
}

void NotifyService::OnDisconnected()
{
    ZandorraDebug::LogDebug(category, "Reconnecting");
    DISCONNECTED.Invoke();
}

// The server has closed the connection for good, but the game needs it.
void NotifyService::OnHubClosed()
{
    DelayReal(&_hub, secondsBetweenAttempts, [this] { _hub.Start(); });
    OnDisconnected();
}

void NotifyService::Reset()
{
    // The containers themselves stay, since callers may hold pointers to them and handlers are
    // subscribed there.
    _handledIds.clear();
    for (const auto& [scope, container] : _containers)
        container->Reset();
}

void NotifyService::OnHubMessage(const HubMessage& message)
{
    for (const Json& argument : message.Arguments) {
        // Arguments that are not JSON arrays are passed over. The try stands inside the loop, so
        // an unreadable argument does not stop the next ones.
        if (message.Type != HubMessageType::Invocation || !argument.Text().starts_with('['))
            continue;
        try {
            Deliver(argument.As<List<NotifyMessage>>());
        } catch (const JsonError& error) {
            ZandorraDebug::LogError(category, "Messages that can't be read: {}", error.what());
        }
    }
}

// Gives each scope its messages in one go.
void NotifyService::Deliver(const List<NotifyMessage>& messages)
{
    Map<String, List<NotifyMessage>> scopes;
    for (const NotifyMessage& message : messages) {
        ZandorraDebug::LogDebug(category, "message id={}, scope={}, type={}, critical={}, time={}",
            message.Id, message.Scope, message.Type, message.Critical, message.Timestamp);
        // The insertion fails for an id seen before, so a message sent again is not delivered
        // twice. Messages without an id can't be told apart and go through.
        if (!message.Id.empty() && !_handledIds.insert(message.Id).second)
            ZandorraDebug::LogWarning(category, "Skipping duplicate for message {}", message.Id);
        else if (message.Scope.empty())
            ZandorraDebug::LogWarning(category, "Empty scope for message {}", message.Id);
        else
            scopes[message.Scope].push_back(message);
    }
    // A batch keeps the order of arrival: with the scopes a, b, a, the container of a receives the
    // first and third message together. ContainerOf also makes containers that nobody has asked
    // for yet, so critical messages can wait in them.
    for (const auto& [scope, batch] : scopes)
        ContainerOf(scope).Receive(batch);
}

NotifyMessagesContainer* NotifyService::GetContainer(std::string_view scope)
{
    // Callers must expect null: "profiles" is refused, as it equals the lower-case name of a kit
    // service.
    for (NotifyServiceType service : EnumValues<NotifyServiceType>()) {
        if (ScopeOf(service) == scope) {
            ZandorraDebug::LogError(category, "{} is internal scope!", scope);
            return nullptr;
        }
    }
    return &ContainerOf(std::string(scope));
}

NotifyMessagesContainer& NotifyService::GetContainer(NotifyServiceType service)
{
    return ContainerOf(ScopeOf(service));
}

NotifyMessagesContainer& NotifyService::ContainerOf(const std::string& scope)
{
    // A new scope first gets an empty pointer, which is filled below. Containers lie on the heap
    // and are not removed, so pointers to them last as long as the service.
    auto& container = _containers[scope];
    if (!container)
        container = std::make_unique<NotifyMessagesContainer>(scope, &*_confirmations);
    return *container;
}

// The target is taken by value because the coroutine still needs it after the wait. Errors other
// than WebSocketError reach the caller.
Task<bool> NotifyService::Send(std::string target, List<Json> arguments)
{
    try {
        co_await _hub.Send(target, std::move(arguments));
        ZandorraDebug::LogDebug(category, "Send {}: success", target);
        co_return true;
    } catch (const WebSocketError& error) {
        ZandorraDebug::LogDebug(category, "Send {}: error {}", target, error.what());
        co_return false;
    }
}

}
