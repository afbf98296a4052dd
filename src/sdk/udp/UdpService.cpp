/*
 * Asks for the address of the realtime service, keeps one gate open to it and passes on what the
 * gate hears. A gate needs both an address and a token: whichever comes last opens it, and a
 * change of either replaces it. The search ends once an address has been taken and starts again
 * when the connection is lost. Numbered events may wait a random delay or, unless forced, for the
 * end of background mode.
 */
#include "sdk/udp/UdpService.h"

#include "base/ByteText.h"
#include "base/DateTime.h"
#include "base/Find.h"
#include "base/LooksRandom.h"
#include "base/Post.h"
#include "base/Time.h"
#include "base/Waits.h"
#include "base/WithoutSecrets.h"
#include "sdk/events/EventBase.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/requests/Requester.h"
#include "sdk/settings/ZandorraSettings.h"

namespace ZandorraSDK {

static constexpr const char* category = "UDP";
static constexpr double minReconnectInterval = 60; // in seconds, as all of these
static constexpr double minSearchInterval = 60;
static constexpr double maxSearchInterval = 600;

void UdpService::Initialize()
{
    KitService::Initialize();
    _events->ACCOUNT_CHANGED.Add(this, &UdpService::OnTokenChanged);
    _events->TOKEN_CHANGED.Add(this, &UdpService::OnTokenChanged);
}

Task<InitializerResult> UdpService::Init()
{
    StartSearch();
    co_return {};
}

// --- The way to the service

void UdpService::StartSearch()
{
    if (!_search.IsRunning())
        _search = Start(SearchEndPoint());
}

// The first question goes out at once. Each failure doubles the wait before the next, so the waits
// are 120, 240, 480 and then 600 seconds. An answer that OnEndPointReceived ignores leaves the
// wait as it is.
Routine UdpService::SearchEndPoint()
{
    for (double interval = minSearchInterval;; co_await Seconds(interval)) {
        auto answer = co_await _requester->Get<UdpEndPoint>({_settings->Hosts().Realtime, category}, "udp");
        if (answer.IsError() || answer.data.host.empty())
            interval = std::min(interval * 2, maxSearchInterval);
        else
            OnEndPointReceived(answer.data);
    }
}

void UdpService::OnEndPointReceived(const UdpEndPoint& endPoint)
{
    // A young gate to the same address gets time to recover, and the search goes on. With a gate
    // opened at second 100, the same address is ignored at 130, but at 190 the gate is 90 seconds
    // old and is replaced.
    if (_gate && endPoint == _endPoint && Time::RealSinceStart() - _gateTime <= minReconnectInterval)
        return;
    _endPoint = endPoint;
    Stop(_search);
    RenewGate();
}

void UdpService::OnTokenChanged(const String& token)
{
    if (token == _token)
        return;
    _token = token;
    RenewGate();
}

void UdpService::RenewGate()
{
    // The old gate goes first, so that none with an outdated token or address stays when the
    // checks below return early.
    _gate.reset();
    if (_token.empty() || _endPoint.host.empty())
        return;
    auto token = FromBase64(_token);
    if (!token || token->size() > 255)
        return ZandorraDebug::LogError(
            category, "UDP Set token error: {}", token ? "it is too long" : "it is no Base64");

    ZandorraDebug::LogDebug(category, "UDP connects to {}:{}", _endPoint.host, _endPoint.port);
    _gate = std::make_unique<UdpGate>(_endPoint, std::string(ByteView(_settings->DatagramStart).Text()),
        std::string(ByteView(*token).Text()), FirstInterval);
    _gate->EVENT_RECEIVED.Add(this, &UdpService::OnEventReceived);
    _gate->LOST_CONNECTION_CHANGED.Add(this, &UdpService::OnLostConnectionChanged);
    _gateTime = Time::RealSinceStart();
}

void UdpService::OnLostConnectionChanged(bool isLost)
{
    ZandorraDebug::LogDebug(category, "Lost Connection Detected Status Changed {}", isLost);
    if (isLost)
        StartSearch();
    else
        Stop(_search);
}

// --- What it tells

static void LogTime(std::string_view payload)
{
    uint64_t milliseconds = 0;
    std::memcpy(&milliseconds, payload.data(), std::min(payload.size(), sizeof(milliseconds)));
    ZandorraDebug::LogDebug("EXTRA_UDP", "Udp Timestamp received {}",
        DateTime::FromUnixSeconds(int64_t(milliseconds / 1000)).ToString("dd/MM/yyyy HH:mm:ss"));
}

void UdpService::OnEventReceived(const UdpEvent& event)
{
    if (event.id == UdpEventId::Custom)
        return OnCustomEventReceived(event.payload);
    if (event.id == UdpEventId::Timestamp)
        return LogTime(event.payload);
    if (event.id > UdpEventId::Timestamp)
        return;
    // A number without a rule gets one with maxDelay 0 here and is told at once. An event that is
    // held back skips the delay, since Deliver only stores it.
    float maxDelay = _rules[event.id].maxDelay;
    if (maxDelay <= 0 || IsHeldBack(event))
        return Deliver(event);
    Start(DeliverLater(event, maxDelay));
}

void UdpService::ProcessExternalData(std::string_view datagram)
{
    auto event = UdpEvent::Read(datagram, ByteView(_settings->DatagramStart).Text());
    if (!event)
        return;
    ZandorraDebug::LogDebug(category, "UDP Data received. id:{} flags:{}", uint8_t(event->id), event->flags);
    if (event->id >= UdpEventId::Timestamp)
        OnEventReceived(*event);
    else if (event->id != UdpEventId::TokenTimeout)
        EVENT_RECEIVED.Invoke(*event);
}

// Its payload is the length of the name, the name, and all the rest.
void UdpService::OnCustomEventReceived(std::string_view payload)
{
    // Through uint8_t a length above 127 stays positive. The bytes 3, a, b, c, x, y give the name
    // abc and the data xy; 3, a, b are too short and are dropped.
    size_t length = payload.empty() ? 0 : uint8_t(payload[0]);
    if (payload.size() < 1 + length)
        return;
    std::string name(payload.substr(1, length));
    std::string data(payload.substr(1 + length));
    ZandorraDebug::LogDebug(category, "Udp Event received {}: {}", name, WithoutSecrets(data));
    CUSTOM_EVENT_RECEIVED.Invoke(name, data);
}

Routine UdpService::DeliverLater(UdpEvent event, float maxDelay)
{
    float delay = LooksRandom::Range(0.f, maxDelay);
    ZandorraDebug::LogDebug(
        category, "Delayed udp event. Event id = {}. Random delay = {}", uint8_t(event.id), delay);
    co_await RealSeconds(delay);
    Deliver(event);
}

void UdpService::Deliver(const UdpEvent& event)
{
    if (IsHeldBack(event)) {
        // One entry for each number: if A, B and a newer A arrive, the list holds the newer A,
        // then B.
        auto* older = FindBy(_waiting, &UdpEvent::id, event.id);
        if (!older)
            _waiting.push_back(event);
        else
            *older = event;
        return;
    }
    EVENT_RECEIVED.Invoke(event);
    if (event.id == UdpEventId::SupportResponded && !event.payload.empty() && event.payload[0])
        SUPPORT_MESSAGE_CAME.Invoke(uint8_t(event.payload[0]));
}

// In turn with the events: those that came while the game stood still are told by the next frame, and still
// belong to the background.
void UdpService::SetBackgroundMode(bool isInBackground)
{
    Post(Guard(this, [this, isInBackground] {
        _isInBackground = isInBackground;
        if (isInBackground)
            return;
        // The list is emptied before the first event is told, so a listener that causes new
        // entries doesn't disturb this loop.
        for (const UdpEvent& event : std::exchange(_waiting, {}))
            Deliver(event);
    }));
}

}
