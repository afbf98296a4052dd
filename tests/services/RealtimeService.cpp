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

// Answers a sign of life with the time, which the game only writes to its log.
std::string RealtimeService::Greet() const
{
    return IsSilent ? "" : fmt::format("{}{}{}", start, char(200), std::string(9, '\0'));
}

}
