#include "services/RealtimeService.h"

namespace ZandorraSDK {

void RealtimeService::Tell(uint8_t id, std::string_view payload, uint8_t flags)
{
    _peer.Send(fmt::format("{}{}{}{}", start, char(id), char(flags), payload));
}

LocalServer::Reply RealtimeService::Answer(const LocalServer::Request& request) const
{
    if (request.path != "/udp")
        return {.status = 404};
    return {.body = fmt::format(R"({{"host":"127.0.0.1","port":{}}})", _peer.Port())};
}

// The time, which a game only writes to its log.
std::string RealtimeService::Greet() const
{
    return IsSilent ? "" : fmt::format("{}{}{}", start, char(200), std::string(9, '\0'));
}

}
