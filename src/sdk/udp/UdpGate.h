#pragma once

#include "base/Event.h"
#include "base/Record.h"
#include "sdk/udp/UdpEvent.h"

namespace ZandorraSDK {

// Where the realtime service hears datagrams.
RECORD(UdpEndPoint, Record, (String) host, (uint16_t) port);

// One conversation with the realtime service: a thread of its own says again and again where this game is,
// and hears what the service has to tell.
class UdpGate final : public Tracked {
public:
    // Each datagram begins with `start`; behind it stands the account's token. The interval, in seconds, is
    // that of the game's own ones until the service wants another.
    UdpGate(const UdpEndPoint& endPoint, std::string start, const std::string& token, double interval);
    ~UdpGate() override;

    Event<const UdpEvent&> EVENT_RECEIVED;
    Event<bool> LOST_CONNECTION_CHANGED; // true: the service doesn't answer; false: it does again

private:
    class Talk;
    std::shared_ptr<Talk> _talk; // the thread shares it
};

}
