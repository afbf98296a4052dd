/*
 * Keeps a client connected to a hub over a WebSocket and turns what arrives into events. Start
 * launches Run, which opens a socket, sends the greeting and passes each received text to Take,
 * where it is split, decoded and raised. An exception on the way leads Run to ask the options for
 * a delay and try again, or to give up. All methods steer by _state, and Close ends Run by
 * renewing the client's life.
 */
#include "engine/net/HubClient.h"

#include "base/Post.h"
#include "base/Waits.h"
#include "base/WhenAll.h"

namespace Engine {

namespace {

constexpr char messageEnd = 0x1E;
constexpr double secondsToAnswer = 15;
constexpr double secondsBetweenPings = 15; // servers give up after 30 of silence
constexpr std::string_view greeting = "{\"protocol\":\"json\",\"version\":1}\x1E";

// Called inside the try block of Run, so a bad address counts as a failed attempt like any other.
Url CheckedUrl(const std::string& address)
{
    if (auto url = Url::Parse(address); url && url->port)
        return *url;
    throw WebSocketError("the hub's address is none");
}

// Waits for the hub's answer to the greeting. A hub that stays silent must not hold the game up.
Task<std::string> FirstWords(Ref<WebSocket> socket)
{
    auto words = socket->Receive();
    if (co_await During(socket, WhenAny(words, RealSeconds(secondsToAnswer))) == 1)
        throw WebSocketError("the hub doesn't answer");
    co_return co_await std::move(words);
}

Task<void> KeepAlive(Ref<WebSocket> socket, std::string ping)
{
    while (true) {
        co_await During(socket, RealSeconds(secondsBetweenPings));
        try {
            co_await During(socket, socket->Send(ping));
        } catch (const WebSocketError&) {
            co_return; // whoever reads from the socket learns of it too
        }
    }
}

}

template <class Event, class... Args> void HubClient::Raise(Event& event, Args... args)
{
    // The arguments are captured by value, because the caller's message or reason may be gone when
    // the posted call runs.
    Post(Guard(this, [&event, args...] { event.Invoke(args...); }));
}

void HubClient::Start()
{
    if (_state != HubState::Closed)
        return;
    _state = HubState::Connecting;
    _failures = 0;
    Run();
}

void HubClient::Close()
{
    // Must come before the socket goes, or Run could take the loss for a failure and connect
    // again.
    RenewLife(); // ends `Run` and whatever event is on its way
    _state = HubState::Closed;
    _socket.reset();
}

Task<void> HubClient::Run()
{
    auto ask = [life = GetLife()](const auto& function, auto... arguments) {
        auto answer = function(arguments...);
        // The function may have called Close. The life was copied when Run began, so it shows this
        // even though the client has a new one by now.
        if (life.IsOver()) // the game closed this client instead
            throw Cancelled();
        return answer;
    };
    while (true) {
        std::string reason;
        try {
            HubOptions::Address address = ask(_options.address);
            _socket = std::make_unique<WebSocket>(CheckedUrl(address.url), address.headers);
            co_await _socket->Open();
            co_await _socket->Send(std::string(greeting));
            BeginTalk(co_await FirstWords(_socket.get()));
            while (_state == HubState::Connected)
                Take(co_await _socket->Receive());
            co_return;
        } catch (const Cancelled&) {
            throw;
        } catch (const std::exception& error) { // the game's own functions may throw, too
            reason = error.what();
        }

        _socket.reset();
        // True just for the first failure in a row, so that RECONNECTING is raised once and not
        // for each attempt.
        bool isNews = std::exchange(_state, HubState::Reconnecting) != HubState::Reconnecting;
        std::optional<double> delay;
        try {
            // Gets 1 after the first failure, then 2, 3 and so on; BeginTalk sets the count back.
            // If the function throws, delay stays empty, which means giving up.
            delay = ask(_options.retryDelay, ++_failures);
        } catch (const Cancelled&) {
            throw;
        } catch (const std::exception& error) {
            reason = error.what();
        }
        if (!delay) {
            _state = HubState::Closed;
            Raise(FAILED, reason);
            co_return;
        }
        if (isNews)
            Raise(RECONNECTING, reason);
        co_await RealSeconds(*delay);
    }
}

// The server's first words agree to the greeting or say what is wrong. Messages may follow at once.
void HubClient::BeginTalk(std::string_view text)
{
    size_t end = text.find(messageEnd);
    if (end == text.npos || !Json::Parse(text.substr(0, end))["error"].IsNull())
        throw WebSocketError("the hub refuses the connection");

    _failures = 0;
    bool isFirst = std::exchange(_state, HubState::Connected) == HubState::Connecting;
    Raise(isFirst ? CONNECTED : RECONNECTED);
    // Goes before Take, since a Close message in the same text would reset _socket.
    KeepAlive(_socket.get(), _options.encode({.Type = HubMessageType::Ping}));
    Take(text.substr(end + 1));
}

void HubClient::Take(std::string_view text)
{
    size_t end;
    // One text may hold several messages. The state is checked before each, as a Close message
    // ends the talk.
    for (; _state == HubState::Connected && (end = text.find(messageEnd)) != text.npos;
        text.remove_prefix(end + 1)) {
        HubMessage message;
        try {
            message = _options.decode(text.substr(0, end));
        } catch (...) {
            Console::CaughtException("a hub message is left out");
            continue;
        }
        // Stands outside the try block, so that its request for a new connection reaches Run.
        Take(message);
    }
}

void HubClient::Take(const HubMessage& message)
{
    if (message.Type != HubMessageType::Close)
        return Raise(MESSAGE, message);
    // A missing value counts as no. The exception takes the same way through Run as a lost
    // connection.
    if (message.AllowReconnect.value_or(false))
        throw WebSocketError("the hub asks for another connection");
    _state = HubState::Closed;
    _socket.reset();
    Raise(CLOSED);
}

Task<void> HubClient::Send(std::string target, List<Json> arguments)
{
    if (_state != HubState::Connected)
        throw WebSocketError("there is no connection to the hub");
    auto sending =
        _socket->Send(_options.encode({.Target = std::move(target), .Arguments = std::move(arguments)}));
    // Waits without throwing, so that a send cut off with its socket can be told from one that
    // failed; Result then passes on the latter's error.
    co_await sending.Ended();
    if (sending.GetOutcome() == Outcome::Ended) // together with its socket
        throw WebSocketError("the connection to the hub was lost");
    sending.Result();
}

}
