#pragma once

#include "sdk/start/KitService.h"
#include "sdk/udp/UdpGate.h"

#include <map>

namespace ZandorraSDK {

class EventBase;
class Requester;
class ZandorraSettings;

// How events with one number are told.
struct UdpEventRule {
    float maxDelay = 0; // in seconds. Each waits a random part of it, so that not all games ask at once
};

// Hears from the realtime service what has changed on the servers, so that nobody has to keep asking:
//
//     _udp->SetRule(UdpEventId::OffersReload, {.maxDelay = 10});
//     _udp->EVENT_RECEIVED.Add(this, &ShopService::OnUdpEvent);
//
// It asks where that service is, then keeps a gate open to it as long as there is an account.
class UdpService final : public KitService {
public:
    Task<InitializerResult> Init() override;
    void Dispose() override { _gate.reset(); }

    Event<const UdpEvent&> EVENT_RECEIVED;                               // those with a number
    Event<const std::string&, const std::string&> CUSTOM_EVENT_RECEIVED; // (name, data)
    Event<int32_t> SUPPORT_MESSAGE_CAME;                                 // so many new ones

    // For platforms that receive the datagrams themselves and hand them over. Their events are told at once.
    void ProcessExternalData(std::string_view datagram);

    void SetRule(UdpEventId id, UdpEventRule rule) { _rules[id] = rule; }

    // While the game is in the background, the newest event of each number waits for its return. Only those
    // that are forced or have a name are told at once.
    void SetBackgroundMode(bool isInBackground);

    double FirstInterval = 15; // in seconds, between the signs of life to a service that wants no other

protected:
    void Initialize() override;

private:
    Routine SearchEndPoint();
    void StartSearch();
    void OnEndPointReceived(const UdpEndPoint& endPoint);
    void OnTokenChanged(const String& token);
    void OnLostConnectionChanged(bool isLost);
    void RenewGate();

    void OnEventReceived(const UdpEvent& event);
    void OnCustomEventReceived(std::string_view payload);
    Routine DeliverLater(UdpEvent event, float maxDelay);
    void Deliver(const UdpEvent& event);
    bool IsHeldBack(const UdpEvent& event) const { return _isInBackground && !event.IsForced(); }

    Inject<ZandorraSettings> _settings{this};
    Inject<Requester> _requester{this};
    Inject<EventBase> _events{this};

    RoutineHandle _search;
    UdpEndPoint _endPoint;
    String _token;
    std::unique_ptr<UdpGate> _gate;
    double _gateTime = 0;

    std::map<UdpEventId, UdpEventRule> _rules;
    std::vector<UdpEvent> _waiting; // for the end of the background mode
    bool _isInBackground = false;
};

}
