/*
 * Keeps up a UDP conversation with the realtime service and passes on what it tells. A detached
 * thread sends a greeting, listens until the next is due, and starts over. Events and changes of
 * the connection are posted to the main thread, where the gate raises them. Gate and thread share
 * the Talk, which may therefore outlive the gate.
 */
#include "sdk/udp/UdpGate.h"

#include "base/Post.h"
#include "engine/net/UdpSocket.h"
#include "sdk/log/ZandorraDebug.h"

#include <chrono>
#include <thread>

namespace ZandorraSDK {

static constexpr const char* category = "UDP";
static constexpr int32_t mostUnanswered = 3;

std::optional<UdpEvent> UdpEvent::Read(std::string_view datagram, std::string_view beginning)
{
    if (!datagram.starts_with(beginning)) {
        ZandorraDebug::LogError(category, "UDP message wrong prefix");
        return {};
    }
    datagram.remove_prefix(beginning.size());
    // Id and flags take a byte each; the payload after them may be empty.
    if (datagram.size() < 2) {
        ZandorraDebug::LogError(category, "UDP message contains error: it is too short");
        return {};
    }
    return UdpEvent{UdpEventId(datagram[0]), uint8_t(datagram[1]), std::string(datagram.substr(2))};
}

// The conversation itself, which lives on a thread of its own.
class UdpGate::Talk {
public:
    Talk(Ref<UdpGate> gate, const UdpEndPoint& endPoint, std::string start, std::string greeting,
        double interval)
        : _gate(gate),
          _endPoint(endPoint),
          _start(std::move(start)),
          _greeting(std::move(greeting)),
          _interval(interval)
    {}

    void Run()
    {
        while (_isWanted) {
            Greet();
            Listen();
        }
    }

    // From any thread.
    void End()
    {
        // Cleared before the socket closes, so that a Receive which fails because of it finds the
        // loops already told to stop.
        _isWanted = false;
        _socket.Close();
    }

private:
    void Greet();
    void Connect();
    void Listen();
    void Hear(const Datagram& datagram);
    void Tell(UdpEvent event);
    void SetLost(bool isLost);

    const Ref<UdpGate> _gate; // looked at on the main thread
    const UdpEndPoint _endPoint;
    const std::string _start;
    const std::string _greeting;

    std::atomic<bool> _isWanted{true};
    UdpSocket _socket;
    // From here on the members belong to the talk's thread alone and need no lock.
    bool _isConnected = false;
    std::chrono::duration<double> _interval;
    int32_t _unanswered = 0; // greetings since the last datagram came
    bool _isLost = false;
};

void UdpGate::Talk::Greet()
try {
    if (!_isConnected)
        Connect();
    if (!_isConnected)
        return;
    ZandorraDebug::LogDebug(category, "UDP Send Token");
    _socket.Send(_greeting);
    // Three unanswered greetings are let pass; the fourth makes 4 > 3 and reports the loss, at an
    // interval of 10 seconds about 30 seconds after the first.
    if (!_isLost && ++_unanswered > mostUnanswered)
        SetLost(true);
} catch (const UdpError& error) {
    ZandorraDebug::LogError(category, "UDP Send Token Error {}", error.what());
    SetLost(true);
}

void UdpGate::Talk::Connect()
try {
    _socket.Connect(_endPoint.host, _endPoint.port);
    _isConnected = true;
    ZandorraDebug::LogDebug(category, "UDP Connected.");
} catch (const UdpError& error) {
    ZandorraDebug::LogError(category, "UDP Connect error: {}", error.what());
}

// Listens until it is time for the next greeting.
void UdpGate::Talk::Listen()
{
    using Clock = std::chrono::steady_clock;
    // Fixed once per round, so that a stream of datagrams can't put off the next greeting. An
    // interval received meanwhile counts from the next round.
    auto end = Clock::now() + _interval;
    for (auto now = Clock::now(); _isWanted && now < end; now = Clock::now()) {
        try {
            if (auto datagram = _socket.Receive(std::chrono::duration<double>(end - now).count()))
                Hear(*datagram);
        } catch (const UdpError& error) {
            ZandorraDebug::LogError(category, "UDP Receiving data critical error: {}", error.what());
            std::this_thread::sleep_for(std::chrono::seconds(1)); // it may fail again at once
        }
    }
}

void UdpGate::Talk::Hear(const Datagram& datagram)
{
    // Done before reading: even a datagram that Read rejects ends the loss.
    _unanswered = 0;
    SetLost(false);

    auto read = UdpEvent::Read(ByteView(datagram.bytes).Text(), _start);
    if (!read)
        return;
    UdpEvent& event = *read;
    ZandorraDebug::LogDebug(category, "UDP Data received. from:{} id:{} flags:{}", datagram.sender,
        uint8_t(event.id), event.flags);
    // TokenTimeout stays within the talk. A first byte of 30 means 30 seconds; zero or no payload
    // changes nothing. The cast keeps 200 from turning negative where char is signed.
    if (event.id != UdpEventId::TokenTimeout)
        Tell(std::move(event));
    else if (!event.payload.empty() && event.payload[0])
        _interval = std::chrono::seconds(uint8_t(event.payload[0]));
}

void UdpGate::Talk::Tell(UdpEvent event)
{
    Post([gate = _gate, event = std::move(event)] {
        if (gate)
            gate->EVENT_RECEIVED.Invoke(event);
    });
}

void UdpGate::Talk::SetLost(bool isLost)
{
    // Hear calls this for each datagram, but only a change is posted.
    if (std::exchange(_isLost, isLost) == isLost)
        return;
    _unanswered = 0;
    Post([gate = _gate, isLost] {
        if (gate)
            gate->LOST_CONNECTION_CHANGED.Invoke(isLost);
    });
}

UdpGate::UdpGate(const UdpEndPoint& endPoint, std::string start, const std::string& token, double interval)
{
    // A single byte between start and token holds the token's length. This must come before start
    // is moved away below.
    std::string greeting = start + char(token.size()) + token;
    _talk = std::make_shared<Talk>(this, endPoint, std::move(start), std::move(greeting), interval);
    // Nobody waits for its end: the search for the service's address may take long.
    std::thread([talk = _talk] { talk->Run(); }).detach();
}

UdpGate::~UdpGate()
{
    _talk->End();
}

}
