#pragma once

#include "base/DateTime.h"
#include "engine/net/LocalPeer.h"

namespace ZandorraSDK {

// Tells the time over SNTP.
class TimeService {
public:
    // Without an answer of its own it tells this machine's time.
    explicit TimeService(std::string answer = {})
        : _peer([answer](const std::string&) { return answer.empty() ? Now() : answer; })
    {}

    String Address() const { return fmt::format("127.0.0.1:{}", _peer.Port()); }

    // What a time server says: seconds since 1900 and a fraction of 32 bits.
    static std::string Answer(uint32_t seconds, uint32_t fraction = 0)
    {
        std::string answer(40, '\0');
        for (uint32_t number : {seconds, fraction}) {
            for (int shift = 24; shift >= 0; shift -= 8)
                answer += char(number >> shift);
        }
        return answer;
    }

private:
    static std::string Now()
    {
        return Answer(uint32_t((DateTime::UtcNow() - DateTime(1900, 1, 1)).TotalSeconds()));
    }

    LocalPeer _peer;
};

}
