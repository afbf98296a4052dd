#pragma once

#include "base/Enum.h"

namespace ZandorraSDK {

ENUM_OF(uint8_t, UdpEventId,
    (TokenTimeout),     // how often the service wants to hear of this game
    (ZandorraIdReload), // from here on: what has changed
    (AbConfigReload),
    (OffersReload),
    (OffersSync),
    (SupportResponded), // the payload's first byte counts the new messages
    (Timestamp, 200),   // the service's time
    (Custom, 255)); // has a name instead of a number

// What the realtime service tells.
struct UdpEvent {
    UdpEventId id;
    uint8_t flags = 0;
    std::string payload; // bytes

    // Reads a datagram. None, with an error in the log, for one that doesn't have the beginning of all
    // others.
    static std::optional<UdpEvent> Read(std::string_view datagram, std::string_view beginning);

    bool IsForced() const { return flags & 1; } // not held back while the player is away
};

}
