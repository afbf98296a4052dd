#pragma once

#include "base/Event.h"
#include "base/Json.h"
#include "base/Record.h"
#include "engine/net/WebSocket.h"

namespace Engine {

enum class HubMessageType : int32_t {
    Invocation = 1,
    StreamItem,
    Completion,
    StreamInvocation,
    CancelInvocation,
    Ping,
    Close,
};

// What travels on a hub connection, in either direction.
struct HubMessage : Record {
    HubMessageType Type = HubMessageType::Invocation;
    String Target;
    List<Json> Arguments;
    String Error;
    std::optional<bool> AllowReconnect;

    FIELDS(Record, FIELD(Type, "type"), FIELD(Target, "target", leftOutWhenNull),
        FIELD(Arguments, "arguments", leftOutWhenNull), FIELD(Error, "error", leftOutWhenNull),
        FIELD(AllowReconnect, "allowReconnect", leftOutWhenNull))
};

// The user of a hub connection decides these.
struct HubOptions {
    struct Address {
        std::string url;
        WebHeaders headers;
    };
    std::function<Address()> address; // asked before each attempt

    // A message as it travels: its JSON, and for sending the byte 0x1E behind it.
    std::function<std::string(const HubMessage&)> encode;
    std::function<HubMessage(std::string_view)> decode;

    // Seconds until the next attempt, after so many failed ones. None gives up.
    std::function<std::optional<double>(int32_t failures)> retryDelay;
};

enum class HubState { Closed, Connecting, Connected, Reconnecting };

// Keeps a connection open over which a server calls functions by name, in the JSON hub protocol. All events
// come on the main thread, and none after `Close` or the destruction, which both may happen inside of them.
class HubClient : public Tracked {
public:
    explicit HubClient(HubOptions options) : _options(std::move(options)) {}
    HubClient(const HubClient&) = delete;

    // Both return at once.
    void Start();
    void Close();

    HubState State() const { return _state; }

    // Calls a function of the server, which answers nothing. Fails at once without a connection, and when
    // that is lost before all is sent.
    Task<void> Send(std::string target, List<Json> arguments);

    Event<> CONNECTED;
    Event<std::string> RECONNECTING; // why the connection is lost, or the first attempt has failed
    Event<> RECONNECTED;
    Event<> CLOSED;            // the server wants no more
    Event<std::string> FAILED; // no attempt is left; says why the last one failed
    Event<const HubMessage&> MESSAGE;

private:
    Task<void> Run();
    void BeginTalk(std::string_view text);
    void Take(std::string_view text);
    void Take(const HubMessage& message);

    // Raises it in a later step of the frame, where a handler may do what it likes with this client.
    template <class Event, class... Args> void Raise(Event& event, Args... args);

    HubOptions _options;
    HubState _state = HubState::Closed;
    std::unique_ptr<WebSocket> _socket;
    int32_t _failures = 0; // since the last connection
};

}
