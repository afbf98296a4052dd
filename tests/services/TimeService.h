#pragma once

#include "base/String.h"
#include "engine/net/LocalPeer.h"

namespace ZandorraSDK {

// Tells the time over SNTP.
class TimeService {
public:
    // Without an answer of its own it tells this machine's time.
    explicit TimeService(std::string answer = {});

    String Address() const { return fmt::format("127.0.0.1:{}", _peer.Port()); }

    // What a time server says: seconds since 1900 and a fraction of 32 bits.
    static std::string Answer(uint32_t seconds, uint32_t fraction = 0);

private:
    LocalPeer _peer;
};

}
